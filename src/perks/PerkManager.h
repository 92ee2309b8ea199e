#pragma once
#include "core/parameters/GenericParameter.h"
#include "perks/PerkDatabaseSO.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class ICurrentLevelProvider;
}

namespace PerkSystem {

/// What saves hold of a learned perk.
struct SerializablePerkItem {
    int ID = 0;  // its `PerkType`
    int Level = 0;
    FIELDS(ID, Level)
    SAVED_AS("PerkSystem::SerializablePerkItem")
};

/// The perks that the player has learned. The money that he earns with a car fills a bar; each time it is
/// full he learns another. The next new car begins without perks.
class PerkManager final : public Component {
public:
    PerkDatabaseSO::Perks Learned() const { return database->Learned(); }
    PerkDatabaseSO::Perks All() const { return database->All(); }
    /// To choose from.
    PerkDatabaseSO::Perks Offer(size_t count) const;
    void Learn(PerkItem& perk);

    // One level of it, for developers. What the table wants to offer next stays as it is.

    void Teach(PerkItem& perk);
    void Forget(PerkItem& perk);

    /// The money of the bar, and how much fills it; nothing fills it when there is nothing more to learn, as
    /// with customers' cars, which go by what he has learned with his last own one.
    double Collected() const;
    std::optional<double> Target() const;
    /// From 0 to 1; none when nothing fills the bar.
    std::optional<double> Share() const { return _share; }
    Event<> onShareChanged;

private:
    void OnCreated() override { LetChoose().Forget(); }
    void OnEnabled() override;
    void Load();
    void Save() const;
    void ForgetAll();
    void OnEarned(double amount);
    int Choices() const;
    void Measure();
    Task<> LetChoose();

    Inject<PerkDatabaseSO> database{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Random> random{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<double>> progress{this, "Progress"};

    std::optional<double> _share;
    bool _testMode = false;  // the bar rests
};

}  // namespace PerkSystem

#pragma once
#include <string>

#include "core/interfaces/IBoostManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "platform/data/OrderedMap.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class ICarUpgrades;
}

namespace Boosters {

struct BoostItem {
    std::string BoostName;
    bool Infinite = false;  // active without a countdown
    FIELDS(BoostName, Infinite)
};

/// Looks once a second which boosts are active. Shops, offers and buttons start them, as countdowns that bear
/// their names.
class BoostManager final : public Component, public IBoostManager {
public:
    OrderedMap<BoostType, BoostItem> activeBoosts;  // those that this game knows
    FIELDS(activeBoosts)

    /// What all active boosts together multiply the income by.
    PER_GAME inline static float TotalMutiplier = 1;

    std::optional<TimeSpan> IsBoostActive(BoostType type) const override;
    std::optional<BoostState> GetBoost(BoostType type) const override;
    float TotalMultiplier() const override { return TotalMutiplier; }
    const BoostItem* GetBoostItem(BoostType type) const { return activeBoosts.Find(type); }
    void StartTimer();
    void StopTimer() { _cancellationTokenSource.Cancel(); }  // spare

private:
    void OnStarted() override { StartTimer(); }
    Task<> Run(CancelToken token);
    void Calculate();
    float AskValueOf(BoostType type) const;
    float ValueOf(BoostType type) const;

    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<GenericParameter<float>> totalProfitBoost{this, "totalProfitBoost"};
    CancelSource _cancellationTokenSource;
};

}  // namespace Boosters

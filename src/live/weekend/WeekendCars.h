#pragma once
#include <string>

#include "platform/injection/Inject.h"

struct ActiveEventInstance;
struct LevelData;
namespace Interfaces {
class ICarModificationProvider;
class ICarUpgradeQuestHolderProvider;
class ICurrentLevelProvider;
class ILevelDatabaseProvider;
}  // namespace Interfaces

namespace Events {

/// The cars of a country belong to one weekend there, and begin anew with the next. A wrong date may bring
/// that one too early, so those of the other are set aside until it is forgotten.
class WeekendCars : public Injectable {
public:
    /// From now on they belong to this weekend, as the player left them there.
    void TakeUp(const ActiveEventInstance& weekend) const;
    static void Forget(const std::string& weekend);

private:
    /// The weekend that has them; none at first.
    static std::string OwnerOf(const ActiveEventInstance& weekend);
    void SetAside(const LevelData& car, const std::string& owner) const;
    void BringHome(const LevelData& car) const;

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
};

}  // namespace Events

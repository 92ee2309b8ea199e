#pragma once
#include <memory>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

inline namespace Enums {
enum class RaceMode;
enum class ScreenType;
}  // namespace Enums
namespace Interfaces {
class ICurrentLevelProvider;
}
namespace StopwatchLib {
struct IStopwatch;
}

namespace Race {

/// The way into the races for time and money, and out of them.
class TimeRaces final : public Injectable {
public:
    /// On the main road, with the player's own car.
    void Enter();
    /// Back to idle driving.
    void Leave();

    /// Who has raced waits for the next race. A wait that runs goes on.
    void BeginCooldown();
    /// An ad has paid for the next race. It is the player's until it ends, whenever the game does.
    void BuyRace();

    /// While he has to wait; else none.
    std::shared_ptr<StopwatchLib::IStopwatch> Cooldown() const;

private:
    void SetBought(bool isBought);

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<ScreenType>> raceEntryScreen{this, "RaceEntryScreen"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> moneyRaceBought{this, "MoneyRaceBought"};
};

}  // namespace Race

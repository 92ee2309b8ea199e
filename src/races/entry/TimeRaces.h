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

    /// Who has raced waits for the next race, unless an ad buys it. A wait that runs goes on.
    static void BeginCooldown();
    static void EndCooldown();

    /// While it runs; else none.
    static std::shared_ptr<StopwatchLib::IStopwatch> Cooldown();

private:
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<ScreenType>> raceEntryScreen{this, "RaceEntryScreen"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
};

}  // namespace Race

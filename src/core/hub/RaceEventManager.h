#pragma once

namespace RaceMechanics::Scripts::Managers {

/// Where the parts of the race scene meet each other and the world builder.
class EventManager {
public:
    inline static bool RaceStartedBool = false;
    inline static bool IsPlayerCrashed = false;
    inline static bool RaceFinishedBool = false;
    inline static bool StopCarMovement = false;
    inline static bool TrafficCarsCreated = false;
    inline static bool RoadsCreated = false;
};

}  // namespace RaceMechanics::Scripts::Managers

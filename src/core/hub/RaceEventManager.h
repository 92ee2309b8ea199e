#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class CameraView;

namespace RaceMechanics::Scripts {

enum class UIScreenType;
namespace Car {
class CarController;
}
namespace Extensions {
enum class HapticType;
}

namespace Managers {

PER_GAME_BEGIN

/// Where the parts of the race scene meet each other and the world builder.
class EventManager {
public:
    // A race, from the building of its scene to the finish line.

    inline static Event<> SetPlayerCarModel;
    inline static Event<> CreateRoads;
    inline static Event<> CreateTrafficCars;
    inline static Event<> RacePreStarted;  // the scene stands
    inline static Event<> PlayerCarCreated;
    inline static Event<> RaceStarted;
    inline static Event<> UpdateRoadsOrder;
    inline static Event<> PlayerNearHitted;
    inline static Event<> PlayerRespawned;
    inline static Event<float, float> UpdateRPM;  // spare
    inline static Event<> PlayerReachedFinishline;
    inline static Event<> RaceFinished;
    inline static Event<> TimeAgainstRaceFinished;  // spare

    inline static Provider<float()> GetTrackLength;  // metres
    inline static Provider<std::vector<Car::CarController*>()> GetRacerCars;

    inline static bool RoadsCreated = false;
    inline static bool TrafficCarsCreated = false;
    inline static bool RaceStartedBool = false;
    inline static bool RaceFinishedBool = false;
    inline static bool IsPlayerCrashed = false;
    inline static bool StopCarMovement = false;

    // Levels that somebody designed.

    inline static Event<> LevelStarted;  // spare
    inline static Event<> LevelCompleted;
    inline static Event<> LevelFailed;

    // The scene's own screens, garage and upgrades.

    inline static Event<UIScreenType> OnChangeScreen;
    inline static Event<> OpenGarage;
    inline static Event<> CloseGarage;
    inline static Event<const std::string&> UnlockCar;  // by its save name
    inline static Event<> UnlockNextCar;
    inline static Event<> OpenUpgradeArea;
    inline static Event<> CloseUpgradeArea;
    inline static Event<> UpdateCarStatsPanel;
    inline static Event<const std::function<void()>&> RunUpgradeAnimation;  // what to do at its end
    inline static Event<const std::function<void()>&> RunNewCarAnimation;
    inline static Event<> ShowCarOffer;
    inline static Event<> MoneyAmountChanged;

    inline static Provider<::CameraView*()> GetCamera;  // spare

    // Haptics.

    inline static Event<Extensions::HapticType> OnHapticPulse;
    /// The settings of the scene answer while they are there.
    inline static Provider<bool()> IsVibrationEnabled{true};
    static void SendHapticPulse(Extensions::HapticType type) {
        if (IsVibrationEnabled()) OnHapticPulse(type);
    }
};

PER_GAME_END

}  // namespace Managers
}  // namespace RaceMechanics::Scripts

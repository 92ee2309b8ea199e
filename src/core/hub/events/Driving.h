#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class SceneObject;

inline namespace Enums {
enum class LaneType;
}  // namespace Enums
namespace Mechanic::Traffic {
class TrafficSlot;
}  // namespace Mechanic::Traffic

/// Driving, traffic and the camera of the car.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<LaneType> SetInitialPlayerLane;
inline Event<> UpdatePlayerPath;
inline Event<> UpdatePlayerDrift;
inline Event<> PlayerOffsetUpdated;
inline Event<> CalculateReachableSpeed;
inline Event<> OnReachableTopSpeedChanged;
inline Event<> OnFuelRefilled;
inline Event<> StartFuelRefillProcess;  // spare
inline Event<> AdjustCameraPosition;
// The new farthest slot ahead, if there is one, and the one just passed.
inline Event<Mechanic::Traffic::TrafficSlot*, Mechanic::Traffic::TrafficSlot*> OnFrontStackUpdated;
inline Event<> AddNpcToTraffic;
inline Event<> OnGearShiftUp;
inline Event<bool> OnCarBrake;  // spare; whether it begins
inline Event<Mechanic::Traffic::TrafficSlot*> OnOvertake;
// Engine speed afterwards from 0 to 1, seconds, whether it is instant.
inline Event<float, float, bool> OnGearShifting;
inline Event<> StopAllCars;
inline Event<> ResetCarSpeed;
inline Event<float> UpdateCarSpeedOnMouseUp;  // km/h
inline Event<int, float> MaxSpeedChanged;     // spare; day of the challenge, km/h
inline Event<> NPCSpeedReset;                 // spare
inline Event<> NPCReadyToPublishSpeed;        // spare
inline Event<float> NPCSpeedPublished;        // spare

inline Provider<SceneObject*()> GetSteeringWheelTarget;

PER_GAME_END

}  // namespace Managers::EventManager

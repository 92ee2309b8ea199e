#pragma once
#include <glm/fwd.hpp>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Ref.h"

class Completion;
class SceneObject;
struct LevelData;
class ArcadeGarageCarPoint;

inline namespace Enums {
enum class CustomizationType;
}  // namespace Enums

/// The hall: its cars, its areas, its camera, and the joystick that walks through it.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<glm::vec2> OnJoystickMoved;      // to the right and forward, up to 1 long
inline Event<> EnableJoystickForOnboarding;   // spare
inline Event<> DisableJoystickForOnboarding;  // spare
inline Event<> OnArcadeCustomizationPanelClosed;
inline Event<> OnArcadeTuningPanelClosed;
inline Event<const LevelData*> ActivateArcadeTuning;
inline Event<const LevelData*> ActivateCustomization;
inline Event<CustomizationType, Completion&> MoveArcadeTuningCamera;  // spare; to finish on arrival
inline Event<ArcadeGarageCarPoint*> GarageSlotUnlocked;
inline Event<float> SetCameraMoveSpeed;
inline Event<float> SetCameraDamping;
inline Event<ArcadeGarageCarPoint*> OnCarSelectButtonClicked;
inline Event<ArcadeGarageCarPoint*> OnGarageCarUnlockScreenOpened;  // spare
inline Event<glm::vec3, float> FocusCameraOn;                       // where, zoom
// Where, zoom, and what to finish on arrival.
inline Event<glm::vec3, float, Completion&> FocusCameraOnWithAction;  // spare
inline Event<glm::vec3, float> MoveCameraTo;                          // where, zoom
inline Event<> OnGarageAreaOpened;
inline Event<bool> SetBaseButtonActive;  // spare
inline Event<bool> SetAreaInfoDisplayVisibility;

inline Provider<bool()> JoystickInputState;
inline Provider<SceneObject*()> GetPlayerStandPoint;

inline Ref<ArcadeGarageCarPoint> SelectedCarPoint;
inline bool IsHallOpened = false;  // in place of the player's garage

PER_GAME_END

}  // namespace Managers::EventManager

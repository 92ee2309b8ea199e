/*
 * Declares the component that runs the hall from hub events, with no public methods: others reach
 * it through the events that it listens to. The public fields are set in the scene, while the
 * injected ones bring the saved progress and the level data. Open, ShowNewAreas and ShowNewCar are
 * tasks that stretch over many frames, so other events can arrive between their steps, and _newCar
 * is the state by which they take account of each other.
 */
#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class ArcadeGarageCarPoint;
class CameraView;
class CityDataHolderSO;
class DriverController;
class GarageArea;
class GarageCameraController;
class GuideArrowController;
class NavigationMesh;
class SecurityCameraFollow;
class TopDownCameraFollow;
// An enum class without a stated type is an int, so this declaration is enough to pass it by value
// without its header.
enum class PanelType;
enum class ProgressType;
inline namespace Enums {
enum class ScreenType;
}
struct LevelData;
namespace ArcadeGarage::Interactables {
class NextGarageTriggerArea;
}
namespace Interfaces {
class ICarModificationProvider;
class ICurrentLevelProvider;
class ILevelDatabaseProvider;
}  // namespace Interfaces
namespace Scriptables {
class GameLoopSettingsSO;
}

/// The hall: gives each stand its car, opens areas, and chooses from where the player sees it.
class ArcadeGarageController : public Component {
public:
    // The order matters: levels are dealt out along it. OnCreated drops entries that are null or
    // have no stands.
    std::vector<Ref<GarageArea>> garageAreas;
    Ref<DriverController> driver;
    Ref<NavigationMesh> ground;
    Ref<TopDownCameraFollow> garageMainCamera;  // follows the driver
    // Moved by FocusOn; OnCreated makes it the target of each camera in carCameras.
    Ref<SceneObject> focus;                     // what the cameras under the roof watch
    Ref<GarageCameraController> garageCamera;   // goes around a car that is worked on
    Ref<ArcadeGarage::Interactables::NextGarageTriggerArea> nextGarageTriggerArea;
    Ref<GuideArrowController> guideArrow;
    Ref<SceneObject> newCarMoment;  // is put where the car stands
    FIELDS(garageAreas, driver, ground, garageMainCamera, focus, garageCamera, nextGarageTriggerArea,
           guideArrow, newCarMoment)

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnScreenChanged(ScreenType screen);
    Task<> Open(bool isNewDivision);

    void GiveLevelsToStands();
    void NoteReachedCars();
    bool AllSlotsLocked() const;
    bool IsDue(const GarageArea& area) const;
    void OpenArea(GarageArea& area);
    Task<> ShowNewAreas();
    void GiveNewCar(const GarageArea& area);
    Task<> ShowNewCar(ArcadeGarageCarPoint& point);
    void WalkTo(const ArcadeGarageCarPoint& point);
    void PointToNextCar();
    void HighlightNextArea();
    ArcadeGarageCarPoint* CurrentPoint() const;
    SceneObject* GetCurrentCarPlayerStandPoint();

    void Inspect(PanelType panel);
    void HighlightCurrentQuest(ProgressType progressType, bool isShown);
    void FocusOn(glm::vec3 position, float zoom);
    void LookThrough(CameraView* view);

    Inject<CityDataHolderSO> cityDataHolder{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    // The highest area that quests have opened; areas with this id or a lower one are due.
    Inject<GenericParameter<int>> garageAreaIDToUnlock{this, "GarageAreaIDToUnlock"};
    // Filled once in OnCreated, area by area, and the index in it is also the index of the level.
    std::vector<ArcadeGarageCarPoint*> completedCarPoints;  // of all areas
    std::vector<SecurityCameraFollow*> carCameras;
    // Null when no car is being shown. GiveNewCar and ShowNewCar start nothing while it is set.
    Ref<ArcadeGarageCarPoint> _newCar;  // while it comes in
};

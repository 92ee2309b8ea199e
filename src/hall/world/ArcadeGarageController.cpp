/*
 * Prepares the hall when a hub event opens it, then answers the hub's other events while the
 * player walks around. Open hands out the levels, reads the save, sets up areas and stands, bakes
 * the ground and only then changes to the hall screen. Newly due areas and newly unlocked cars are
 * shown by tasks that pause between camera moves, and _newCar marks that a car is being shown, so
 * that a second one does not cut in. The choice of view goes through LookThrough, which also
 * decides whether the driver's figure shows.
 */
#include "hall/world/ArcadeGarageController.h"

#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <limits>
#include <utility>

#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "garage/world/GarageCameraController.h"
#include "hall/cameras/SecurityCameraFollow.h"
#include "hall/cameras/TopDownCameraFollow.h"
#include "hall/walking/CharacterControllers.h"
#include "hall/walking/DriverController.h"
#include "hall/walking/GuideArrowController.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "hall/world/CityDataHolderSO.h"
#include "hall/world/GarageArea.h"
#include "hall/world/GarageDoors.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"
#include "platform/navigation/NavigationMesh.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using QuestSystem::QuestEventManager;

REGISTER(ArcadeGarageController)

void ArcadeGarageController::OnCreated() {
    // Null areas and areas without stands go first, because IsDue and Open read carPoints.at(0) of
    // each area that is left, and at throws on an empty list.
    std::erase_if(garageAreas, [](const Ref<GarageArea>& area) {
        const bool hasStands = area && !area->carPoints.empty();
        if (!hasStands) Log::Error("The hall goes on without an area that has no stands");
        return !hasStands;
    });
    // The order of the areas, and of the stands in them, decides who gets which level. If the
    // first area has 3 stands, the first stand of the second has index 3 and gets the fourth
    // level.
    for (const Ref<GarageArea> area : garageAreas)
        for (ArcadeGarageCarPoint* point : area->carPoints) completedCarPoints.push_back(point);
    carCameras = Object().GetComponentsInChildren<SecurityCameraFollow>();
    // All roof cameras share one target, so FocusOn has to move only that object to aim them.
    for (const Ref<SecurityCameraFollow> camera : carCameras) camera->target = focus;
}

void ArcadeGarageController::OnEnabled() {
    // A listener cannot wait for a task, so Open is started here and goes on by itself over later
    // frames.
    Listen(Hub::OnGarageOpened, [this] { Open(false).Forget(); });
    Listen(Hub::OnGarageOpenedForNewDivision, [this] { Open(true).Forget(); });
    Listen(Hub::OnScreenChanged, &ArcadeGarageController::OnScreenChanged);
    Listen(Hub::ActivateArcadeTuning, [this] { Inspect(PanelType::Tuning); });
    Listen(Hub::ActivateCustomization, [this] { Inspect(PanelType::Customization); });
    Listen(Hub::UnlockAllCars, [this] {
        for (const Ref<ArcadeGarageCarPoint> point : completedCarPoints) point->Unlock();
    });
    if (DEVELOPER_BUILD) Listen(DebugAction("Unlock All Cars", "GARAGE"), [] { Hub::UnlockAllCars(); });
    Listen(Hub::GarageSlotUnlocked, [this](ArcadeGarageCarPoint* point) { ShowNewCar(*point).Forget(); });
    Listen(Hub::OnCarSelectButtonClicked, [this](ArcadeGarageCarPoint* point) { WalkTo(*point); });
    // True only when all three hold: the hall screen is active, no popup lies over it and the
    // garage tutorial is not running.
    Listen(Hub::JoystickInputState, [] {
        return Hub::IsScreenActive(ScreenType::Hall) && Hub::RecentPopupScreen == ScreenType::None &&
               !Hub::IsGarageTutorialRunning;
    });
    Listen(Hub::GetPlayerStandPoint, &ArcadeGarageController::GetCurrentCarPlayerStandPoint);
    Listen(Hub::GetGarageMainCamera, [this] { return garageMainCamera->GetComponent<CameraView>(); });
    Listen(Hub::FocusCameraOn, &ArcadeGarageController::FocusOn);
    Listen(Hub::MoveCameraTo, &ArcadeGarageController::FocusOn);
    Listen(QuestEventManager::HighlightCurrentQuest, &ArcadeGarageController::HighlightCurrentQuest);
}

// Opening.

Task<> ArcadeGarageController::Open(bool isNewDivision) {
    // The levels come first, since NoteReachedCars skips stands without LevelData and looks the
    // others up by LevelID.
    GiveLevelsToStands();
    cityDataHolder->LoadGarageSlotData();
    cityDataHolder->LoadNextCityData();
    cityDataHolder->LoadGarageUnlocks();
    // Has to follow the loading of the slots: UnlockSlot saves the whole list, so on a list not
    // yet loaded it would write over what the player had.
    NoteReachedCars();
    for (const Ref<GarageArea> area : garageAreas) area->Initialize();
    HighlightNextArea();
    if (nextGarageTriggerArea) nextGarageTriggerArea->Initialize();
    if (std::exchange(Hub::ComingBackFromRivalRace, false)) Hub::LoadParameterAssets();
    Hub::CachedLevelData = currentLevel->GetCurrentLevelData();
    for (size_t i = 0; i < completedCarPoints.size(); i++) {
        // Waits before the stands with odd index, so five stands are set up as 0, then 1 and 2,
        // then 3 and 4, with a frame between the groups.
        if (i % 2 > 0) co_await NextFrame();  // so that the cover goes on moving
        const Ref<ArcadeGarageCarPoint> point = completedCarPoints[i];
        co_await point->Initialize(isNewDivision);
    }
    std::vector<Ref<GarageArea>> openedBefore;  // he has cars there already
    for (const Ref<GarageArea> area : garageAreas) {
        // An area that is still locked although its first stand is unlocked opens at once, without
        // the camera move and sinking gate of ShowNewAreas.
        if (area->IsUnlocked() || !area->carPoints.at(0)->IsUnlocked()) continue;
        OpenArea(*area);
        openedBefore.push_back(area);
    }
    ground->Bake();
    // The driver is set up only after the bake has finished, so he starts on ground that includes
    // the areas opened above.
    co_await Until([this] { return ground->IsBaked(); });
    driver->InitializeDriver(AllSlotsLocked());
    garageMainCamera->Jump();
    Hub::ChangeScreen(ScreenType::Hall);
    if (!gameLoopSettings->ArcadeGarageOpenedBefore()) Hub::ChangeScreen(ScreenType::HallWelcome);
    // New cars and areas wait until no popup is left, or they would be shown behind it.
    co_await Until([] { return Hub::RecentPopupScreen == ScreenType::None; });
    for (const Ref<GarageArea> area : openedBefore) GiveNewCar(*area);
    // If a new car is already on its way, ShowNewCar calls ShowNewAreas itself after the
    // celebration.
    if (!_newCar) co_await ShowNewAreas();
}

/// One after the other, as the player gets his cars. Each asks for the one before it.
void ArcadeGarageController::GiveLevelsToStands() {
    const std::vector<LevelData>& levels = levelDatabase->GetMainFunnelLevelDataList();
    ArcadeGarageCarPoint* before = nullptr;
    // Stops at the shorter list. With 12 levels and 10 stands the last two levels get no stand;
    // with 10 levels and 12 stands the last two stands keep a null LevelData.
    for (size_t i = 0; i < std::min(levels.size(), completedCarPoints.size()); i++) {
        ArcadeGarageCarPoint& point = *completedCarPoints[i];
        // Points into the database's list instead of copying the row, so that list must stay in
        // place while the stands use it.
        point.LevelData = &levels[i];
        point.LevelID = levels[i].LevelID;
        // A dependency that is already set is kept, be it from the scene or from an earlier
        // opening. The very first stand gets null, as nothing comes before it.
        if (!point.unlockDependentPoint) point.unlockDependentPoint = before;
        before = &point;
        carModification->LoadTuningData(levels[i]);
    }
}

/// Cars that he got in other ways stand here, too.
void ArcadeGarageController::NoteReachedCars() {
    for (ArcadeGarageCarPoint* point : completedCarPoints)
        if (point->LevelData && currentLevel->IsLevelUnlocked(point->LevelID))
            cityDataHolder->UnlockSlot(point->LevelID);
}

bool ArcadeGarageController::AllSlotsLocked() const {
    return std::ranges::none_of(completedCarPoints, &ArcadeGarageCarPoint::IsUnlocked);
}

// Areas.

/// Quests open an area, or the cars that the player has by now.
bool ArcadeGarageController::IsDue(const GarageArea& area) const {
    // With the parameter at 2, areas 1 and 2 are due. By the cars, an area whose first stand has
    // level 11 is due once level 10 is reached, one level ahead.
    return garageAreaIDToUnlock->Value() >= area.garageAreaID ||
           currentLevel->GetReachedMaxLevelID() >= area.carPoints.at(0)->LevelID - 1;
}

void ArcadeGarageController::OpenArea(GarageArea& area) {
    if (area.IsUnlocked()) return;
    area.Unlock();
    // Baked after the unlock, so that the mesh is made from the area in its open state. The check
    // above spares a bake when the area is open already.
    ground->Bake();
}

/// Each gate sinks into the ground before the player's eyes.
Task<> ArcadeGarageController::ShowNewAreas() {
    constexpr float secondsToLook = 0.8f, secondsToSink = 1, zoom = 9;
    for (const Ref<GarageArea> area : garageAreas) {
        // Open areas are passed over, so a repeated call shows only what has become due since.
        if (area->IsUnlocked() || !IsDue(*area)) continue;
        Hub::ChangeScreen(ScreenType::None);
        SceneObject& gate = *area->lockedOverlay;
        FocusOn(gate.transform.Position(), zoom);
        co_await Seconds(secondsToLook);
        area->lockedOverlayCanvas->SetActive(false);
        Managers::SoundManager::PlaySound(SoundType::Gate);
        // The move is relative: a gate at local height 0.2 ends at -1.0. The area opens only after
        // this has finished.
        co_await Tween::LocalPosition(gate, {0, -1.2f, 0}, secondsToSink).Relative().Wait();
        OpenArea(*area);
        // Gives nothing when ShowNewCar is the caller, because _newCar is still set then.
        GiveNewCar(*area);
        co_await Seconds(secondsToLook);
        // While a new car is being shown, the screen is left to ShowNewCar. Otherwise the change
        // to the hall brings back the main camera through OnScreenChanged.
        if (!_newCar) Hub::ChangeScreen(ScreenType::Hall);
    }
}

// The next car.

/// One that only waited for its area. Any other waits for the player, who sees one car at a time.
void ArcadeGarageController::GiveNewCar(const GarageArea& area) {
    for (const Ref<ArcadeGarageCarPoint> point : area.carPoints)
        if (!_newCar) point->CheckForUnlock();
}

/// It drives in, then the player sees what he has got.
Task<> ArcadeGarageController::ShowNewCar(ArcadeGarageCarPoint& point) {
    constexpr float secondsToDriveIn = 2, secondsToCelebrate = 3.6f, wider = 4;
    const bool isSeen =  // its button also shows beside the card of another
        Hub::RecentMainScreen == ScreenType::Hall || Hub::RecentMainScreen == ScreenType::HallCar;
    if (_newCar || !isSeen) co_return;
    // Set before the first wait, so that another unlock during the show finds it and returns
    // above.
    _newCar = &point;
    Hub::ChangeScreen(ScreenType::None);
    // Shows more than the stand's own zoom, to leave room for the drive: the default of 10 becomes
    // 14.
    FocusOn(point.FocusPoint->transform.Position(), point.ZoomAmount + wider);
    co_await Seconds(secondsToDriveIn);
    newCarMoment->transform.JumpTo(point.Place().Position());
    Hub::CurrentCarUnlocked();
    co_await Seconds(secondsToCelebrate);
    // Runs with _newCar still set, so the areas that open here give no further car and do not
    // change to the hall screen before Select.
    co_await ShowNewAreas();
    _newCar = nullptr;
    point.Select();
}

void ArcadeGarageController::PointToNextCar() {
    // A stand waits when its car is still locked, its area is open and nothing else stands in the
    // way. The first in level order wins, and null is passed on when there is none.
    const auto waits = [](ArcadeGarageCarPoint* point) {
        return !point->IsUnlocked() && point->GarageArea->IsUnlocked() && point->CanUnlock();
    };
    const auto next = std::ranges::find_if(completedCarPoints, waits);
    guideArrow->PointTo(next == completedCarPoints.end() ? nullptr : (*next)->PlayerStandPoint.operator->());
}

void ArcadeGarageController::WalkTo(const ArcadeGarageCarPoint& point) {
    constexpr float near = 1;
    const SceneObject& stand = *point.PlayerStandPoint;
    // A driver who is already within 1 of the stand gets no new walk.
    if (glm::distance(stand.transform.Position(), driver->Place().Position()) > near)
        driver->Need<TargetCharacterController>().StartMoveToTransform(stand);
}

/// Whose gate tells of the quests that open it.
void ArcadeGarageController::HighlightNextArea() {
    using enum QuestSystem::QuestGroupRewardType;
    const auto reward = QuestEventManager::GetGroupReward(QuestSystem::TargetQuestOrder::Current);
    const bool opensOne = reward == Garage_C || reward == Garage_B || reward == Garage_A;
    for (const Ref<GarageArea> area : garageAreas) {
        // Only the area right after the last one opened by quests counts: with the parameter at 1
        // that is area 2, and only while the current quest group rewards a garage.
        const bool isNext = opensOne && area->garageAreaID - 1 == garageAreaIDToUnlock->Value();
        // Visuals are updated only for areas whose state changes.
        if (area->IsHighlighted() == isNext) continue;
        area->SetHighlighted(isNext);
        area->UpdateVisuals();
    }
}

// What the player sees.

ArcadeGarageCarPoint* ArcadeGarageController::CurrentPoint() const {
    const LevelData* current = carModification->GetCurrentLevelData();
    // Compares addresses, not contents, so it finds a stand only if the provider returns the same
    // row that GiveLevelsToStands handed out.
    const auto found = std::ranges::find(completedCarPoints, current, &ArcadeGarageCarPoint::LevelData);
    // The test of current matters: stands without a level hold null, and a null current level
    // would match the first of them.
    return current && found != completedCarPoints.end() ? *found : nullptr;
}

SceneObject* ArcadeGarageController::GetCurrentCarPlayerStandPoint() {
    const ArcadeGarageCarPoint* point = CurrentPoint();
    return point ? point->PlayerStandPoint.operator->() : nullptr;
}

void ArcadeGarageController::OnScreenChanged(ScreenType screen) {
    if (screen == ScreenType::HallCar) guideArrow->PointTo(nullptr);
    if (screen != ScreenType::Hall) return;
    // Each return to the hall refreshes the stands, since cars may have been unlocked or changed
    // on other screens.
    for (const Ref<ArcadeGarageCarPoint> point : completedCarPoints) point->UpdateVisuals();
    LookThrough(garageMainCamera->GetComponent<CameraView>());
    PointToNextCar();
}

void ArcadeGarageController::Inspect(PanelType panel) {
    const ArcadeGarageCarPoint* point = CurrentPoint();
    if (!point) return;
    LookThrough(garageCamera->mainCamera);
    garageCamera->Initialize(*point->carHolder, false);
    Hub::OnPanelChanged(panel);
}

void ArcadeGarageController::HighlightCurrentQuest(ProgressType progressType, bool /*isShown*/) {
    if (progressType == ProgressType::RivalRaceWin) return;
    const int car = QuestEventManager::GetCurrentGroupCarID();
    const auto point = std::ranges::find(completedCarPoints, car, &ArcadeGarageCarPoint::LevelID);
    // Sent through the hub, where OnEnabled ties this event to FocusOn.
    if (point != completedCarPoints.end())
        Hub::MoveCameraTo((*point)->FocusPoint->transform.Position(), (*point)->ZoomAmount);
}

/// From the nearest of the cameras under the roof that hang before it, which turns there from the driver.
/// `zoom` is how many metres of the scene show, from top to bottom.
void ArcadeGarageController::FocusOn(glm::vec3 position, float zoom) {
    const auto distance = [&](const SecurityCameraFollow* camera) {
        const glm::vec3 way = position - camera->Place().Position();
        // Only a camera with a smaller z than the target counts as before it. For a target at z
        // 10, a camera at z 4 gives its true distance and one at z 12 the largest float, so it
        // loses to the first.
        return way.z > 0 ? glm::length(way) : std::numeric_limits<float>::max();
    };
    Ref<SecurityCameraFollow> nearest;
    if (!carCameras.empty()) nearest = *std::ranges::min_element(carCameras, {}, distance);
    focus->transform.JumpTo(position);
    // Only when coming from the driver's view is the camera first turned to him; between two roof
    // cameras the turn starts from where the camera already looks.
    if (CameraView::Current() == garageMainCamera->GetComponent<CameraView>())
        nearest->Place().LookAt(driver->Place().Position());
    auto& view = nearest->Need<CameraView>();
    // Half the height over the distance is the tangent of half the angle. A zoom of 9 from 6 away
    // gives atan(0.75), about 36.9 degrees, doubled to about 73.7.
    view.fieldOfView = glm::degrees(2 * std::atan(zoom / 2 / distance(nearest)));
    LookThrough(&view);
}

void ArcadeGarageController::LookThrough(CameraView* view) {
    std::vector<CameraView*> views{&garageMainCamera->Need<CameraView>(), garageCamera->mainCamera};
    for (SecurityCameraFollow* camera : carCameras) views.push_back(&camera->Need<CameraView>());
    // Every view is written, so an earlier choice does not keep its priority. A view missing from
    // the list would leave all of them at 0.
    for (const Ref<CameraView> each : views) each->priority = each == view ? 1 : 0;
    // The driver's figure is hidden only while the camera that goes around a car is in use.
    driver->figure->SetActive(view != garageCamera->mainCamera);
}

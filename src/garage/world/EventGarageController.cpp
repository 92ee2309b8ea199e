/*
 * Runs a garage in which each car of the event has a stand of its own. Opening finds the stand of
 * the current level, puts the player's car there, fills the other stands, dresses the hall and
 * sets the covers, in that order. Choosing a car changes the current level and moves the camera,
 * while the cars stay where they are. Unlocking has two ways in, StageForUnlock and BuildToUnlock,
 * and CurrentCarUnlocked reveals the result.
 */
#include <algorithm>
#include <utility>

#include "core/data/events/WeekendEvent.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "garage/world/CarCover.h"
#include "garage/world/Garage.h"
#include "garage/world/GarageBillboardAnimation.h"
#include "garage/world/StandingCar.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/log/Log.h"

namespace Hub = Managers::EventManager;

/// The garage of a weekend event shows all its cars at once. The player's one stands on the stand of the
/// level with which he came; the others are there only to be looked at. Who chooses another moves the camera.
class EventGarageController final : public Garage {
public:
    // Index i means the same level here, in carCovers and in GetGarageCars(), so the three must
    // keep one order.
    std::vector<Ref<GarageCarPoint>> carPoints;  // by level
    std::vector<Ref<CarCover>> carCovers;        // by level
    Ref<ModelView> decor;
    Ref<GarageBillboardAnimation> garageBillboardAnimation;
    Ref<SceneObject> newCarMoment;
    FIELDS_AFTER(Garage, carPoints, carCovers, decor, garageBillboardAnimation, newCarMoment)

private:
    void OnGarageOpened() override;
    void OnGarageClosed() override;
    void ChangeCarTo(Level level) override;
    void ChangeCarToUnlock() override { StageForUnlock().Forget(); }
    void CurrentCarUnlocked() override;
    void CreateNewPlayerCarToUnlock() override { BuildToUnlock().Forget(); }

    Task<> StageForUnlock();
    Task<> BuildToUnlock();
    void InspectPlayerCar(bool animate);
    void BuildCars();
    void DestroyCompletedCars();
    /// What the player has of the current car: dressing another one of its type has loaded that one's items.
    void LoadOwnItems();
    void SetEnvironment();
    void UpdateCarCovers();

    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Ref<GarageCarPoint> _playerCarPoint;  // that of the current level
    // Built by StandingCar::Build and given back through StandingCar::Destroy. The player's car is
    // not among them.
    std::vector<Ref<SceneObject>> _completedCars;
};
REGISTER(EventGarageController)

void EventGarageController::OnGarageOpened() {
    Garage::OnGarageOpened();
    // Must come first: it sets the stand that the next line dereferences and that BuildCars leaves
    // free.
    InspectPlayerCar(false);
    InitializePlayerCar(*_playerCarPoint);
    BuildCars();
    SetEnvironment();
    UpdateCarCovers();
}

void EventGarageController::OnGarageClosed() {
    Garage::OnGarageClosed();
    DestroyCompletedCars();
    // The stand last inspected, which may be another than the one the player's car stood on. There
    // is none before the first opening.
    if (_playerCarPoint) garageCamera->Initialize(*_playerCarPoint, false);
}

void EventGarageController::InspectPlayerCar(bool animate) {
    const auto levels = currentLevel->GetGarageCars();
    const auto place = std::ranges::find(levels, currentLevel->GetCurrentLevelData()) - levels.begin();
    // The third level in the list gets stand 2. With a place beyond the stands, at() throws.
    _playerCarPoint = carPoints.at(place);
    garageCamera->Initialize(*_playerCarPoint, animate);
}

// The other cars.

void EventGarageController::BuildCars() {
    // Without this, opening again would put a second car on each stand. It also clears the stands'
    // LevelData.
    DestroyCompletedCars();
    const auto levels = currentLevel->GetGarageCars();
    for (size_t i = 0; i < std::min(levels.size(), carPoints.size()); i++) {
        if (carPoints[i] == _playerCarPoint) continue;
        SceneObject* car = StandingCar::Build(*levels[i], carPoints[i]->CarPoint());
        if (!car) continue;
        // Set only where a car was built, so the player's stand and those without a car keep null.
        carPoints[i]->LevelData = levels[i];
        _completedCars.push_back(car);
    }
    LoadOwnItems();
}

void EventGarageController::DestroyCompletedCars() {
    for (SceneObject* car : _completedCars) StandingCar::Destroy(car);
    _completedCars.clear();
    for (const Ref<GarageCarPoint> stand : carPoints) stand->LevelData = nullptr;
}

void EventGarageController::LoadOwnItems() {
    if (Level level = currentLevel->GetCurrentLevelData()) carModification->LoadCustomizationData(*level);
}

void EventGarageController::UpdateCarCovers() {
    const auto levels = currentLevel->GetGarageCars();
    const auto isUnlocked = [this](Level level) { return currentLevel->IsLevelUnlocked(level->LevelID); };
    for (size_t i = 0; i < carCovers.size(); i++) {
        // A cover without a level stays on. Asking for the size first keeps the index within the
        // list.
        carCovers[i]->Object().SetActive(i >= levels.size() || !isUnlocked(levels[i]));
        if (i < levels.size()) carCovers[i]->LieOver(levels[i]->CarType);
    }
    // Locked cars are hidden, as their covers take their shape from the car type and not from the
    // object beneath. This needs the list that BuildCars fills.
    for (SceneObject* car : _completedCars) {
        Level level = StandingCar::LevelOf(car);
        car->SetActive(level && isUnlocked(level));
    }
}

// The hall.

void EventGarageController::SetEnvironment() {
    const EventTypes type = currentEvent->GetCurrentEventType();
    const WeekendEvent* event = WeekendEvent::Find(type);
    // Switched off first, so that an event without an entry doesn't keep the hall of another.
    decor->Object().SetActive(false);
    if (!event) return Log::Warning("Environment for event type {} not found.", NameOf(type));
    decor->model = Assets::Load<ModelAsset>(event->hallDecor.key);
    decor->Object().SetActive(true);
    garageBillboardAnimation->Initialize(Assets::Load<Texture>(event->hallPicture.key));
}

// Choosing and unlocking.

void EventGarageController::ChangeCarTo(Level level) {
    // The level must change first, since both calls below read the current one. A null level
    // changes nothing, and the camera goes to the stand of the level that was current.
    SelectLevel(level);
    LoadOwnItems();
    InspectPlayerCar(true);
    Hub::ChangeScreen(ScreenType::Garage);
}

Task<> EventGarageController::StageForUnlock() {
    // Set before the wait, because CurrentCarUnlocked may clear it while the car is being built.
    _isStaging = true;
    SelectLevel(currentLevel->GetNextLevelData());
    co_await BuildCar();
    // Still locked, the car is hidden; unlocked during the wait, it shows at once.
    if (_playerCar) _playerCar->SetActive(!_isStaging);
    OnGarageOpened();
    if (!std::exchange(_isStaging, false)) co_return;  // the player has unlocked it meanwhile
    // Must be set before the camera is initialized below, which reads it.
    Hub::GarageOpenedForUnlock = true;
    Hub::ChangeScreen(ScreenType::Garage);
    InspectPlayerCar(true);
}

void EventGarageController::CurrentCarUnlocked() {
    // The base ends the staging and shows the player's car; then the covers are set anew from what
    // is unlocked now.
    Garage::CurrentCarUnlocked();
    UpdateCarCovers();
    if (_playerCarPoint) newCarMoment->transform.JumpTo(_playerCarPoint->Place().Position());
}

/// Its stand has shown it already, under the cover. The new one waits for the road.
Task<> EventGarageController::BuildToUnlock() {
    Hub::ResetPreviews();
    Hub::LoadParameterAssets();
    co_await BuildCar();
    // Raised only when the new car is there. This garage listens to it as well, so its own
    // CurrentCarUnlocked runs through the event.
    Hub::CurrentCarUnlocked();
}

/*
 * Runs the upgrade hall, driven by events of the hub. Opening it builds the car to upgrade and
 * lets it roll in, unless an offer is due; then CreateCar raises the event that leads to
 * ShowOffer. Offered cars are kept in _offeredCars and their models in _createdOfferModels, under
 * the same index, which also decides on which side a car stands. Once one is chosen,
 * CarUnlockRoutine sends it to the middle and the others away. CreateCar clears both lists, so it
 * comes before each new scene.
 */
#include "races/workshop/garage/CarUpgradeAreaController.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"
#include "platform/motion/Animator.h"
#include "platform/motion/Sequence.h"
#include "platform/sound/AudioSource.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarCustomizationController.h"
#include "races/rival/sound/AudioManager.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CustomizationData.h"
#include "races/workshop/garage/CarBodyUpgradeHandler.h"
#include "races/workshop/garage/CarModels.h"
#include "races/workshop/panels/CarOfferPanel.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Garage {

REGISTER(CarUpgradeAreaController)

using namespace Scriptables;

namespace {
constexpr float outside = -11;  // metres behind its place, where a car comes from and goes to

/// Turns a car that was bought, so that its new owner sees all of it.
class UpgradeAreaCarRotator final : public Component {
    void OnFrame() override {
        constexpr float full = -20;  // degrees a second
        const float delta = Clock::Delta();
        // Closes a share of the gap to full speed in each frame: after 0.1 seconds the share is
        // 0.3, so the speed goes from 0 to -6. The clamp keeps a frame longer than a third of a
        // second from overshooting.
        _rotateSpeed += (full - _rotateSpeed) * std::clamp(3 * delta, 0.0f, 1.0f);
        Place().SetLocalRotation(Place().LocalRotation() * RotationFrom({0, delta * _rotateSpeed, 0}));
    }
    float _rotateSpeed = 0;
};

/// On the ground.
Tween MoveTo(SceneObject& car, float x, float z, float seconds) {
    return Tween::LocalPosition(car, {x, car.transform.LocalPosition().y, z}, seconds);
}
/// Along one axis, whatever happens on the others.
Tween Slide(SceneObject& car, int axis, float seconds) {
    // Reads the position anew at each step and changes one axis of it, so two slides with
    // different durations can run on one car. Tweens of the whole position would overwrite each
    // other.
    const auto set = [place = &car.transform, axis](float value) {
        glm::vec3 at = place->LocalPosition();
        at[axis] = value;
        place->SetLocalPosition(at);
    };
    return Tween::Value(&car, set, car.transform.LocalPosition()[axis], 0, seconds);
}
}  // namespace

void CarUpgradeAreaController::OnEnabled() {
    Listen(RaceHub::OpenUpgradeArea, &CarUpgradeAreaController::OpenArea);
    Listen(RaceHub::CloseUpgradeArea, &CarUpgradeAreaController::CloseArea);
    Listen(RaceHub::RunUpgradeAnimation, &CarUpgradeAreaController::UpgradeAnimation);
    // Wrapped in a lambda because the method returns a task, which has to be let go with Forget.
    Listen(RaceHub::RunNewCarAnimation,
           [this](const std::function<void()>& action) { RunNewCarAnimation(action).Forget(); });
    Listen(RaceHub::ShowCarOffer, &CarUpgradeAreaController::ShowOffer);
}

void CarUpgradeAreaController::OnStarted() {
    if (standActive) return;
    // Without a stand the car hangs below noStand, which SetStandRotation then turns in place of
    // the stand.
    carPoint->SetParent(noStand);
    ShowStand(false);
}

void CarUpgradeAreaController::OnFrame() {
    if (DEVELOPER_BUILD && Input::KeyDown(Key('2'))) SetCarSound();
}

void CarUpgradeAreaController::OpenArea() {
    CreateCar();
    upgradeAreaObjects->SetActive(true);
}

void CarUpgradeAreaController::CloseArea() { upgradeAreaObjects->SetActive(false); }

void CarUpgradeAreaController::ShowStand(bool show) const {
    standObject->SetActive(show);
    groundObject->SetActive(!show);
}

// The car that is upgraded.

void CarUpgradeAreaController::CreateCar() {
    // Comes before the models are destroyed, because the offer routines wait with a token from
    // here and use those models after their waits.
    _offer.Renew();
    for (SceneObject* model : _createdOfferModels) World::DestroyNow(model);
    _createdOfferModels.clear();
    _offeredCars.clear();
    for (const Ref<SceneObject> confetti : vfxHolders) confetti->SetActive(false);

    CarDataSO& cars = CarDataSO::Instance();
    // An offer replaces the usual scene. This returns early, so the previous car still exists and
    // ShowOffer can drive it out.
    if (cars.OfferActive() && cars.GetNextCarToUnlock()) {
        RaceHub::OnChangeScreen(UIScreenType::NULL_);
        return RaceHub::ShowCarOffer();
    }
    ShowStand(standActive);
    // DriveToMiddle moves the camera for 2 seconds; a tween still running would pull it away from
    // the position set here.
    Tween::KillAll(camera);
    camera->transform.SetLocalPosition({6.21f, 7.16f, -9.79f});
    if (_currentCar) World::DestroyNow(_currentCar);
    // Without a car to upgrade the place stays empty.
    if (const CarData* car = cars.GetUpgradableCar()) DriveIn(*car);
}

void CarUpgradeAreaController::DriveIn(const CarData& data) {
    SceneObject& car = PutCar(*data.CarModel, *carPoint, {0, 0, outside});
    _currentCar = &car;
    // The drive takes 1 second. The nod below waits 0.5 and lasts 0.5, so it is complete just as
    // the car stops, and then Level undoes it.
    MoveTo(car, 0, data.CarUpgradeAreaPosition.z, 1).OnComplete(&car, [&car] { Level(car); });
    Pitch(car, 0.5f);
    SpinWheels(car);
    SetCarSound();
    car.Need<Car::CarCustomizationController>().ApplyAllCustomization();
    // False asks for the level of the upgradable car, which is the one that CreateCar passes in,
    // not the equipped one.
    car.Need<Car::CarBodyUpgradeHandler>().UpdateCarBodyVisualsWithoutAnimation(false);
    _currentCarWheels = car.Find("Wheels");
    if (standActive) return;
    // A turn still running would otherwise go on while the place is reset.
    Tween::KillAll(noStand);
    noStand->transform.SetLocalPosition({0.2000122f, -1.64f, -2});
}

// Returns at once, while the animation runs on by itself. The action is handed on and is called
// near its end, or not at all for a car below level 2.
void CarUpgradeAreaController::UpgradeAnimation(const std::function<void()>& action) {
    _currentCar->Need<Car::CarCustomizationController>().ApplyAllCustomization();
    _currentCar->Need<Car::CarBodyUpgradeHandler>()
        .UpdateCarBodyVisualsWithAnimation(partEquipTime, partEquipEase, action)
        .Forget();
}

// The action is taken by value, as a reference might not outlive the first wait. It runs once the
// old car has been gone for half a second, and before CreateCar, which thus sees what it changed.
Task<> CarUpgradeAreaController::RunNewCarAnimation(std::function<void()> action) {
    MoveTo(*_currentCar, 0, outside, 1);
    co_await Seconds(1.5);
    if (action) action();
    CreateCar();
}

// The stand.

float CarUpgradeAreaController::AngleOf(Extensions::CarBodyPart bodyPart) const {
    // A part that is not listed gets 0. If one is listed twice, the later entry counts.
    float angle = 0;
    for (const auto& [part, rotation] : standRotations)
        if (part == bodyPart) angle = rotation;
    return angle;
}

void CarUpgradeAreaController::SetStandRotation(Extensions::CarBodyPart bodyPart) {
    if (!IsStandGonnaTurn(bodyPart)) return;
    _lastRotation = AngleOf(bodyPart);
    // The stand keeps its tilt of 90 degrees about X while it turns; noStand has none. An angle of
    // 45 gives (90, 45, 0) for the one and (0, 45, 0) for the other.
    Tween::LocalRotation(standActive ? stand : noStand,
                         RotationFrom({standActive ? 90 : 0, _lastRotation, 0}), standRotateTime)
        .Ease(standRotateEase);
}

void CarUpgradeAreaController::SetStandState(bool state) const {
    if (!standActive) return;
    for (const Ref<Animator> animator : standAnimators) animator->Set("LiftUp", state);
    // DriveIn looks the wheels up by name, and a model may have none.
    if (!_currentCarWheels) return;
    glm::vec3 at = _currentCarWheels->transform.LocalPosition();
    at.y = state ? -0.1f : 0;  // they hang
    Tween::LocalPosition(_currentCarWheels, at, 0.6f).Delay(0.3f);
}

// The offer.

void CarUpgradeAreaController::ShowOffer() {
    if (_currentCar) MoveTo(*_currentCar, 0, outside, 1);
    ShowStand(false);
    _offeredCars = CarDataSO::Instance().GetCarsToOffer();
    Ref(UI::CarOfferPanel::Instance())->Initialize(_offeredCars);
    for (size_t i = 0; i < _offeredCars.size(); i++) {
        CarData& data = *_offeredCars[i];
        // The first car comes from the positive side, turned by -60 degrees, and the second
        // mirrors it. More cars than offerCarPoints make at() throw.
        const float side = i == 0 ? 1 : -1;
        SceneObject& car = PutCar(*data.CarModel, *offerCarPoints.at(i), {5.57f * side, 0, -8.67f});
        car.transform.SetLocalRotation(RotationFrom({0, -60 * side, 0}));
        car.Need<Car::CarBodyUpgradeHandler>().UpdateCarBodyVisuals(data.CarLevel());
        const auto& looks = car.Need<Car::CarCustomizationController>();
        // The car wears the items that depend on it, not what the player has chosen for others.
        // Without such an item the model keeps its own look.
        if (const auto* color = CarColorDataSO::Instance().GetCarDependentItem(data.SaveName))
            looks.Paint(color->Color1, color->Color2, color->Metallic, color->Smoothness);
        if (const auto* wheel = WheelDataSo::Instance().GetCarDependentItem(data.SaveName))
            looks.UpdateWheels(wheel->WheelObject->Root(), wheel->ShopColor);
        _createdOfferModels.emplace_back(&car);
        // The routine runs beside this loop and finds its car by index, so the model has to be in
        // the list first.
        OfferDrivesIn(i, _offer.Token()).Forget();
    }
    // A single car gets a place of its own. The point is moved rather than the car, which drives
    // to the origin of that point.
    if (_offeredCars.size() == 1) {
        offerCarPoints[0]->transform.SetLocalPosition({0.831f, 0, -2.934f});
        offerCarPoints[0]->transform.SetLocalRotation(RotationFrom({0, 141.745f, 0}));
    }
    SetCarSound();
}

Task<> CarUpgradeAreaController::OfferDrivesIn(size_t index, CancelToken token) {
    const Ref car = _createdOfferModels[index];
    if (index > 0) co_await Seconds(0.2, token);
    // Sideways it takes 0.75 seconds and forward 1.2, so the car comes in on a curve and does the
    // last stretch straight.
    Slide(*car, 0, 0.75f);
    Pitch(*car, 0.5f);
    Tween::LocalRotation(car, {1, 0, 0, 0}, 1).Ease(Ease::OutBack);
    co_await Slide(*car, 2, 1.2f).Wait(token);
    Level(*car);
    // The panel opens when the last car has arrived, so each car is in place by then.
    if (index + 1 == _offeredCars.size()) RaceHub::OnChangeScreen(UIScreenType::CAROFFERPANEL);
}

void CarUpgradeAreaController::CarUnlockRoutine(const std::string& saveName) {
    RaceHub::OnChangeScreen(UIScreenType::NULL_);
    // A single car already stands where it should, so the panel can open at once.
    if (_offeredCars.size() == 1) {
        RaceHub::UpdateCarStatsPanel();
        return RaceHub::OnChangeScreen(UIScreenType::CARUNLOCKEDPANEL);
    }
    for (size_t i = 0; i < _offeredCars.size(); i++) {
        const bool isBought = _offeredCars[i]->SaveName == saveName;
        (isBought ? DriveToMiddle(i, _offer.Token()) : DriveAway(i, _offer.Token())).Forget();
    }
}

Task<> CarUpgradeAreaController::DriveToMiddle(size_t index, CancelToken token) {
    const Ref car = _createdOfferModels[index];
    const float side = index == 0 ? 1 : -1;
    // Gives the other car time to back off first; DriveAway starts without a wait and needs half a
    // second for that.
    co_await Seconds(1, token);
    Steer(*car, 40 * side, 0.2f);
    Tween::LocalRotation(car, RotationFrom({0, -20 * side, 0}), 0.5f);
    SetCarSound();
    co_await MoveTo(*car, -0.1f * side, -0.6f, 0.5f).Wait(token);
    Straighten(*car, 0.2f);
    Pitch(*car, 0.5f);
    // Runs beside the last leg of the drive. The camera takes 2 seconds and the car 1.2, so the
    // panel opens about 0.8 seconds after the car has stopped.
    Tween::LocalPosition(camera, {7.57f, 8.01f, -11.52f}, 2).OnComplete(this, [] {
        RaceHub::OnChangeScreen(UIScreenType::CARUNLOCKEDPANEL);
    });
    co_await MoveTo(*car, -1.05f * side, 2, 1.2f).Wait(token);
    Level(*car);
    vfxHolders.at(index)->SetActive(true);
    if (const auto* audio = Audio::AudioManager::Instance()) audio->PlayEffect(Audio::SFXType::CONFETTI);
    RaceHub::SendHapticPulse(Extensions::HapticType::Medium);
    co_await Seconds(0.5, token);
    // Added last, because it changes the car's rotation in every frame and would work against the
    // turn started above.
    car->AddComponent<UpgradeAreaCarRotator>();
}

Task<> CarUpgradeAreaController::DriveAway(size_t index, CancelToken token) {
    const Ref car = _createdOfferModels[index];
    const float side = index == 0 ? 1 : -1;
    Pitch(*car, 0.25f);
    Steer(*car, -40 * side, 0.2f);
    Tween::LocalRotation(car, RotationFrom({0, 20 * side, 0}), 0.5f);
    co_await MoveTo(*car, 0, -2, 0.5f).Wait(token);
    Straighten(*car, 0.5f);
    Level(*car);
    // The delay lets the wheels straighten first, which takes the same half second.
    MoveTo(*car, 3.39f * side, 7.32f, 2).Delay(0.5f);
}

void CarUpgradeAreaController::SetCarSound() {
    sound->Object().SetActive(true);
    sound->volume = 0;
    sound->pitch = 0.8f;
    // An earlier sequence works on the same pitch and volume, so it has to end before a new one
    // begins.
    _engine.Kill();
    // The engine revs up for 1 second, getting loud within the first 0.2, then falls for 1 second
    // and fades in 0.2. After 2.2 seconds the source is switched off.
    _engine = Sequence()
                  .Append(Tween::Value(sound, &AudioSource::pitch, 1.6f, 1))
                  .Join(Tween::Value(sound, &AudioSource::volume, 1, 0.2f))
                  .Append(Tween::Value(sound, &AudioSource::pitch, 0.8f, 1))
                  .Append(Tween::Value(sound, &AudioSource::volume, 0, 0.2f))
                  .OnComplete(this, [this] { sound->Object().SetActive(false); });
}

}  // namespace RaceMechanics::Scripts::Garage

/*
 * Shows the body of a car for its level, either at once or part by part on the stand. Three lists
 * hold the parts of levels 1, 2 and 3, and one index means the same part in each, so that a new
 * part can replace its two counterparts. The animated way drives the stand through
 * CarUpgradeAreaController and starts a CarBodyPartAnimator for each part that has one. Wheels are
 * not swapped but moved and scaled.
 */
#include "races/workshop/garage/CarBodyUpgradeHandler.h"

#include <algorithm>
#include <stdexcept>

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "races/rival/car/CarCustomizationController.h"
#include "races/rival/sound/AudioManager.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/garage/CarUpgradeAreaController.h"
#include "races/workshop/road/CarModelShaker.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarBodyPartAnimator)
REGISTER(CarBodyUpgradeHandler)
CALLABLE(CarBodyUpgradeHandler, SetBody)

using Extensions::CarBodyPart;

namespace {
/// From where a part comes, seen from its place.
glm::vec3 StartOf(CarBodyPart part) {
    // An offset in the parent's axes, added to the place of the part. A hood starts 1 above it and
    // sinks, while a rear bumper starts 1 behind it and slides forward.
    switch (part) {
        case CarBodyPart::REARBUMPER:
            return {0, 0, -1};
        case CarBodyPart::FRONTBUMPER:
            return {0, 0, 1};
        case CarBodyPart::SKIRT:
            return {0, -0.5f, 0};
        case CarBodyPart::WINDOW:
            return {0, 0.5f, 0};
        case CarBodyPart::ROLLCAGE:
            return {0, 1.5f, 0};
        case CarBodyPart::HOOD:
        case CarBodyPart::MIRROR:
        case CarBodyPart::SPOILER:
            return {0, 1, 0};
        case CarBodyPart::NONE:
            break;
    }
    return {0, 0, 0};
}
}  // namespace

Task<> CarBodyPartAnimator::Animate(float time, Ease ease, Ref<SceneObject> obj1, Ref<SceneObject> obj2) {
    // Starts from the position saved in OnCreated, not from the current one, so a part that is
    // animated again still ends in its proper place.
    Place().SetLocalPosition(_defaultPosition + StartOf(BodyPart));
    Place().SetLocalScale(0);
    Tween::Scale(this, 1, 0.1f);
    // The car shakes a tenth of a second before the part arrives: with a time of 0.4 that is after
    // 0.3. Times below 0.1 would give a negative delay, hence the lower bound.
    Tween::After(std::max(time - 0.1f, 0.0f)).Of(this).OnComplete(this, &CarBodyPartAnimator::Shake);
    co_await Tween::LocalPosition(this, _defaultPosition, time).Ease(ease).Wait();
    obj1->SetActive(false);
    obj2->SetActive(false);
    if (const auto* audio = Audio::AudioManager::Instance()) audio->PlayEffect(Audio::SFXType::UPGRADE);
    Managers::EventManager::SendHapticPulse(Extensions::HapticType::Light);
}

void CarBodyPartAnimator::Shake() {
    if (auto* shaker = Object().GetComponentInParent<CarModelShaker>()) shaker->Shake();
}

void CarBodyUpgradeHandler::UpdateCarBodyVisuals(int carLevel) const {
    // Levels outside the three lists take the nearest one: 0 shows defaultObjects, 5 shows
    // level2Objects.
    const int shown = std::clamp(carLevel, 1, 3);
    int level = 1;
    for (const auto* parts : {&defaultObjects, &level1Objects, &level2Objects}) {
        for (SceneObject* part : *parts) part->SetActive(level == shown);
        level++;
    }
    PlaceWheels(carLevel);
}

void CarBodyUpgradeHandler::PlaceWheels(int carLevel) const {
    // At level 1 the wheels stay where the model has them. From level 3 on, level2Wheel applies,
    // so the unclamped level can be passed in.
    if (carLevel < 2) return;
    for (const auto& [wheel, position, scale] : carLevel == 2 ? level1Wheel : level2Wheel) {
        wheel->transform.SetLocalScale(scale);
        wheel->transform.SetLocalPosition(position);
    }
}

void CarBodyUpgradeHandler::UpdateCarBodyVisualsWithoutAnimation(bool equipedCar) const {
    auto& cars = Scriptables::CarDataSO::Instance();
    auto* car = equipedCar ? cars.GetCurrentEquipedCar() : cars.GetUpgradableCar();
    if (car) UpdateCarBodyVisuals(car->CarLevel());
}

void CarBodyUpgradeHandler::SetBody() {
    auto* car = Scriptables::CarDataSO::Instance().GetCurrentEquipedCar();
    // The whole bodies are used only if all three are there; otherwise the car changes by its
    // parts. Without an equipped car, that call changes nothing.
    if (!car || !level1Body || !level2Body || !level3Body) return UpdateCarBodyVisualsWithoutAnimation(true);
    const int level = car->CarLevel();
    if (defaultBody) defaultBody->SetActive(false);
    level1Body->SetActive(level <= 1);
    level2Body->SetActive(level == 2);
    level3Body->SetActive(level >= 3);
    PlaceWheels(level);
}

Task<> CarBodyUpgradeHandler::UpdateCarBodyVisualsWithAnimation(float time, Ease ease,
                                                                std::function<void()> action) {
    const int level = Scriptables::CarDataSO::Instance().GetUpgradableCar()->CarLevel();
    if (level < 2) {
        UpdateCarBodyVisuals(level);
        co_return;
    }
    const Ref neon(Object().GetComponentInChildren<NeonSetter>(true));
    const Ref area(Garage::CarUpgradeAreaController::Instance());
    // The level has already been raised when this runs, so level 2 brings in level1Objects, and
    // anything higher brings in level2Objects.
    const auto& parts = level == 2 ? level1Objects : level2Objects;
    const auto& others = level == 2 ? level2Objects : level1Objects;
    // Checked before anything changes, because the loop uses one index for all three lists.
    if (defaultObjects.size() != parts.size() || others.size() != parts.size())
        throw std::runtime_error(Name() + " has lists of parts that differ in length");
    neon->SetNeonActivity(false);
    area->SetStandState(true);
    co_await Seconds(1);
    PlaceWheels(level);
    for (size_t i = 0; i < parts.size(); i++) {
        const Ref animator(parts[i]->GetComponent<CarBodyPartAnimator>());
        // A part without an animator is swapped at once, with no turn of the stand and no wait.
        if (!animator) {
            parts[i]->SetActive(true);
            defaultObjects[i]->SetActive(false);
            others[i]->SetActive(false);
            continue;
        }
        // Asked before SetStandRotation, which records the new angle as the last one. Only a real
        // turn costs the extra 0.5 and 0.75 seconds.
        const bool turns = area->IsStandGonnaTurn(animator->BodyPart);
        if (turns) co_await Seconds(0.5);
        area->SetStandRotation(animator->BodyPart);
        if (turns) co_await Seconds(0.75);
        parts[i]->SetActive(true);
        // Not awaited, so parts can overlap: with a time of 0.5, the next one may start 0.35
        // seconds later, while this one is still moving.
        animator->Animate(time, ease, defaultObjects[i], others[i]).Forget();
        co_await Seconds(0.35);
    }
    co_await Seconds(0.5);
    // No part is meant here, so the stand goes back to the angle that it has for NONE, which is 0
    // unless standRotations lists one.
    area->SetStandRotation(CarBodyPart::NONE);
    co_await Seconds(1);
    area->SetStandState(false);
    co_await Seconds(1);
    // Runs 2.5 seconds after the loop, when the stand has been told to go down, and before the
    // neon is lit again.
    if (action) action();
    neon->SetNeonActivity(true);
}

}  // namespace RaceMechanics::Scripts::Car

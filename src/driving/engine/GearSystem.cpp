/*
 * Divides the car's speed range into gears, derives the engine's rpm from the speed within the
 * present gear, and shifts when the rpm crosses a threshold. OnFrame publishes the rpm through
 * SetRpm and may then start Shift, which leads the rpm to its value in the next gear before it
 * changes Gear. IsShifting keeps OnFrame out meanwhile. StartGame renews the token and rebuilds
 * the gears, which must exist before a frame can use them.
 */
#include "driving/engine/GearSystem.h"

#include <algorithm>
#include <cmath>

#include "core/data/settings/GearBox.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Task.h"

using InventorySystem::AttributesTriggerManager;
using InventorySystem::StaticAttributeTriggerCondition;
using InventorySystem::StaticAttributeType;
namespace Hub = Managers::EventManager;

namespace Mechanic::Engine {

REGISTER(GearSystem)

void GearSystem::OnEnabled() {
    Listen(Hub::StartGame, &GearSystem::StartGame);
    Listen(totalGear->OnValueUpdated, &GearSystem::ReinitializeGearBox);
    Listen(growthRatio->OnValueUpdated, &GearSystem::ReinitializeGearBox);
}

void GearSystem::InitializeForMechanics(Car::ICarParameterProvider& provider) {
    InjectParameters(provider);
    // Lets OnFrame work although GameStarted may be false.
    _mechanicsRace = true;
    StartGame();
}

void GearSystem::StartGame() {
    _token.Renew();
    // A shift that is cancelled in its tween may not get to clear this itself, and OnFrame would
    // then wait for good.
    car->IsShifting->SetValue(false);
    ReinitializeGearBox();
}

void GearSystem::ReinitializeGearBox() {
    const int count = std::max(levelSettings->GetCarGearCount(), 1);
    const float idleSpeed = levelSettings->GetIdleSpeed();
    const float range = levelSettings->GetCarTopSpeed() - idleSpeed;
    const float overlap = levelSettings->GetGearMinSpeedCoefficient();
    const float ratio = levelSettings->GetGearGrowthRatio();
    // At a ratio of 1 the series formula would divide zero by zero, so the widths are made equal.
    // Otherwise they add up to the range: 140 km/h in 3 gears at ratio 2 gives 20, 40 and 80.
    const bool even = std::abs(1 - ratio) <= 1e-6f * std::max(ratio, 1.0f);

    // Each gear is so many times as wide as the one before. The last ends at the car's top speed.
    float width = even ? range / count : (1 - ratio) * range / (1 - std::pow(ratio, count));
    const float maxRpm = gearSettings->GetMaxRpm();
    const float reserve = maxRpm - gearSettings->GetShiftUpRpm();
    std::vector<GearIdentifier>& gears = gearSettings->GetGearBox().gears;
    gears.clear();
    for (int number = 1; number <= count; number++, width *= ratio) {
        GearIdentifier gear{.gear = number, .maxSpeed = idleSpeed + width};
        if (number > 1) {
            // A coefficient below 1 makes neighbours overlap: if the first gear ends at 60, a
            // coefficient of 0.8 starts the second at 48.
            gear.minSpeed = gears.back().maxSpeed * overlap;
            gear.maxSpeed = gears.back().maxSpeed + width;
        }
        // The rpm reaches its maximum somewhat above maxSpeed, which leaves room to shift before.
        // For 48 to 100 km/h, with a maximum of 8000 rpm, shifting up at 7000 and a floor of 1000,
        // this is 100 + 52 * 1000 / 7000, about 107.4.
        gear.actualMaxSpeed =
            gear.maxSpeed + (gear.maxSpeed - gear.minSpeed) * reserve / (maxRpm - GetRpmFloor(number));
        gears.push_back(gear);
    }
    _initialized = true;

    // The gear is from the car before, which may have had more of them.
    const int gear = std::clamp(car->Gear->Value(), 1, count);
    if (gear != car->Gear->Value()) car->Gear->SetValue(gear);
}

void GearSystem::OnFrame() {
    // During a shift the tween alone writes the rpm.
    if (!_initialized || car->IsShifting->Value()) return;
    if (!Hub::GameStarted && !_mechanicsRace) return;
    const int number = car->Gear->Value();
    const int count = static_cast<int>(gearSettings->GetGearBox().gears.size());
    const GearIdentifier& gear = GetGear(number);
    SetRpm(GetRpm(gear));

    const float rpm = car->Rpm->Value();
    if (!car->ThrottleInput->Value()) {
        // What is heard has to be down with the engine when it pulls again.
        car->RpmLerpSpeed->SetValue(10);
        if (rpm <= gearSettings->GetShiftDownRpm() && number > 1)
            Shift(-1, gearSettings->GetGearShiftDownInterval(), false, _token.Token()).Forget();
    } else if (IsLast(gear)) {
        // Asked before shifting up, because the rpm of this gear peaks at the target speed and
        // would pass the shift threshold here too.
        car->RpmLerpSpeed->SetValue(1);
    } else if (rpm >= gearSettings->GetShiftUpRpm() && number < count) {
        ShiftUp();
    }
}

void GearSystem::ShiftUp() {
    constexpr float instantly = 0.05f;
    // The answer names the attribute that came into effect. It is needed before the shift starts,
    // as it sets both the duration and the flag.
    const bool instant = AttributesTriggerManager::TriggerAttribute(StaticAttributeType::InstantShift,
                                                                    StaticAttributeTriggerCondition::Shift)
                             .AttributeType == StaticAttributeType::InstantShift;
    Shift(1, instant ? instantly : gearSettings->GetGearShiftUpInterval(), instant, _token.Token()).Forget();
}

Task<> GearSystem::Shift(int gears, float seconds, bool instant, CancelToken token) {
    const int next = car->Gear->Value() + gears;
    // Taken at the present speed, which Engine holds still while IsShifting is set, so the value
    // still fits when the gear changes. GetGear throws for a gear outside the box; the callers
    // check the number first.
    const float rpm = GetRpm(GetGear(next));
    car->IsShifting->SetValue(true);
    car->RpmLerpSpeed->SetValue(10);
    if (gears > 0 && car->IsPlayer()) Hub::OnGearShifting(Normalize(rpm), seconds, instant);
    co_await Tween::Value(this, &GearSystem::SetRpm, car->Rpm->Value(), rpm, seconds)
        .Ease(Ease::OutCubic)
        .Wait(token);
    if (gears > 0) Hub::OnGearShiftUp();
    car->RpmLerpSpeed->SetValue(10);
    // Set before IsShifting falls, so that whoever hears the shift end finds the new gear.
    car->Gear->SetValue(next);
    car->IsShifting->SetValue(false);
}

const GearIdentifier& GearSystem::GetGear(int gear) const {
    // Gears count from 1. The reference holds until ReinitializeGearBox clears the list.
    return gearSettings->GetGearBox().gears.at(gear - 1);
}

bool GearSystem::IsLast(const GearIdentifier& gear) const {
    const float target = car->TargetSpeed->Value();
    // Compares addresses, so the gear has to be a reference into the box and not a copy.
    const bool isHighest = &gear == &gearSettings->GetGearBox().gears.back();
    // Where ranges overlap, more than one gear can hold the target. A climbing car stays in the
    // lowest of them, as it gets there first.
    return gear.minSpeed <= target && (target < gear.actualMaxSpeed || isHighest);
}

float GearSystem::GetRpmFloor(int gear) const { return gear == 1 ? 0 : gearSettings->GetIdleRpm(); }

float GearSystem::GetRpm(const GearIdentifier& gear) const {
    // In its last gear the engine turns fastest at the speed that the car can reach.
    const float fastest = IsLast(gear) ? car->TargetSpeed->Value() : gear.actualMaxSpeed;
    return ::Normalize(car->Speed->Value(), gear.minSpeed, fastest, GetRpmFloor(gear.gear),
                       gearSettings->GetMaxRpm());
}

float GearSystem::Normalize(float rpm) const {
    // Uses the floor of the gear still engaged, also while a shift leads the rpm toward the next.
    return ::Normalize(rpm, GetRpmFloor(car->Gear->Value()), gearSettings->GetMaxRpm(), 0, 1);
}

void GearSystem::SetRpm(float rpm) {
    car->Rpm->SetValue(rpm);
    car->RpmNorm->SetValue(Normalize(rpm));
}

}  // namespace Mechanic::Engine

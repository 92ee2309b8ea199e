/*
 * Answers an applied item with a short nod of the body: the kind of item picks the direction of
 * the tilt, and one sequence lowers, tilts and levels it. The resting height is read on enabling,
 * and each bounce ends there.
 */
#include "garage/world/GarageSuspensionEffect.h"

#include "core/hub/events/Tuning.h"
#include "garage/catalogue/CustomizationItems.h"
#include "platform/math/Angles.h"
#include "platform/motion/Sequence.h"

namespace Hub = Managers::EventManager;

void GarageSuspensionEffect::OnEnabled() {
    defY = Place().LocalPosition().y;
    Listen(Hub::OnCustomizationApplied, &GarageSuspensionEffect::ApplySuspension);
}

void GarageSuspensionEffect::OnDisabled() { _bounce.Complete(); }

void GarageSuspensionEffect::ApplySuspension(CustomizationItemBase* item) {
    // The event reaches this component whichever car was tuned, so it moves only when its own
    // level is the current one.
    if (!LevelData || carModification->GetCurrentLevelData() != LevelData) return;
    switch (item->CustomizationType) {
        case CustomizationType::FrontBumper:
        case CustomizationType::Hood:
        case CustomizationType::Skirt:
        case CustomizationType::AirIntake:
        case CustomizationType::Fender:
            return SetSuspensionEffect(true);
        case CustomizationType::Spoiler:
        case CustomizationType::RearBumper:
        case CustomizationType::Exhaust:
            return SetSuspensionEffect(false);
        default:
            return;
    }
}

void GarageSuspensionEffect::SetSuspensionEffect(bool isFront) {
    constexpr float depth = 0.025f, tilt = 0.35f;  // metres, degrees
    constexpr float quick = 0.05f, slow = 0.2f;
    const auto lift = [this](float height, float seconds) {
        const glm::vec3 place = Place().LocalPosition();
        return Tween::LocalPosition(this, {place.x, height, place.z}, seconds).Ease(Ease::Flash);
    };
    const auto turn = [this](float degrees, float seconds) {
        return Tween::LocalRotation(this, RotationFrom({degrees, 0, 0}), seconds).Ease(Ease::Flash);
    };
    const float xRot = isFront ? tilt : -tilt;
    // A bounce that still runs is ended first, or two sequences would drive the same position and
    // rotation.
    _bounce.Complete();
    // Down in 0.05 s and tilted in another 0.05 s, then three steps of 0.2 s: up while tilting the
    // other way, tilted back, and level. That makes 0.7 s.
    _bounce = Sequence()
                  .Append(lift(defY - depth, quick))
                  .Append(turn(xRot, quick))
                  .Append(turn(-xRot, slow))
                  .Join(lift(defY, slow))
                  .Append(turn(xRot, slow))
                  .Append(turn(0, slow));
}

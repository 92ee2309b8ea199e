/*
 * Jolts the body in rotation while a sequence lowers it 0.057 below its starting height and lifts
 * it back, 0.3 seconds in all.
 */
#include "races/workshop/road/CarModelShaker.h"

#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarModelShaker)

void CarModelShaker::Shake() {
    constexpr float sinks = 0.057f;  // metres
    // Brings a shake still under way to its end, so that the new one starts from rest.
    Tween::FinishAll(this);
    const glm::vec3 at = Place().LocalPosition();
    Tween::Shake(this, Moved::Rotation, glm::vec3(strength), duration,
                 {.perSecond = static_cast<float>(vibration) / duration, .randomness = randomness})
        .Ease(ease);
    Sequence()
        .Append(Tween::LocalPosition(this, {at.x, _height - sinks, at.z}, 0.2f))
        .Append(Tween::LocalPosition(this, {at.x, _height, at.z}, 0.1f));
}

}  // namespace RaceMechanics::Scripts::Car

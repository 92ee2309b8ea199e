/*
 * Keeps its object at a distance along a path, offset from it and turned with it.
 */
#include "platform/motion/SplineFollower.h"

#include <cmath>

#include "platform/data/Registry.h"

REGISTER(SplineFollower)

void SplineFollower::Follow() {
    const SplineFrame frame = path->At(distance);
    // An `offsetAngle` of 90 gives a rise of 0, all sideways; 0 gives 90, all upwards.
    const float rise = glm::radians(90 - offsetAngle);
    Place().SetPosition(frame.Beside(offset * std::cos(rise)) + offset * std::sin(rise) * frame.up);
    Place().SetRotation(frame.Rotation());
}

void SplineFollower::Move(double metres) {
    distance = path->spline.Wrap(distance + metres);
    Follow();
}

#include "platform/motion/SplineFollower.h"

#include "platform/data/Registry.h"

REGISTER(SplineFollower)

void SplineFollower::Follow() {
    const SplineFrame frame = path->At(distance);
    Place().SetPosition(frame.Beside(offset));
    Place().SetRotation(frame.Rotation());
}

void SplineFollower::Move(double metres) {
    distance = path->spline.Wrap(distance + metres);
    Follow();
}

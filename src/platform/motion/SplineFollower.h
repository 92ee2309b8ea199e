#pragma once
#include "platform/motion/SplinePath.h"

/// Puts its object on a path: so many metres along it and beside it. Whoever drives it says when.
class SplineFollower : public Component {
public:
    Ref<SplinePath> path;
    double distance = 0;     // metres along the path
    float offset = 0;        // metres beside it
    float offsetAngle = 90;  // where that is, in degrees: 0 is above the path, 90 to the right of it
    FIELDS(path, distance, offset, offsetAngle)

    /// Places the object after `distance` or `offset` were set.
    void Follow();
    /// Drives so many metres on, or back.
    void Move(double metres);
};

#pragma once

namespace Mechanic::Path {

/// Where a point sits on the road: so many metres ahead of a place on a lap.
struct PathProperties {
    double absolutePosition = 0;  // metres from the start of the road
    float absolutePositionOffset = 0;
    int loopId = 0;  // laps behind it

    double GetAbsolutePosition() const { return absolutePosition + absolutePositionOffset; }
};

/// A point ahead that a car chases.
struct TargetProperties {
    PathProperties pathProperties;
    float xPosition = 0;        // of its lane, metres to the right of the middle
    float xPositionOffset = 0;  // beside that
    float speed = 0;            // its own, km/h
    bool staticTarget = false;  // reaching it does not move the traffic on

    float GetXPosition() const { return xPosition + xPositionOffset; }
};

}  // namespace Mechanic::Path

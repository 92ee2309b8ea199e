#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "platform/data/Fields.h"

/// A place on a spline and the directions there.
struct SplineFrame {
    glm::vec3 position{0};
    glm::vec3 forward{0, 0, 1};
    glm::vec3 up{0, 1, 0};

    glm::vec3 Right() const { return glm::cross(up, forward); }
    glm::quat Rotation() const { return glm::quat_cast(glm::mat3(Right(), up, forward)); }
    /// So many metres to the right, or to the left below 0.
    glm::vec3 Beside(float right) const { return position + right * Right(); }
};

/// A smooth way through given points, measured in metres: a road, the path of a camera. On a closed one
/// distances wrap around, on an open one they stop at the ends.
class Spline {
public:
    struct Point {
        glm::vec3 position{0};
        float roll = 0;  // degrees, leaning to the right above 0
        FIELDS(position, roll)
    };
    std::vector<Point> points;
    bool closed = false;
    FIELDS(points, closed)

    Spline() = default;
    explicit Spline(std::vector<Point> points, bool closed = false)
        : points(std::move(points)), closed(closed) {}
    /// Call it when the points have changed after the first use.
    void Changed() { samples.clear(); }

    double Length() const;
    /// The same place as a distance from 0 to the length.
    double Wrap(double distance) const;
    SplineFrame At(double distance) const;
    /// The distance at which it comes nearest to a point.
    double Nearest(glm::vec3 point) const;
    /// Evenly spaced places, at most so far apart, both ends included; a closed spline ends where it begins.
    std::vector<SplineFrame> Frames(double spacing) const;

private:
    const std::vector<SplineFrame>& Samples() const;
    void Measure() const;

    mutable std::vector<SplineFrame> samples;  // evenly spaced, `step` apart; `At` runs smoothly between them
    mutable double step = 0;
};

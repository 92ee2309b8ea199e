#pragma once
#include "platform/motion/Spline.h"
#include "platform/objects/Component.h"

/// A spline that lies in the scene, its points relative to its object. The object must not be scaled.
class SplinePath : public Component {
public:
    Spline spline;
    FIELDS(spline)

    /// In the world.
    SplineFrame At(double distance) const;
    double Nearest(glm::vec3 point) const;
};

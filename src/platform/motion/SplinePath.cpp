/*
 * Carries a spline from its object's space into the world, and world points back into that space
 * for the search.
 */
#include "platform/motion/SplinePath.h"

#include "platform/data/Registry.h"

REGISTER(SplinePath)

SplineFrame SplinePath::At(double distance) const {
    const SplineFrame local = spline.At(distance);
    const glm::quat rotation = Place().Rotation();
    // Directions are only rotated: the object's position must not shift them.
    return {Place().ToWorld(local.position), rotation * local.forward, rotation * local.up};
}

double SplinePath::Nearest(glm::vec3 point) const { return spline.Nearest(Place().ToLocal(point)); }

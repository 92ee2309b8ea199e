#pragma once
#include "platform/objects/Placement.h"

class Scene;

// Copies of an object with all that is below it. References within the original point into the copy. The copy
// is named after the original plus "(Clone)", and awake before the call returns, if the original is active by
// itself.

/// In the active scene, or below a parent. Unless told otherwise it has the original's local place there.
SceneObject& Copy(const SceneObject& original, const Placement& where);
inline SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr) {
    return Copy(original, {.parent = parent});
}
/// The copy sleeps until `World::Wake`, and keeps the original's name.
SceneObject& CopyAsleep(const SceneObject& original, Scene& scene, SceneObject* parent = nullptr);

#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

class Scene;
class SceneObject;

// Copies of an object with all that is below it. References within the original point into the copy. The copy
// is named after the original plus "(Clone)", and awake before the call returns, if the original is active by
// itself.

/// In the active scene, or below a parent with the original's local place.
SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr);
/// Where the original is in the world, below a parent.
SceneObject& CopyInPlace(const SceneObject& original, SceneObject* parent);
SceneObject& CopyAt(const SceneObject& original, glm::vec3 position, glm::quat rotation,
                    SceneObject* parent = nullptr);
/// The copy sleeps until `World::Wake`, and keeps the original's name.
SceneObject& CopyAsleep(const SceneObject& original, Scene& scene, SceneObject* parent = nullptr);

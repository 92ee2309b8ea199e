#pragma once
#include <glm/vec3.hpp>

class SceneObject;
class Template;

namespace RaceMechanics::Scripts::Garage {

// Cars of the workshop, as its halls show and move them.

/// It heads where its place does, leaves no marks, and nobody sits in it.
SceneObject& PutCar(const Template& model, SceneObject& place, glm::vec3 position);

/// Nods to the front as cars do when they brake, or no longer.
void Pitch(const SceneObject& car, float delay);
void Level(const SceneObject& car);

/// Turns the front wheels; degrees.
void Steer(const SceneObject& car, float angle, float seconds);
/// And rolls on.
void Straighten(SceneObject& car, float seconds);
void SpinWheels(const SceneObject& car);

}  // namespace RaceMechanics::Scripts::Garage

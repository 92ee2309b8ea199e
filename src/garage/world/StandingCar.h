#pragma once
#include <glm/vec3.hpp>

struct LevelData;
class SceneObject;

/// A car that stands in a garage.
namespace StandingCar {

void Place(SceneObject& car, SceneObject* stand, glm::vec3 position = {});
/// Which of the player's cars it is; none for none.
const LevelData* LevelOf(const SceneObject* car);
/// One of the player's cars, as he has it, besides that which he drives. None, with an error in the log, when
/// it can't be shown. Cars of a type share the states of their items: load those of the current one after.
SceneObject* Build(const LevelData& level, SceneObject& stand);
/// At once, or it would still answer when the player tunes his.
void Destroy(SceneObject* car);

}  // namespace StandingCar

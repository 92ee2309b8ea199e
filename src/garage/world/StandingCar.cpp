/*
 * Builds, places and removes the cars on stands. Build loads the model for the level's car type,
 * tells its loader the level, places the car and only then initializes the loader. Place passes
 * the same level on to the suspension effect of the body.
 */
#include "garage/world/StandingCar.h"

#include "assets/ProjectBuilder.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "garage/world/GarageSuspensionEffect.h"
#include "platform/drawing/ModelGroup.h"
#include "platform/log/Log.h"

void StandingCar::Place(SceneObject& car, SceneObject* stand, glm::vec3 position) {
    car.SetParent(stand, false);
    car.transform.SetLocalPosition(position);
    // This is the identity, with w first: a rotation that the car brought along is dropped, and
    // below, that of its body too.
    car.transform.SetLocalRotation({1, 0, 0, 0});
    car.GetOrAddComponent<ModelGroup>();
    SceneObject* body = car.Find("Body");
    if (!body) return;
    body->transform.SetLocalRotation({1, 0, 0, 0});
    body->GetOrAddComponent<GarageSuspensionEffect>().LevelData = LevelOf(&car);
}

const LevelData* StandingCar::LevelOf(const SceneObject* car) {
    // The search includes inactive children, so a hidden car still tells its level.
    const auto* looks = car ? car->GetComponentInChildren<Interfaces::ICarModificationLoader>(true) : nullptr;
    return looks ? looks->GetLevelData() : nullptr;
}

SceneObject* StandingCar::Build(const LevelData& level, SceneObject& stand) try {
    const auto [container, asset] = Generated::PlayerCarKeysHolder::GetPlayerCarKeys(level.CarType);
    SceneObject* car = ProjectBuilder::GetGameAsset(container, asset, {.parent = &stand});
    if (!car) return nullptr;
    auto* looks = car->GetComponentInChildren<Interfaces::ICarModificationLoader>(true);
    // This must come before Place, which reads the level back through LevelOf.
    if (looks) looks->SetLevelData(&level);
    Place(*car, &stand);
    if (looks) looks->Initialize();
    return car;
} catch (const std::exception& error) {
    Log::Error("The stand of level {} stays empty: {}", level.LevelID, error.what());
    return nullptr;
}

void StandingCar::Destroy(SceneObject* car) {
    if (!car) return;
    car->SetActive(false);
    ProjectBuilder::DestroyInstant(car);
}

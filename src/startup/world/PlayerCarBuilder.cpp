/*
 * Swaps the player's and the rival's car: the old one is destroyed, the new one is loaded by its
 * keys, and the result is put into the matching car context. Both go through Build and Destroy,
 * which work on a Model. If builds of one Model overlap, the latest wins and an older one throws
 * Cancelled.
 */
#include "startup/world/PlayerCarBuilder.h"

#include "assets/ProjectBuilder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "driving/ICarContext.h"

using Generated::PlayerCarKeysHolder;

namespace Managers::Builder {

Task<SceneObject*> PlayerCarBuilder::BuildCarAsObject(CancelToken token) {
    DestroyPreviousCar();
    const LevelData& level = *carModification->GetCurrentLevelData();
    co_await Build(playerCar, PlayerCarKeysHolder::GetPlayerCarKeys(level.CarType), std::move(token));
    SceneObject* car = carContext->Car = playerCar.object;
    auto* looks = car ? car->GetComponentInChildren<Interfaces::ICarModificationLoader>(true) : nullptr;
    if (looks) {
        looks->SetLevelData(carModification->GetCurrentLevelData());
        looks->Initialize();
    }
    co_return car;
}

Task<SceneObject*> PlayerCarBuilder::BuildRivalCarAsObject(CancelToken token) {
    DestroyRivalCar();
    const RaceRivalData* next =
        rivalFunnelDataProvider ? rivalFunnelDataProvider->GetAvailableFunnelData() : nullptr;
    // Without a next rival the type of the last one stays, so the same kind of car is built again.
    if (next) rivalCarType = next->RivalType;
    co_await Build(rivalCar, PlayerCarKeysHolder::GetRivaKeys(rivalCarType), std::move(token));
    co_return rivalCarContext->Car = rivalCar.object;
}

Task<> PlayerCarBuilder::Build(Model& model, Generated::CarKeys keys, CancelToken token) {
    // Each build takes a number. If one holds 4 and another starts during its load, the count is
    // 5; the first then destroys what it loaded and leaves the Model alone.
    const int build = ++model.builds;
    SceneObject* car =
        co_await ProjectBuilder::GetGameAssetAsync(keys.container, keys.asset, std::move(token));
    if (build != model.builds) {  // a newer one has begun meanwhile
        ProjectBuilder::DestroyGameAsset(car, keys.container, keys.asset);
        throw Cancelled{};
    }
    model.object = car;
    model.keys = std::move(keys);
}

void PlayerCarBuilder::Destroy(Model& model) {
    // Emptied first, so a second call does nothing.
    if (SceneObject* car = std::exchange(model.object, nullptr))
        ProjectBuilder::DestroyGameAsset(car, model.keys.container, model.keys.asset);
}

void PlayerCarBuilder::DestroyPreviousCar() {
    // Listeners are told while the car still exists.
    EventManager::GameStarted = false;
    EventManager::PreviousCarDestroying();
    Destroy(playerCar);
}

void PlayerCarBuilder::DestroyRivalCar() { Destroy(rivalCar); }

}  // namespace Managers::Builder

/*
 * Declares a builder that keeps one player's car and one rival's car, each with the keys it was
 * loaded by and a count of builds started.
 */
#pragma once
#include <string>

#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/interfaces/IPlayerCarBuilder.h"
#include "core/vocabulary/Races.h"
#include "platform/injection/Inject.h"
#include "platform/objects/Ref.h"

namespace Interfaces {
class ICarModificationProvider;
}
namespace Mechanic::Car {
struct ICarContext;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace Managers::Builder {

class PlayerCarBuilder : public Interfaces::IPlayerCarBuilder, public Injectable {
public:
    Task<SceneObject*> BuildCarAsObject(CancelToken token) override;
    Task<SceneObject*> BuildRivalCarAsObject(CancelToken token) override;
    void DestroyPreviousCar() override;
    void DestroyRivalCar() override;

private:
    /// A car of one kind, the player's or the rival's.
    struct Model {
        Ref<SceneObject> object;
        // Needed again when the car is destroyed, so they change together with object.
        Generated::CarKeys keys;
        // Only goes up; a build compares it after loading to see whether it is outdated.
        int builds = 0;
    };
    static Task<> Build(Model& model, Generated::CarKeys keys, CancelToken token);
    static void Destroy(Model& model);

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    InjectOptional<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnelDataProvider{this};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Inject<Mechanic::Car::ICarContext> rivalCarContext{this, "Rival"};

    Model playerCar, rivalCar;
    // Kept between builds for when no next rival is known.
    RivalType rivalCarType{};
};

}  // namespace Managers::Builder

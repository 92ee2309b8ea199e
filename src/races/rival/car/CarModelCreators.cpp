/*
 * Hangs finished car models into the race scene and connects them to their controllers. Both
 * creators wait for the same hub event, take the car from their own context, and let Put attach it
 * and initialise the controller and its animator; then they switch on its lights. The opponent's
 * creator also puts on the outfit and prepares the AIDriver, or switches its object off in a
 * TimeAgainst race.
 */
#include "core/hub/RaceEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "driving/ICarContext.h"
#include "driving/environment/CarLightProps.h"
#include "platform/data/Registry.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarPartReferenceHolder.h"
#include "races/rival/car/CarVFXController.h"
#include "races/rival/car/FrontLights.h"
#include "races/rival/collisions/CarAnimationController.h"
#include "races/rival/opponent/AIDriver.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

/// Puts the model of a car, which the world builder has made, into the race.
class CarModelCreator : public Component {
public:
    Ref<SceneObject> modelHolder;
    Ref<CarController> carController;
    FIELDS(modelHolder, carController)

protected:
    void Put(SceneObject& car, float height) {
        // The model is shifted back so that the holder's origin, around which it turns, lies near
        // the nose and not in the middle.
        constexpr float behind = -2.35f;  // metres: it turns around its nose
        car.SetParent(modelHolder);
        car.transform.SetLocalPosition({0, height, behind});
        car.transform.SetLocalRotation({1, 0, 0, 0});
        car.transform.NoteJump();
        // The model must carry this component, as its parts are dereferenced at once.
        references = car.GetComponentInChildren<CarPartReferenceHolder>(true);
        carController->Initialize(*references->CarBody, *references->CrashModel, references->Flames);
        // Takes the crash model first and the body second, the reverse of the controller's order
        // above.
        carController->animator->Initialize(*references->CrashModel, *references->CarBody);
    }
    // A template because the two cars use different light components, which need only share
    // SetFrontLightActivity. A car without them is left as it is.
    template <class Lights>
    void SwitchLightsOn() const {
        if (auto* lights = carController->Object().GetComponentInChildren<Lights>(true))
            lights->SetFrontLightActivity(true);
    }

    // Filled by Put, so read it only afterwards.
    Ref<CarPartReferenceHolder> references;
};

class PlayerCarModelCreator final : public CarModelCreator {
    void OnEnabled() override {
        Listen(RaceHub::SetPlayerCarModel, &PlayerCarModelCreator::SetPlayerCarModel);
    }
    void SetPlayerCarModel() {
        if (!carContext->Car) return;
        Put(*carContext->Car, 0.078f);
        SwitchLightsOn<CarLightProps>();
    }
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
};
REGISTER(PlayerCarModelCreator)

class OpponentCarModelCreator final : public CarModelCreator {
    void OnEnabled() override {
        Listen(RaceHub::SetPlayerCarModel, &OpponentCarModelCreator::CreateCarModel);
    }
    void CreateCarModel() {
        // Tested before the car is fetched, so no rival model is attached in this mode.
        if (raceMode->Value() == RaceMode::TimeAgainst) return Object().SetActive(false);
        SceneObject* car = rivalCarContext->Car;
        if (!car) return;
        const auto* height = car->GetComponentInChildren<OpponentPositionHolder>(true);
        // The model may bring its own height; without one it sits at 0, while the player's car has
        // a fixed height.
        Put(*car, height ? height->YPosition : 0);
        if (auto* outfit = car->GetComponentInChildren<RivalOutfit>(true)) outfit->PutOn();
        // Has to follow Put, which finds the crash model that the driver is given.
        if (auto* driver = carController->GetComponent<Actors::AIDriver>())
            driver->Initialize(*references->CrashModel);
        SwitchLightsOn<FrontLights>();
    }
    Inject<Mechanic::Car::ICarContext> rivalCarContext{this, "Rival"};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
};
REGISTER(OpponentCarModelCreator)

}  // namespace RaceMechanics::Scripts::Car

/*
 * Keeps one car model in the garage and dresses it in what the player has equipped. The first
 * creation step and the hub's events lead here: unlocking changes the stored catalogues, then
 * rebuilds the model from them. Paint, wheels and neon go straight to the standing model and are
 * dropped while there is none. Opening and closing switch the surrounding objects and leave the
 * model in place.
 */
#include "races/workshop/garage/GarageController.h"

#include <DeveloperBuild.h>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "races/rival/car/CarCustomizationController.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CustomizationData.h"
#include "races/workshop/garage/CarBodyUpgradeHandler.h"
#include "races/workshop/garage/CarModels.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Garage {

REGISTER(GarageController)

using namespace Scriptables;

// The stored car is shown when the flag is set and a car is equipped. Otherwise the default car is
// unlocked, and `UnlockCar` displays it itself.
void GarageController::OnCreated() {
    Stored<bool> isInitialized("FirstInit");
    if (isInitialized && CarDataSO::Instance().GetCurrentEquipedCar()) return DisplayCurrentEquipedCar();
    isInitialized = true;
    UnlockCar(CarDataSO::Instance().DefaultCarName);  // also when a damaged store has lost his car
}

void GarageController::OnEnabled() {
    Listen(RaceHub::OpenGarage, &GarageController::OpenGarage);
    Listen(RaceHub::CloseGarage, &GarageController::CloseGarage);
    Listen(RaceHub::UnlockCar, &GarageController::UnlockCar);
    Listen(RaceHub::UnlockNextCar, &GarageController::UnlockNextCar);
}

void GarageController::OnFrame() {
    if (DEVELOPER_BUILD && Input::KeyDown(Key(' '))) UnlockNextCar();
}

// Returns before anything changes if the name is unknown. The display comes last because it reads
// the equipped car back from the catalogue. A car that is already owned goes through the same
// steps and so becomes the equipped one.
void GarageController::UnlockCar(const std::string& carName) {
    // Generic, since the four catalogues and their items differ in type. A car without, say, its
    // own neon gives null here, and what that catalogue has equipped stays.
    const auto give = [](auto& catalogue, auto* item) {
        if (!item) return;
        catalogue.Unlock(*item);
        catalogue.Equip(*item);
    };
    CarDataSO& cars = CarDataSO::Instance();
    CarData* car = cars.GetCarDataBySaveName(carName);
    if (!car) return;
    give(cars, car);
    give(CarColorDataSO::Instance(), CarColorDataSO::Instance().GetCarDependentItem(carName));
    give(WheelDataSo::Instance(), WheelDataSo::Instance().GetCarDependentItem(carName));
    give(NeonDataSO::Instance(), NeonDataSO::Instance().GetCarDependentItem(carName));
    DisplayCurrentEquipedCar();
}

// A null answer leaves everything as it is.
void GarageController::UnlockNextCar() {
    if (const CarData* next = CarDataSO::Instance().GetNextCarToUnlock()) UnlockCar(next->SaveName);
}

// What stands there.

void GarageController::DisplayCurrentEquipedCar() {
    if (const CarData* car = CarDataSO::Instance().GetCurrentEquipedCar())
        UpdateCar(*car->CarModel, car->CarGaragePosition);
}

void GarageController::UpdateCar(const Template& carModel, glm::vec3 position) {
    // The old model goes at once, not later, so two cars don't stand there together. The new one
    // then gets its looks and its body parts before the stats panel is refreshed.
    if (_currentCar) World::DestroyNow(_currentCar);
    _currentCar = &PutCar(carModel, *carPoint, position);
    _currentCar->Need<Car::CarCustomizationController>().ApplyAllCustomization();
    _currentCar->Need<Car::CarBodyUpgradeHandler>().UpdateCarBodyVisualsWithoutAnimation(true);
    RaceHub::UpdateCarStatsPanel();
}

// Null while no car stands there or the car lacks the component, so callers test the result.
Car::CarCustomizationController* GarageController::Looks() const {
    return _currentCar ? _currentCar->GetComponent<Car::CarCustomizationController>() : nullptr;
}
void GarageController::UpdateCarColor(const Colour& color1, const Colour& color2, float metallic,
                                      float smoothness) const {
    if (const auto* looks = Looks()) looks->Paint(color1, color2, metallic, smoothness);
}
void GarageController::UpdateWheels(const SceneObject& wheelObject, const Colour& color) const {
    if (const auto* looks = Looks()) looks->UpdateWheels(wheelObject, color);
}
void GarageController::UpdateNeon(const Colour& color) const {
    if (const auto* looks = Looks()) looks->UpdateNeon(color);
}

void GarageController::OpenGarage() {
    RaceHub::UpdateCarStatsPanel();
    // Body parts are brought up to date before the garage becomes visible, so the player doesn't
    // see them change.
    if (_currentCar)
        _currentCar->Need<Car::CarBodyUpgradeHandler>().UpdateCarBodyVisualsWithoutAnimation(true);
    garageObjects->SetActive(true);
}

void GarageController::CloseGarage() { garageObjects->SetActive(false); }

}  // namespace RaceMechanics::Scripts::Garage

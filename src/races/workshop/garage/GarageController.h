#pragma once
#include <glm/vec3.hpp>
#include <string>

#include "core/util/Singleton.h"

class Template;
struct Colour;

namespace RaceMechanics::Scripts {

namespace Car {
class CarCustomizationController;
}

namespace Garage {

/// The small garage of the race scene, with the car that the player drives there. Nothing mounts spoilers
/// yet, and nobody gets any.
class GarageController : public Extensions::Singleton<GarageController> {
public:
    Ref<SceneObject> garageObjects;  // what is there only while it is open
    Ref<SceneObject> carPoint;
    FIELDS(garageObjects, carPoint)

    /// With all that it brings; the player drives it from now on. Who sells it takes the money.
    void UnlockCar(const std::string& carName);
    void UnlockNextCar();

    void DisplayCurrentEquipedCar();
    void UpdateCar(const Template& carModel, glm::vec3 position);
    void UpdateCarColor(const Colour& color1, const Colour& color2, float metallic, float smoothness) const;
    void UpdateWheels(const SceneObject& wheelObject, const Colour& color) const;
    void UpdateNeon(const Colour& color) const;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OpenGarage();
    void CloseGarage();
    Car::CarCustomizationController* Looks() const;

    Ref<SceneObject> _currentCar;
};

}  // namespace Garage
}  // namespace RaceMechanics::Scripts

#pragma once
#include <functional>
#include <glm/vec3.hpp>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/motion/Ease.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace RaceMechanics::Scripts {

namespace Extensions {
/// What an upgrade can add to a car.
ENUM(CarBodyPart, REARBUMPER, HOOD, SKIRT, FRONTBUMPER, ROLLCAGE, MIRROR, WINDOW, SPOILER, NONE)
}  // namespace Extensions

namespace Car {

/// Brings a part of an upgrade to its place.
class CarBodyPartAnimator : public Component {
public:
    Extensions::CarBodyPart BodyPart = Extensions::CarBodyPart::NONE;
    FIELDS(BodyPart)

    /// Until it is there, the two that it replaces stay.
    Task<> Animate(float time, Ease ease, Ref<SceneObject> obj1, Ref<SceneObject> obj2);

private:
    void OnCreated() override { _defaultPosition = Place().LocalPosition(); }
    void Shake();
    glm::vec3 _defaultPosition{0};
};

/// Shows a car as its level has it: as it was built, with the parts of the first upgrade, or of the second.
class CarBodyUpgradeHandler : public Component {
public:
    struct WheelTransformAdjuster {
        Ref<SceneObject> Wheel;
        glm::vec3 Position{0}, Scale{1};
        FIELDS(Wheel, Position, Scale)
    };
    // The same part has the same place in all three lists.
    std::vector<Ref<SceneObject>> defaultObjects, level1Objects, level2Objects;
    std::vector<WheelTransformAdjuster> level1Wheel, level2Wheel;
    Ref<SceneObject> defaultBody, level1Body, level2Body, level3Body;  // of cars that change as a whole
    FIELDS(defaultObjects, level1Objects, level2Objects, level1Wheel, level2Wheel, defaultBody, level1Body,
           level2Body, level3Body)

    void UpdateCarBodyVisuals(int carLevel) const;
    /// By the level of the car that the player drives, or of the one that he upgrades.
    void UpdateCarBodyVisualsWithoutAnimation(bool equipedCar) const;
    /// The stand lifts the car and turns it to each new part.
    Task<> UpdateCarBodyVisualsWithAnimation(float time, Ease ease, std::function<void()> action);

    /// For content to call: a whole body by the level of the car that the player drives, or its parts.
    void SetBody();

private:
    void PlaceWheels(int carLevel) const;
};

}  // namespace Car
}  // namespace RaceMechanics::Scripts

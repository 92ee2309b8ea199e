#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "core/hub/events/Driving.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/injection/Inject.h"
#include "platform/math/Angles.h"
#include "platform/objects/Component.h"
#include "platform/objects/SceneObject.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

/// The wheel in a cabin that can be seen from within: it turns toward where the car is going while the
/// throttle is held.
class SteeringWheel : public Component {
public:
    Ref<SceneObject> carMidPoint;
    float rotationSpeed = 5;  // the share of the way in a second
    FIELDS(carMidPoint, rotationSpeed)

private:
    void OnStarted() override { _target = Hub::GetSteeringWheelTarget(); }
    void OnFrame() override {
        if (!_target) return;
        const glm::vec3 way = carMidPoint->transform.ToLocal(_target->transform.Position());
        _targetAngle = carThrottleInput->Value() ? glm::degrees(std::atan2(way.x, way.z)) : 0;
        const glm::quat now = Place().LocalRotation();
        const glm::quat wanted = RotationFrom({DegreesOf(now).x, 0, -4 * _targetAngle});
        const float share = std::min(rotationSpeed * Clock::Delta(), 1.0f);
        Place().SetLocalRotation(glm::slerp(now, wanted, share));
    }

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Ref<SceneObject> _target;
    float _targetAngle = 0;  // degrees
};

/// Where the steering wheel turns to.
class SteeringWheelTarget : public Component {
    void OnEnabled() override { Listen(Hub::GetSteeringWheelTarget, &SteeringWheelTarget::Target); }
    SceneObject* Target() { return &Object(); }
};

REGISTER(SteeringWheel)
REGISTER(SteeringWheelTarget)

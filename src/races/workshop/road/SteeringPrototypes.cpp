// Three other ways to steer a race car, to be tried in place of its `CarController`. No car has one.

#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"
#include "platform/math/SmoothDamp.h"
#include "platform/motion/Curve.h"
#include "platform/objects/Component.h"
#include "platform/time/Clock.h"
#include "races/rival/scene/InputManager.h"

namespace RaceMechanics::Scripts::GPT {

/// What they have in common: the finger moves the car aside, and turns it.
class SteeringPrototype : public Component {
public:
    Ref<SceneObject> rotateTarget;  // turns
    Ref<SceneObject> carBody;       // leans
    FIELDS(rotateTarget, carBody)

protected:
    virtual void Steer(const Managers::InputManager& finger, float input, float delta) = 0;

    void SetX(float x) const {
        const glm::vec3 at = Place().Position();
        Place().SetPosition({x, at.y, at.z});
    }
    void Turn(float yaw, float share = 1) const {
        constexpr float rollPerYaw = -0.2f;
        Transform& target = rotateTarget->transform;
        Transform& body = carBody->transform;
        target.SetRotation(glm::slerp(target.Rotation(), RotationFrom({0, -yaw, 0}), share));
        body.SetLocalRotation(
            glm::slerp(body.LocalRotation(), RotationFrom({0, 0, yaw * rollPerYaw}), share));
    }
    /// Goes there in about so many seconds, however often the goal changes on the way.
    struct Follower {
        float at = 0, speed = 0;
        float To(float goal, float seconds, float delta) {
            return at = SmoothDamp(at, goal, speed, seconds / 3, delta);
        }
    };

private:
    void OnFrame() override {
        if (const auto* finger = Managers::InputManager::Instance())
            Steer(*finger, finger->InputVector.x, Clock::Delta());
    }
};

/// At once aside; the longer one drags, the faster it turns.
class Car final : public SteeringPrototype {
public:
    float swerveSpeed = 4, rotationSpeed = 90;
    Curve rotationLerpCurve = Curve::Smooth(0, 0, 0.5f, 1);
    float maxXPosition = 3, maxRotation = 45;
    float resetDelay = 0.2f;  // seconds until a finger that rests lets it turn back
    FIELDS_AFTER(SteeringPrototype, swerveSpeed, rotationSpeed, rotationLerpCurve, maxXPosition, maxRotation,
                 resetDelay)

private:
    void Steer(const Managers::InputManager& finger, float input, float delta) override {
        if (!finger.Touching || input == 0) {
            if (_resetTimer > 0) {
                _resetTimer -= delta;
                return;
            }
            const float back = delta * rotationSpeed * 2;
            _yRot -= std::clamp(_yRot, -back, back);
        }
        if (finger.TouchDown) _resetTimer = resetDelay;
        _xGoal = std::clamp(_xGoal + input * swerveSpeed, -maxXPosition, maxXPosition);
        _yRot = std::clamp(_yRot + input * rotationSpeed, -maxRotation, maxRotation);
        _lerpTime += delta;
        SetX(_xGoal);
        Turn(_yRot, std::clamp(rotationLerpCurve.At(_lerpTime), 0.0f, 1.0f));
        if (input == 0 || (input < 0) != (_previousInput < 0)) _lerpTime = 0;
        _previousInput = input;
    }

    float _xGoal = 0, _yRot = 0;
    float _lerpTime = 0, _resetTimer = 0;
    float _previousInput = 0;
};
REGISTER(Car)  // spare

/// It follows the finger gently; a fast swipe throws it into a drift.
class Carx final : public SteeringPrototype {
public:
    float horizontalSpeed = 4, minX = -3, maxX = 3;
    float rotateSpeed = 90;
    float rotateAcceleration = 0.05f, maxRotateTime = 0.5f;  // seconds of a drift's turn, from swipe to swipe
    FIELDS_AFTER(SteeringPrototype, horizontalSpeed, minX, maxX, rotateSpeed, rotateAcceleration,
                 maxRotateTime)

private:
    void Steer(const Managers::InputManager& finger, float input, float delta) override {
        constexpr float most = 45, swipe = 0.5f;
        _xGoal = std::clamp(_xGoal + input * horizontalSpeed, minX, maxX);
        SetX(_x.To(_xGoal, 1, delta));
        if (std::abs(input) >= swipe) {
            _rotateTime = std::min(_rotateTime + rotateAcceleration, maxRotateTime);
            _yawGoal = std::copysign(most, input);
            _yawTime = _rotateTime;
        } else if (finger.Touching) {
            _yRot = std::clamp(_yRot + input * rotateSpeed, -most, most);
            _yawGoal = _yRot;
            _yawTime = 1;
        }
        Turn(_yaw.To(_yawGoal, _yawTime, delta));
    }

    Follower _x, _yaw;
    float _xGoal = 0, _yRot = 0, _rotateTime = 0;
    float _yawGoal = 0, _yawTime = 1;
};
REGISTER(Carx)  // spare

/// Swipes turn it without limit, and take it to one side of the road or the other.
class SwipeDetector final : public SteeringPrototype {
public:
    float yRotSpeed = 45;
    FIELDS_AFTER(SteeringPrototype, yRotSpeed)

private:
    void Steer(const Managers::InputManager& /*finger*/, float input, float delta) override {
        constexpr float side = 3, seconds = 2;
        _yRot += input * yRotSpeed;
        if (DEVELOPER_BUILD && Input::KeyDown(Key('w'))) _yRot = 45;
        if (DEVELOPER_BUILD && Input::KeyDown(Key('d'))) _yRot = -45;
        SetX(_x.To(_yRot > 0 ? side : -side, seconds, delta));
        Turn(_yaw.To(_yRot, seconds, delta));
    }

    Follower _x, _yaw;
    float _yRot = 0;
};
REGISTER(SwipeDetector)  // spare

}  // namespace RaceMechanics::Scripts::GPT

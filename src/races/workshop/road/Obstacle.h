#pragma once
#include <vector>

#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "races/rival/collisions/Touchable.h"
#include "races/workshop/data/LevelDataSO.h"

namespace RaceMechanics::Scripts {

namespace Car {
class CarController;
}

namespace Roads {

/// Something on the road that turns or goes to and fro, from the first or once a car comes near. Cars that
/// hit it crash.
class Obstacle : public Component, public Car::Interfaces::ICrashable {
public:
    Scriptables::ObstacleMotion motion;
    FIELDS(motion)

    void Initialize();
    void Crash() override {}

private:
    void OnFrame() override;
    using Mover = Tween (*)(TweenPlace, glm::vec3 to, float seconds);
    void StartMotions();
    Task<> ToAndFro(Mover move, glm::vec3 from, glm::vec3 to, float seconds, Ease ease);
    bool IsCarNear() const;

    std::vector<Ref<Car::CarController>> _carControllers;  // while it waits for one
    bool _continuousRotate = false;
};

}  // namespace Roads
}  // namespace RaceMechanics::Scripts

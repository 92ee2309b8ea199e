/*
 * Moves an obstacle to and fro or spins it, at once or when a car comes near. With
 * ActivateWithTrigger, Initialize() collects the cars that exist by then and leaves the obstacle
 * waiting. OnFrame() checks them until one is near, clears the flag and calls Initialize() again,
 * which now starts the motions.
 */
#include "races/workshop/road/Obstacle.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarController.h"

namespace RaceMechanics::Scripts::Roads {

REGISTER(Obstacle)

using Scriptables::ObstacleMotion;

void Obstacle::Initialize() {
    _carControllers.clear();
    if (motion.ActivateWithTrigger)
        for (auto* car : World::FindAll<Car::CarController>()) _carControllers.push_back(car);
    if (motion.Rotate) Place().SetRotation(RotationFrom(motion.StartRotation));
    if (motion.Move) {
        const glm::vec3 at = Place().Position();
        const bool moves[] = {motion.OnX, motion.OnY, motion.OnZ};
        // Pins each axis that isn't to move: with just OnX set and the obstacle at (2, 0, 50),
        // both ends get y 0 and z 50.
        for (int axis = 0; axis < 3; axis++)
            if (!moves[axis]) motion.StartPosition[axis] = motion.EndPosition[axis] = at[axis];
    }
    if (!motion.ActivateWithTrigger) StartMotions();
}

void Obstacle::StartMotions() {
    const ObstacleMotion& way = motion;
    constexpr Mover turn = [](TweenPlace place, glm::vec3 to, float seconds) {
        return Tween::Rotation(place, RotationFrom(to), seconds);
    };
    if (way.Rotate)
        ToAndFro(turn, way.StartRotation, way.EndRotation, way.RotateTime, way.RotateEase).Forget();
    if (way.Move)
        ToAndFro(Tween::Position, way.StartPosition, way.EndPosition, way.MoveTime, way.MoveEase).Forget();
    if (way.LocalMove)
        ToAndFro(Tween::LocalPosition, way.LocalStartPosition, way.LocalEndPosition, way.LocalMoveTime,
                 way.LocalMoveEase)
            .Forget();
    _continuousRotate = way.ContinuousRotate;
}

Task<> Obstacle::ToAndFro(Mover move, glm::vec3 from, glm::vec3 to, float seconds, Ease ease) {
    co_await Seconds(motion.ActionStartDelay);
    while (seconds > 0) {  // or it would never end
        // The first leg starts from where the obstacle stands; the start position is first aimed
        // at on the way back.
        co_await move(this, to, seconds).Ease(ease).Wait();
        co_await move(this, from, seconds).Ease(ease).Wait();
    }
}

bool Obstacle::IsCarNear() const {
    return std::ranges::any_of(_carControllers, [this](const Ref<Car::CarController>& car) {
        // Measured along z, with its sign: for an obstacle at 100 and a distance of 30, a car at
        // 71 is near, one at 70 isn't yet, and one that has passed counts too.
        return car && Place().Position().z - car->Place().Position().z < motion.ActivateDistance;
    });
}

void Obstacle::OnFrame() {
    if (_continuousRotate) {
        if (motion.ActionStartDelay > 0) {
            motion.ActionStartDelay -= Clock::Delta();
        } else if (const float length = glm::length(motion.RotateAxis); length > 0) {
            // The speed is in degrees per second: 90 over a frame of 0.02 seconds gives 1.8
            // degrees, about the obstacle's own axis.
            const float angle = glm::radians(motion.ContinuousRotateSpeed * Clock::Delta());
            const glm::quat turn = glm::angleAxis(angle, motion.RotateAxis / length);
            Place().SetLocalRotation(Place().LocalRotation() * turn);
        }
    }
    if (motion.ActivateWithTrigger && IsCarNear()) {
        // Cleared first, or Initialize() would wait for a car again.
        motion.ActivateWithTrigger = false;
        Initialize();
    }
}

}  // namespace RaceMechanics::Scripts::Roads

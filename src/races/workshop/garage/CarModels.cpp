/*
 * Places copies of car models in the halls and plays their small movements: nodding, steering and
 * spinning wheels. Nods turn the body inside the car and steering turns the wheels, so both can
 * run while a caller moves the car itself.
 */
#include "races/workshop/garage/CarModels.h"

#include "platform/assets/Template.h"
#include "platform/drawing/TrailView.h"
#include "platform/math/Angles.h"
#include "platform/motion/Tween.h"
#include "races/rival/car/CarPartReferenceHolder.h"
#include "races/rival/car/WheelRotatorMechanics.h"

namespace RaceMechanics::Scripts::Garage {

using Car::WheelRotatorMechanics;

SceneObject& PutCar(const Template& model, SceneObject& place, glm::vec3 position) {
    SceneObject& car = Copy(model.Root(), &place);
    car.transform.SetLocalPosition(position);
    // The quaternion without any turn, w first.
    car.transform.SetLocalRotation({1, 0, 0, 0});
    for (TrailView* trail : car.GetComponentsInChildren<TrailView>(true)) trail->SetEnabled(false);
    for (const char* seat : {"Body/Driver", "Body/Seat"})  // of a closed car, of an open one
        if (SceneObject* driver = car.Find(seat)) driver->SetActive(false);
    return car;
}

namespace {
// The angle is a target, not a step: 2 tips the body forward however it stood, and 0 brings it
// level again.
void Nod(const SceneObject& car, float degrees, float delay) {
    SceneObject* body = car.Need<Car::CarPartReferenceHolder>().CarBody;
    Tween::LocalRotation(body, RotationFrom({degrees, 0, 0}), 0.5f).Delay(delay);
}
}  // namespace

void Pitch(const SceneObject& car, float delay) { Nod(car, 2, delay); }
void Level(const SceneObject& car) { Nod(car, 0, 0); }

void Steer(const SceneObject& car, float angle, float seconds) {
    for (auto* wheel : car.GetComponentsInChildren<WheelRotatorMechanics>())
        if (wheel->IsFrontWheel())
            Tween::LocalRotation(wheel, RotationFrom({0, angle, wheel->zRot}), seconds);
}

// The wheels start to spin only when the steering tween has had its time, since both concern the
// rotation of the front wheels.
void Straighten(SceneObject& car, float seconds) {
    Steer(car, 0, seconds);
    Tween::After(seconds).OnComplete(&car, [&car] { SpinWheels(car); });
}

void SpinWheels(const SceneObject& car) {
    for (auto* wheel : car.GetComponentsInChildren<WheelRotatorMechanics>()) wheel->RotateAnimation();
}

}  // namespace RaceMechanics::Scripts::Garage

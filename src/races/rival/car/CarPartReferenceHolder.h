#pragma once
#include "platform/drawing/Colour.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Car {

class CarVFXController;

/// What of a car model its race needs to know.
class CarPartReferenceHolder : public Component {
public:
    Ref<SceneObject> CarBody;     // leans and bounces
    Ref<SceneObject> CrashModel;  // spins in a crash
    Ref<CarVFXController> Flames;
    FIELDS(CarBody, CrashModel, Flames)
};

/// On a model that races as a rival.
class OpponentPositionHolder : public Component {
public:
    float YPosition = 0.078f;  // metres above its holder
    FIELDS(YPosition)
};

/// The colour of a car's marker on the progress bar.
class CarColorHolder : public Component {
public:
    Colour CarColor;
    FIELDS(CarColor)
};

}  // namespace RaceMechanics::Scripts::Car

#pragma once
#include "core/data/tables/rows/LevelData.h"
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

/// What a rival's car wears: all that its catalogue has for this variant.
class RivalOutfit : public Component {
public:
    LevelData level;
    FIELDS(level)

    void PutOn();
};

/// The colour of a car's marker on the progress bar.
class CarColorHolder : public Component {
public:
    Colour CarColor;
    FIELDS(CarColor)
};

}  // namespace RaceMechanics::Scripts::Car

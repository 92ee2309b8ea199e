#pragma once
#include "platform/drawing/Decal.h"
#include "platform/objects/Component.h"

// They mark places of a car, and of the parts that it can wear, for whoever dresses it.

/// How far from the middle the wheels stand: its own x. The last one on the car counts.
struct WheelPoint final : Component {
    bool IsFrontWheel = false;
    FIELDS(IsFrontWheel)
};

/// Of a part that has any, only these take paint and rust.
struct PaintableCarPart final : Component {};

/// Where a part has an exhaust.
struct ExhaustPoint final : Component {};

/// Of a part that has a place for the number plate.
struct PlatePoint final : Component {
    Ref<Decal> plateRenderer;
    FIELDS(plateRenderer)
};

#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// The parts and paints of a car that the player can change. Saves and keys hold their names.
ENUM(CustomizationType, None, BodyPaint, Wheel, Spoiler, Neon, WheelPaint, CaliperPaint, WindowPaint, Decal,
     FrontBumper, RearBumper, Hood, HoodPaint, Mirror, Exhaust, Tire, Camber, TireRimSize, Plate, Skirt,
     WheelSize, AirIntake, Fender, WindowSponsor, Glass, RollCage, WindowMaterial, RimRust, BodyRust,
     TireSponsor)

ENUM(CustomizationTierType, None, Common, Rare, Epic, Legendary)

}  // namespace Enums

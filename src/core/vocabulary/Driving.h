#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// From left to right.
ENUM(LaneType, OutOfLaneLeft = -1, Lane1, Lane2, Lane3, OutOfLaneRight)

ENUM(DriftDirection, Right2Left = -1, Left2Right = 1)

/// The side of its lane that a racing car drifts to.
ENUM(DriftHorizontalPosition, In = -1, Out = 1)

}  // namespace Enums

namespace QX::Haptic {

/// How hard the device knocks.
ENUM(HapticType, Default, Light, Medium, Heavy)

}  // namespace QX::Haptic

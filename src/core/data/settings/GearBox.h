#pragma once
#include <string>
#include <vector>

#include "platform/data/Fields.h"

/// The speeds of one gear, in km/h.
struct GearIdentifier {
    int gear = 0;  // from 1
    float minSpeed = 0;
    float maxSpeed = 0;
    float actualMaxSpeed = 0;  // here the engine would reach its highest speed
    FIELDS(gear, minSpeed, maxSpeed, actualMaxSpeed)
};

/// The gears of the car that drives.
struct GearBox {
    std::vector<GearIdentifier> gears;
    FIELDS(gears)

    /// All gears with their speeds, for developers.
    std::string DebugGearSet() const;
};

#pragma once
#include "core/data/settings/GearBox.h"

namespace Interfaces {

/// Engine and gears, the same for every car. Intervals are in seconds.
class IGearSettingsProvider {
public:
    virtual ~IGearSettingsProvider() = default;

    virtual float GetMaxRpm() const = 0;
    virtual float GetIdleRpm() const = 0;
    virtual float GetGearShiftUpInterval() const = 0;
    virtual float GetGearShiftDownInterval() const = 0;
    /// The one gear box, which the gear system fills for the car that drives.
    virtual GearBox& GetGearBox() = 0;
    virtual float GetShiftUpRpm() const = 0;
    virtual float GetShiftDownRpm() const = 0;
};

}  // namespace Interfaces

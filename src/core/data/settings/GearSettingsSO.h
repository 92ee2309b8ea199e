/*
 * Holds the engine speeds, shift times and gears, and hands them out through the provider
 * interface. They come straight from the fields, except the interval for shifting up, which is
 * calculated from the upgrades of driver and player.
 */
#pragma once
#include "core/data/settings/GearBox.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "platform/assets/Asset.h"
#include "platform/injection/Inject.h"

namespace Interfaces {
class IPlayerUpgradeData;
}

namespace Scriptables {

class GearSettingsSO : public Asset, public Interfaces::IGearSettingsProvider {
public:
    float gameMaxRpm = 8000;
    float idleRpm = 1000;
    float gearShiftDownInterval = 0.1f;  // seconds
    // By default both shift points lie between idle and maximum: 1500 is above 1000, and 7500 is
    // below 8000.
    float shiftUpRpm = 7500;
    float shiftDownRpm = 1500;
    GearBox gearBox;
    FIELDS(gameMaxRpm, idleRpm, gearShiftDownInterval, shiftUpRpm, shiftDownRpm, gearBox)

    float GetMaxRpm() const override { return gameMaxRpm; }
    float GetIdleRpm() const override { return idleRpm; }
    /// A second, less what the driver has learned.
    float GetGearShiftUpInterval() const override;
    float GetGearShiftDownInterval() const override { return gearShiftDownInterval; }
    // Callers get the box itself and not a copy, so a change they make to its gears is seen by
    // whoever asks next.
    GearBox& GetGearBox() override { return gearBox; }
    float GetShiftUpRpm() const override { return shiftUpRpm; }
    float GetShiftDownRpm() const override { return shiftDownRpm; }
    /// Gears don't add to the acceleration.
    float GetAccelerationFactor() const { return 0; }  // spare

private:
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
};

}  // namespace Scriptables

/*
 * Takes the gear shift-up interval from the driver's ShiftSpeed multiplier, with 1 as the
 * fallback.
 */
#include "core/data/GearSettingsSO.h"

#include "core/hub/EventManager.h"
#include "core/vocabulary/Upgrades.h"

namespace Scriptables {

REGISTER(GearSettingsSO)

float GearSettingsSO::GetGearShiftUpInterval() const {
    return Managers::EventManager::GetDriverUpgradeMultiplier.Or(1, DriverUpgradeType::ShiftSpeed);
}

}  // namespace Scriptables

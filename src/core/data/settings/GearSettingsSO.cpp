/*
 * Works out the interval for shifting up as the driver's multiplier times the player's ShiftSpeed
 * upgrade value. Both are fetched on each call, so upgrades count from the next one.
 */
#include "core/data/settings/GearSettingsSO.h"

#include "core/hub/events/Drivers.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(GearSettingsSO)

float GearSettingsSO::GetGearShiftUpInterval() const {
    return Managers::EventManager::GetDriverUpgradeMultiplier(DriverUpgradeType::ShiftSpeed) *
           playerUpgradeData->GetUpgradeValues().ShiftSpeed;
}

}  // namespace Scriptables

#pragma once
#include "core/interfaces/IPlayerUpgradeData.h"

/// The car with which an upgrade of the driver can be bought.
constexpr int UnlockingCar(PlayerUpgradeType type) {
    switch (type) {
        case PlayerUpgradeType::StaminaReload:
            return 3;
        case PlayerUpgradeType::BrakeDeceleration:
            return 5;
        default:
            return 1;
    }
}

/// Here, and not when the car comes: whoever has it already finds them open, too.
inline void UnlockReached(Interfaces::IPlayerUpgradeData& data, int reachedLevel) {
    for (const PlayerUpgrade& upgrade : data.GetUpgrades())
        if (!upgrade.IsUpgradable && reachedLevel >= UnlockingCar(upgrade.UpgradeType))
            data.SetAsUpgradable(upgrade.UpgradeType);
}

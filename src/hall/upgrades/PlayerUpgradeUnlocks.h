#pragma once
#include "core/vocabulary/Upgrades.h"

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

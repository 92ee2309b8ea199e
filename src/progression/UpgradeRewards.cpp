#include "core/data/rewards/RewardKind.h"

/// What the autopilot learns, and what an upgrade did for the car.
REWARD_KINDS(UpgradeRewards) {
    using enum RewardType;
    return {{.type = ReflexXp},       {.type = AwarenessXp},         {.type = WildcardXp},
            {.type = StaminaUpgrade}, {.type = AccelerationUpgrade}, {.type = TopSpeedUpgrade}};
}

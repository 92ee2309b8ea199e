#pragma once
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Rewards.h"
#include "driving/input/AutopilotUpgradeData.h"

/// How the player sees a strength of the autopilot: as a picture, and as experience that flies.
struct AutopilotStatLook {
    Autopilot::AutopilotStat stat;
    UISpriteType sprite;
    RewardType xp;
};

inline constexpr AutopilotStatLook autopilotStats[] = {
    {Autopilot::AutopilotStat::Reflex, UISpriteType::Reflex, RewardType::ReflexXp},
    {Autopilot::AutopilotStat::Awareness, UISpriteType::Awareness, RewardType::AwarenessXp},
    {Autopilot::AutopilotStat::Wildcard, UISpriteType::Wildcard, RewardType::WildcardXp},
};

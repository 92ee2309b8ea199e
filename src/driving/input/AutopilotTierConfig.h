#pragma once
#include "core/vocabulary/Upgrades.h"
#include "driving/input/AutopilotBehaviorData.h"
#include "platform/assets/Asset.h"

namespace Autopilot {

class AutopilotUpgradeData;

/// Works out how the autopilot drives.
class AutopilotTierConfig : public Asset {
public:
    /// By the levels of all milestones up to this one. The simplest behaviour, with a warning, when data
    /// lacks it.
    AutopilotBehaviorData GetConfig(AutopilotTierType tier, int subTier,
                                    const AutopilotUpgradeData* upgradeData) const;
};

}  // namespace Autopilot

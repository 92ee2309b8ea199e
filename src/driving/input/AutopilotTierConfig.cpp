#include "driving/input/AutopilotTierConfig.h"

#include <algorithm>

#include "driving/input/AutopilotUpgradeData.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Autopilot {

REGISTER(AutopilotTierConfig)

AutopilotBehaviorData AutopilotTierConfig::GetConfig(AutopilotTierType tier, int subTier,
                                                     const AutopilotUpgradeData* upgradeData) const {
    const std::string_view name = NameOf(tier);
    if (!upgradeData) {
        Log::Warning(
            "AutopilotTierConfig: UpgradeData not provided for tier {}, subTier {}. Returning default.", name,
            subTier);
        return {};
    }
    const AutopilotUpgradeData& data = *upgradeData;
    if (!data.GetMilestone(tier, subTier)) {
        const int count = data.GetSubTierCount(tier);
        if (count == 0 || subTier < 1)
            Log::Warning(
                "AutopilotTierConfig: Tier upgrade info not found for tier {}, subTier {}. Returning "
                "default.",
                name, subTier);
        else if (subTier > count)
            Log::Warning(
                "AutopilotTierConfig: Sub-tier {} exceeds array size {} for tier {}. Returning default.",
                subTier, count, name);
        else
            Log::Warning(
                "AutopilotTierConfig: Sub-tier upgrade not found for tier {}, subTier {}. Returning default.",
                name, subTier);
        return {};
    }

    using Milestone = AutopilotUpgradeData::Milestone;
    const auto value = [&](float base, float rate, float Milestone::*level, float min, float max) {
        return std::clamp(base + rate * data.GetLevel(level, tier, subTier), min, max);
    };
    return {
        .subTier = subTier,
        .minStaminaThreshold = value(data.baseMinStaminaThreshold, data.minStaminaThresholdIncreaseRate,
                                     &Milestone::MinStaminaThresholdLevel, 0, 1),
        .maxStaminaThreshold = value(data.baseMaxStaminaThreshold, data.maxStaminaThresholdIncreaseRate,
                                     &Milestone::MaxStaminaThresholdLevel, 0, 1),
        .earlyReleaseChance = value(data.baseEarlyReleaseChance, -data.earlyReleaseChanceDecreaseRate,
                                    &Milestone::EarlyReleaseChanceLevel, 0, 1),
        .earlyReleaseInterval = value(data.baseEarlyReleaseInterval, data.earlyReleaseIntervalIncreaseRate,
                                      &Milestone::EarlyReleaseIntervalLevel, 0.1f, 10),
        .minReactionDelay = value(data.baseMinReactionDelay, -data.minReactionDelayDecreaseRate,
                                  &Milestone::MinReactionDelayLevel, 0, 5),
        .maxReactionDelay = value(data.baseMaxReactionDelay, -data.maxReactionDelayDecreaseRate,
                                  &Milestone::MaxReactionDelayLevel, 0, 5),
    };
}

}  // namespace Autopilot

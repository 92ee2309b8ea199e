#pragma once
#include <optional>
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/Upgrades.h"

namespace Autopilot {

/// What the player sees of the levels: shorter reactions, better use of the stamina, fewer slips.
ENUM(AutopilotStat, Reflex, Awareness, Wildcard)

/// What upgrades of the autopilot cost and bring. They lead past milestones: each is a sub-tier of a tier,
/// and its levels add to those of all before it.
class AutopilotUpgradeData : public TableAsset {
public:
    using Milestone = ::AutopilotTierUpgradeData;

    // In driver tokens and in autopilot XP, and what each upgrade adds for the next.
    double baseCost = 10;
    double costIncreaseRate = 1;
    double baseXp = 10;
    double xpIncreaseRate = 1;

    // The behaviour at level 0, and what each level changes.
    float baseMinStaminaThreshold = 0.1f;
    float baseMaxStaminaThreshold = 0.99f;
    float baseEarlyReleaseChance = 0;
    float baseEarlyReleaseInterval = 1;
    float baseMinReactionDelay = 0;
    float baseMaxReactionDelay = 0;
    float minStaminaThresholdIncreaseRate = 0.05f;
    float maxStaminaThresholdIncreaseRate = 0.01f;
    float earlyReleaseChanceDecreaseRate = 0.01f;
    float earlyReleaseIntervalIncreaseRate = 0.1f;
    float minReactionDelayDecreaseRate = 0.05f;
    float maxReactionDelayDecreaseRate = 0.05f;

    FIELDS_AFTER(TableAsset, baseMinStaminaThreshold, baseMaxStaminaThreshold, baseEarlyReleaseChance,
                 baseEarlyReleaseInterval, baseMinReactionDelay, baseMaxReactionDelay,
                 minStaminaThresholdIncreaseRate, maxStaminaThresholdIncreaseRate,
                 earlyReleaseChanceDecreaseRate, earlyReleaseIntervalIncreaseRate,
                 minReactionDelayDecreaseRate, maxReactionDelayDecreaseRate)

    std::vector<Milestone> milestones;  // in the order in which they are reached

    void LoadExcel() override;
    /// Spaces the milestones evenly, for a table that doesn't say when each is reached.
    void SetRequiredXpIncremental();

    /// None after the last.
    static std::optional<AutopilotTierType> GetNextTier(AutopilotTierType tier);
    /// The number of the last milestone of a tier, 0 when it has none.
    int GetSubTierCount(AutopilotTierType tier) const;
    const Milestone* GetMilestone(AutopilotTierType tier, int subTier) const;
    /// 0 where there is no such milestone. The first one of a tier promotes to it.
    double GetSubTierXpRequirement(AutopilotTierType tier, int subTier) const;
    /// Of the tier after this one.
    double GetTierUpgradeXpRequirement(AutopilotTierType tier) const;  // spare

    // Sums over all milestones up to this one.

    double GetCumulativeXpRequirement(AutopilotTierType tier, int subTier) const;  // spare
    float GetIncomeBonusCurrent(AutopilotTierType tier, int subTier) const;        // percent
    float GetLevel(float Milestone::*level, AutopilotTierType tier, int subTier) const;
    float GetCurrentLevel(AutopilotStat stat, AutopilotTierType tier, int subTier) const;

    /// What this milestone alone adds.
    static float GetOwnLevel(const Milestone& milestone, AutopilotStat stat);
    float GetMaxLevel(AutopilotStat stat) const;
    /// From 0 to 1.
    float GetProgress(AutopilotStat stat, AutopilotTierType tier, int subTier) const;

private:
    void Check(const TableCheck& check) const override;
    template <class Value>
    auto SumUpTo(AutopilotTierType tier, int subTier, const Value& valueOf) const;
};

}  // namespace Autopilot

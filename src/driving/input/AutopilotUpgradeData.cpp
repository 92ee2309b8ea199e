#include "driving/input/AutopilotUpgradeData.h"

#include <algorithm>
#include <limits>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Upgrades.h"
#include "platform/data/Registry.h"

namespace Autopilot {

REGISTER(AutopilotUpgradeData)

namespace {
using Milestone = AutopilotUpgradeData::Milestone;

std::pair<AutopilotTierType, int> PlaceOf(const Milestone& milestone) {
    return {milestone.Tier, milestone.SubTier};
}
bool SaysXp(const GameData& tables) {
    return !tables.Lacks("XpRequired", &tables.Rows(Tables::AutopilotTierUpgradeData));
}
}  // namespace

void AutopilotUpgradeData::LoadExcel() {
    if (!excelData->Rows(Tables::AutopilotUpgradeConfigData).empty()) {
        const AutopilotUpgradeConfigData& row = excelData->Rows(Tables::AutopilotUpgradeConfigData)[0];
        baseCost = row.BaseCost;
        costIncreaseRate = row.CostIncreaseRate;
        baseXp = row.BaseXp;
        xpIncreaseRate = row.XpIncreaseRate;
    }
    milestones = excelData->Rows(Tables::AutopilotTierUpgradeData);
    std::erase_if(milestones, [](const Milestone& row) { return row.SubTier < 1; });
    // Of several rows for one milestone the first counts.
    std::ranges::stable_sort(milestones, {}, PlaceOf);
    const auto same = std::ranges::unique(milestones, {}, PlaceOf);
    milestones.erase(same.begin(), same.end());
    if (!SaysXp(*excelData)) SetRequiredXpIncremental();
}

void AutopilotUpgradeData::SetRequiredXpIncremental() {
    constexpr double step = 200;
    double xp = 0;
    for (Milestone& milestone : milestones) {
        milestone.XpRequired = xp;
        xp += step;
    }
}

void AutopilotUpgradeData::Check(const TableCheck& check) const {
    const auto& config = excelData->Rows(Tables::AutopilotUpgradeConfigData);
    const auto& rows = excelData->Rows(Tables::AutopilotTierUpgradeData);
    check.That(config.size() == 1, &config, "BaseCost", "there must be one row");
    check.That(GetSubTierCount(AutopilotTierType::MYTHIC) > 0, &rows, "Tier",
               "the autopilot learns up to the last mythic milestone, and there is none");
    for (size_t i = 0; i < rows.size(); i++) {
        check.That(rows[i].SubTier >= 1, &rows[i], "SubTier", "must be above 0");
        check.GivesPrizes(rows[i]);
        if (i == 0) continue;
        check.That(PlaceOf(rows[i]) > PlaceOf(rows[i - 1]), &rows[i], "SubTier",
                   "milestones must follow each other");
        check.That(!SaysXp(*excelData) || rows[i].XpRequired > rows[i - 1].XpRequired, &rows[i], "XpRequired",
                   "must be above the last one's");
    }
}

std::optional<AutopilotTierType> AutopilotUpgradeData::GetNextTier(AutopilotTierType tier) {
    if (tier == AutopilotTierType::MYTHIC) return {};
    return static_cast<AutopilotTierType>(static_cast<int>(tier) + 1);
}

int AutopilotUpgradeData::GetSubTierCount(AutopilotTierType tier) const {
    int count = 0;
    for (const Milestone& milestone : milestones) {
        if (milestone.Tier == tier) count = milestone.SubTier;
    }
    return count;
}

const Milestone* AutopilotUpgradeData::GetMilestone(AutopilotTierType tier, int subTier) const {
    const auto found = std::ranges::find(milestones, std::pair(tier, subTier), PlaceOf);
    return found != milestones.end() ? &*found : nullptr;
}

double AutopilotUpgradeData::GetSubTierXpRequirement(AutopilotTierType tier, int subTier) const {
    const Milestone* milestone = GetMilestone(tier, subTier);
    return milestone ? milestone->XpRequired : 0;
}

double AutopilotUpgradeData::GetTierUpgradeXpRequirement(AutopilotTierType tier) const {
    const std::optional<AutopilotTierType> next = GetNextTier(tier);
    return next ? GetSubTierXpRequirement(*next, 1) : 0;
}

template <class Value>
auto AutopilotUpgradeData::SumUpTo(AutopilotTierType tier, int subTier, const Value& valueOf) const {
    decltype(valueOf(Milestone{})) sum = 0;
    for (const Milestone& milestone : milestones) {
        if (PlaceOf(milestone) <= std::pair(tier, subTier)) sum += valueOf(milestone);
    }
    return sum;
}

double AutopilotUpgradeData::GetCumulativeXpRequirement(AutopilotTierType tier, int subTier) const {
    return SumUpTo(tier, subTier, [](const Milestone& milestone) { return milestone.XpRequired; });
}
float AutopilotUpgradeData::GetIncomeBonusCurrent(AutopilotTierType tier, int subTier) const {
    return GetLevel(&Milestone::IncomeBonus, tier, subTier);
}
float AutopilotUpgradeData::GetLevel(float Milestone::*level, AutopilotTierType tier, int subTier) const {
    return SumUpTo(tier, subTier, [level](const Milestone& milestone) { return milestone.*level; });
}
float AutopilotUpgradeData::GetCurrentLevel(AutopilotStat stat, AutopilotTierType tier, int subTier) const {
    return SumUpTo(tier, subTier,
                   [stat](const Milestone& milestone) { return GetOwnLevel(milestone, stat); });
}

float AutopilotUpgradeData::GetOwnLevel(const Milestone& milestone, AutopilotStat stat) {
    switch (stat) {
        case AutopilotStat::Reflex:
            return milestone.MinReactionDelayLevel + milestone.MaxReactionDelayLevel;
        case AutopilotStat::Awareness:
            return milestone.MinStaminaThresholdLevel + milestone.MaxStaminaThresholdLevel;
        case AutopilotStat::Wildcard:
            return milestone.EarlyReleaseChanceLevel + milestone.EarlyReleaseIntervalLevel;
    }
    return 0;
}
float AutopilotUpgradeData::GetMaxLevel(AutopilotStat stat) const {
    return GetCurrentLevel(stat, AutopilotTierType::MYTHIC, std::numeric_limits<int>::max());
}
float AutopilotUpgradeData::GetProgress(AutopilotStat stat, AutopilotTierType tier, int subTier) const {
    const float max = GetMaxLevel(stat);
    return max > 0 ? std::clamp(GetCurrentLevel(stat, tier, subTier) / max, 0.0f, 1.0f) : 0;
}

}  // namespace Autopilot

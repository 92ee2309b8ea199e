/*
 * Works out what a chest gives and which odds the player is shown, from the table that the running
 * experiment selects. Chests that draw each tier by itself use rewardDatasChestTierA, and the
 * others share one set of ranges. The percentage and amount queries go through the same choice, so
 * they describe the same table.
 */
#include "chests/ChestBase.h"

#include <algorithm>
#include <cmath>

#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/injection/Container.h"
#include "platform/random/Random.h"
#include "platform/text/NumberFormat.h"

namespace ChestSystem {

namespace {

// Chests are plain data without injection, so the settings are looked up in the root container on
// each call. The result is dereferenced unchecked, hence a provider must be bound before a chest
// is asked.
const Interfaces::IGameSettingsProvider& Settings() {
    return *Container::Root().Find<Interfaces::IGameSettingsProvider>();
}

/// Two of the experiments treat chests alike.
bool IsTierAOrC() { return Settings().ChestTierA() || Settings().ChestTierC(); }

}  // namespace

int ChestTierRewardData::GetAmount(Random& random) const {
    if (Rewards.empty()) return 0;
    const auto roll = static_cast<float>(random.Range(0, 100));
    // The first matching row wins, and a roll that no row covers gives 0 cards. With rows 0 to 59
    // for one card and 60 to 99 for two, a roll of 60 gives two.
    const auto row = std::ranges::find_if(Rewards, [roll](auto& each) { return each.IsInRange(roll); });
    return row == Rewards.end() ? 0 : row->Amount;
}

const ChestTierAmountRandomizationData* ChestTierRewardData::FirstReward() const {
    const auto row = std::ranges::find_if(Rewards, [](auto& each) { return each.Amount > 0; });
    return row == Rewards.end() ? nullptr : &*row;
}

float ChestTierRewardData::GetPossibleDropRate() const {
    const ChestTierAmountRandomizationData* row = FirstReward();
    // Bounds outside 0 to 100 are cut off before subtracting: a row from 75 to 120 counts as 100 -
    // 75 = 25 percent.
    return row ? std::min(row->MaxRange, 100.0f) - std::max(row->MinRange, 0.0f) : 0;
}

int ChestBase::GetCurrentRewardCount() const {
    return Settings().ChestTierB() ? rewardCountChestTierB : rewardCount;
}

const std::vector<TierRandomizationData>& ChestBase::GetCurrentRewardDatas() const {
    return Settings().ChestTierB() ? rewardDatasChestTierB : rewardDatas;
}

// An experiment alone is not enough: with an empty table the chest falls back to the shared
// ranges.
bool ChestBase::DrawsEachTier() const { return IsTierAOrC() && !rewardDatasChestTierA.empty(); }

const ChestTierRewardData* ChestBase::FindTier(CustomizationTierType tier) const {
    const auto found = std::ranges::find(rewardDatasChestTierA, tier, &ChestTierRewardData::Tier);
    return found == rewardDatasChestTierA.end() ? nullptr : &*found;
}

float ChestBase::GetTierPercentageFloat(CustomizationTierType tier) const {
    if (DrawsEachTier()) {
        const ChestTierRewardData* rewards = FindTier(tier);
        return rewards ? rewards->GetPossibleDropRate() : 0;
    }
    const auto& ranges = GetCurrentRewardDatas();
    const auto range = std::ranges::find(ranges, tier, &TierRandomizationData::tierType);
    return range == ranges.end() ? 0 : range->GetPercentage();
}

std::string ChestBase::GetTierPercentage(CustomizationTierType tier) const {
    const float percentage = GetTierPercentageFloat(tier);
    // Decimals appear only where they matter: under these experiments 12.5 is written with two
    // decimals, but 12 stays whole. Elsewhere only the legendary tier gets them, and other tiers
    // are rounded.
    const bool isExact = IsTierAOrC() || tier == CustomizationTierType::Legendary;
    return ToLocalText(percentage, isExact && std::fmod(percentage, 1.0f) != 0 ? "F2" : "F0");
}

// Takes the amount from the same row whose range gives the drop rate, so the two figures belong
// together.
int ChestBase::GetTierAmount(CustomizationTierType tier) const {
    const ChestTierRewardData* rewards = DrawsEachTier() ? FindTier(tier) : nullptr;
    const ChestTierAmountRandomizationData* row = rewards ? rewards->FirstReward() : nullptr;
    return row ? row->Amount : 0;
}

}  // namespace ChestSystem

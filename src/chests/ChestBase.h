#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "platform/data/Fields.h"
#include "platform/ui/Sprite.h"

class Random;

namespace ChestSystem {

/// Which rolls, from 0 to 100, give a tier.
struct TierRandomizationData {
    CustomizationTierType tierType{};
    float minRange = 0, maxRange = 0;
    FIELDS(tierType, minRange, maxRange)

    float GetPercentage() const { return maxRange - minRange; }
    bool IsInRange(float roll) const { return minRange <= roll && roll <= maxRange; }
};

/// Which rolls, from 0 to 99, give how many cards of a tier.
struct ChestTierAmountRandomizationData {
    int Amount = 0;
    float MinRange = 0, MaxRange = 0;
    FIELDS(Amount, MinRange, MaxRange)

    bool IsInRange(float roll) const { return MinRange <= roll && roll <= MaxRange; }
};

/// The cards of one tier in a chest that draws each tier by itself.
struct ChestTierRewardData {
    CustomizationTierType Tier{};
    std::vector<ChestTierAmountRandomizationData> Rewards;
    FIELDS(Tier, Rewards)

    int GetAmount(Random& random) const;
    /// None when it never gives a card.
    const ChestTierAmountRandomizationData* FirstReward() const;
    /// The chance in percent that there is one, as the player is told.
    float GetPossibleDropRate() const;
};

/// What a kind of chest holds. Which of its tables count says the chest experiment that the player takes part
/// in.
struct ChestBase {
    ChestType chestType{};
    int rewardCount = 3, rewardCountChestTierB = 3;  // cards
    Sprite chestSprite;
    int upgradeAmount = 2;  // bolts, before cards multiply them
    std::vector<TierRandomizationData> rewardDatas, rewardDatasChestTierB;
    std::vector<ChestTierRewardData> rewardDatasChestTierA;
    std::vector<TierRandomizationData> manipulatedDatas;  // for the first card of a scripted chest
    FIELDS(chestType, rewardCount, rewardCountChestTierB, chestSprite, upgradeAmount, rewardDatas,
           rewardDatasChestTierB, rewardDatasChestTierA, manipulatedDatas)

    int GetCurrentRewardCount() const;
    const std::vector<TierRandomizationData>& GetCurrentRewardDatas() const;
    /// Whether each tier is drawn by itself: `rewardDatasChestTierA` counts, and nothing else.
    bool DrawsEachTier() const;

    // What the player is told about a tier.

    /// The chance in percent.
    float GetTierPercentageFloat(CustomizationTierType tier) const;
    bool HasPercentage(CustomizationTierType tier) const { return GetTierPercentageFloat(tier) >= 0.01f; }
    /// The chance as he reads it, without the sign.
    std::string GetTierPercentage(CustomizationTierType tier) const;
    /// How many cards; 0 unless each tier is drawn by itself.
    int GetTierAmount(CustomizationTierType tier) const;

private:
    const ChestTierRewardData* FindTier(CustomizationTierType tier) const;
};

}  // namespace ChestSystem

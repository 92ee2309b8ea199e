#pragma once
#include <vector>

#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace ChestSystem {

/// Which rolls, from 0 to 100, give a tier.
struct TierRandomizationData {
    CustomizationTierType tierType{};
    float minRange = 0, maxRange = 0;
    FIELDS(tierType, minRange, maxRange)
};

/// What a kind of chest holds.
struct ChestBase {
    ChestType chestType{};
    Sprite chestSprite;
    int rewardCount = 3, rewardCountChestTierB = 3;  // cards
    int upgradeAmount = 2;                           // bolts, before cards multiply them
    std::vector<TierRandomizationData> rewardDatas, rewardDatasChestTierB;
    std::vector<TierRandomizationData>
        manipulatedDatas;  // for the first card of a chest that follows its script
    FIELDS(chestType, chestSprite, rewardCount, rewardCountChestTierB, upgradeAmount, rewardDatas,
           rewardDatasChestTierB, manipulatedDatas)
};

/// All kinds of chests, and the order in which they are offered for free.
class ChestCollectionSO : public Asset {
public:
    std::vector<ChestBase> customizationsChests;
    std::vector<ChestType> chestTypes, chestTypesChestTierA, chestTypesChestTierB;
    FIELDS(customizationsChests, chestTypes, chestTypesChestTierA, chestTypesChestTierB)

    /// None when there is no such chest.
    const ChestBase* GetChest(ChestType type) const;
    int GetCurrentRewardCount(const ChestBase& chest) const;
    const std::vector<TierRandomizationData>& GetCurrentRewardDatas(const ChestBase& chest) const;
    /// Percent.
    float GetTierPercentage(const ChestBase& chest, CustomizationTierType tier) const;
    /// The next free one; each call goes on. None when there are no free chests.
    std::optional<ChestType> GetNextChestType();

private:
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    size_t currentId = 0;
};

/// How tiers and chests look. What has no sprite of its own has that of key 0.
class TierMappingSO : public Asset, public ITierMappingProvider {
public:
    OrderedMap<CustomizationTierType, Colour> tierColors;
    OrderedMap<CustomizationTierType, Sprite> tierSprites;
    OrderedMap<ChestType, Colour> chestColors;
    OrderedMap<ChestType, Sprite> chestButtonSprites, chestNameSprites, chestStrokeOfferSprites,
        chestStrokeOpenSprites, chestOfferBackgroundSprites;
    FIELDS(tierColors, tierSprites, chestColors, chestButtonSprites, chestNameSprites,
           chestStrokeOfferSprites, chestStrokeOpenSprites, chestOfferBackgroundSprites)

    Colour GetTierColor(CustomizationTierType tier) const override { return ColourOf(tierColors, tier); }
    Colour GetChestColor(ChestType chest) const override { return ColourOf(chestColors, chest); }
    const Sprite& GetTierBackground(CustomizationTierType tier) const override {
        return Of(tierSprites, tier);
    }
    const Sprite& GetButtonSprite(ChestType chest) const override { return Of(chestButtonSprites, chest); }
    const Sprite& GetNameSprite(ChestType chest) const override { return Of(chestNameSprites, chest); }
    const Sprite& GetStrokeOfferSprite(ChestType chest) const override {
        return Of(chestStrokeOfferSprites, chest);
    }
    const Sprite& GetStrokeOpenSprite(ChestType chest) const override {
        return Of(chestStrokeOpenSprites, chest);
    }
    const Sprite& GetOfferBackgroundSprite(ChestType chest) const override {
        return Of(chestOfferBackgroundSprites, chest);
    }

private:
    template <class Key>
    static Colour ColourOf(const OrderedMap<Key, Colour>& map, Key key) {
        const Colour* colour = map.Find(key);
        return colour ? *colour : Colour{0, 0, 0};
    }
    template <class Key>
    static const Sprite& Of(const OrderedMap<Key, Sprite>& map, Key key) {
        const Sprite* sprite = map.Find(key);
        return sprite ? *sprite : map.Get(Key{});
    }
};

}  // namespace ChestSystem

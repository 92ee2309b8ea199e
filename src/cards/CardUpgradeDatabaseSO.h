#pragma once
#include <string_view>
#include <vector>

#include "cards/CardUpgradeData.h"
#include "core/data/tables/TableAsset.h"
#include "platform/data/OrderedMap.h"

namespace CardUpgradeSystem {

/// From which number up to which a tier is drawn, out of 100.
struct CardTierDropData {
    float min = 0, max = 0;

    bool IsInRange(float roll) const { return min <= roll && roll < max; }  // spare
};

/// All boost cards, their levels, and how likely each tier is.
class CardUpgradeDatabaseSO : public TableAsset {
public:
    using DropRates = OrderedMap<CardTierType, CardTierDropData>;

    OrderedMap<CardTierType, std::vector<CardUpgradeType>> cardUpgradeTypesByTier;
    FIELDS_AFTER(TableAsset, cardUpgradeTypesByTier)

    void LoadExcel() override;

    /// The levels of every card, in the order of their tiers.
    const OrderedMap<CardUpgradeType, std::vector<CardUpgradeData>>& GetUpgrades() const {
        return cardUpgradeDatas;
    }
    const std::vector<CardUpgradeType>& GetUpgradesByTierType(CardTierType tier) const {
        return cardUpgradeTypesByTier.Get(tier);
    }
    int GetTiersCardCount(CardTierType tier) const {
        return static_cast<int>(GetUpgradesByTierType(tier).size());
    }
    CardTierType GetTierByType(CardUpgradeType type) const;
    static std::string_view FormatTierType(CardTierType tier);

    /// What the effect is without the card.
    float GetDefaultValue(CardUpgradeType type) const;

    const DropRates& GetDropRates(int collectionLevel) const;
    /// In percent; -1 when the tier can't be drawn on this level.
    float GetDropRateByTier(int collectionLevel, CardTierType tier) const;
    /// How many cards complete a level of the collection.
    int GetTargetProgress(int collectionLevel) const {
        return collectionProgressByLevel.Get(collectionLevel);
    }
    int GetMaxCollectionLevel() const;

private:
    void Check(const TableCheck& check) const override;

    OrderedMap<CardUpgradeType, std::vector<CardUpgradeData>> cardUpgradeDatas;
    OrderedMap<CardUpgradeType, float> defaultValues;
    OrderedMap<int, DropRates> cardDropDataList;
    OrderedMap<int, int> collectionProgressByLevel;
};

}  // namespace CardUpgradeSystem

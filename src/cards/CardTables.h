#pragma once
#include <string>
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/vocabulary/Cards.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

/// A level of a card, and how far the player is on it.
struct CardUpgradeData {
    CardUpgradeType upgradeType{};
    int level = 1;
    float multiplier = 1;
    int currentProgress = 0;  // cards
    int targetProgress = 0;   // that the next level takes
    double cost = 0;          // and its gold
    bool hasNotif = false;    // the player hasn't looked at it yet
};

namespace CardUpgradeSystem {

/// What a card is called, and how often it comes.
struct CardLook {
    CardTierType tier{};
    std::string name, description;
    Sprite icon;
    FIELDS(tier, name, description, icon)
};

/// From which number up to which a tier is drawn.
struct CardTierDropData {
    float min = 0, max = 0;
};

/// All boost cards, their levels, and how likely each tier is.
class CardUpgradeDatabaseSO : public TableAsset {
public:
    using DropRates = OrderedMap<CardTierType, CardTierDropData>;

    OrderedMap<CardUpgradeType, CardLook> cards;
    OrderedMap<CardTierType, Colour> cardTierColors;
    FIELDS_AFTER(TableAsset, cards, cardTierColors)

    void LoadExcel() override;

    /// The levels of every card, in the order of their tiers.
    const OrderedMap<CardUpgradeType, std::vector<CardUpgradeData>>& GetUpgrades() const {
        return cardUpgradeDatas;
    }
    const DropRates& GetDropRates(int collectionLevel) const;
    CardTierType GetTierByType(CardUpgradeType type) const { return cards.Get(type).tier; }
    /// What the effect is without the card.
    float GetDefaultValue(CardUpgradeType type) const;
    /// How many cards complete a level of the collection.
    int GetTargetProgress(int collectionLevel) const {
        return collectionProgressByLevel.Get(collectionLevel);
    }
    int GetMaxCollectionLevel() const { return static_cast<int>(collectionProgressByLevel.Count()); }

private:
    void Check(const TableCheck& check) const override;

    OrderedMap<CardUpgradeType, std::vector<CardUpgradeData>> cardUpgradeDatas;
    OrderedMap<CardUpgradeType, float> defaultValues;
    OrderedMap<int, DropRates> cardDropDataList;
    OrderedMap<int, int> collectionProgressByLevel;
};

}  // namespace CardUpgradeSystem

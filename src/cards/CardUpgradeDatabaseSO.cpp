/*
 * Loads the card tables into maps and answers questions about levels, tiers, base values and drop
 * rates. The tier lists come from content and decide which cards exist; the table rows then add
 * their levels. After loading, Check holds the rows against the rules that the getters and the
 * card manager rely on. The maps don't change with play: the manager copies the levels and keeps
 * the player's progress in its copy.
 */
#include "cards/CardUpgradeDatabaseSO.h"

#include <algorithm>
#include <utility>

#include "cards/CardUpgradeMappingSO.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Cards.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace CardUpgradeSystem {

REGISTER(CardUpgradeDatabaseSO)
REGISTER(CardUpgradeMappingSO)

INSTALLER(CardInstaller) {
    BindAsset<CardUpgradeDatabaseSO>(container, "GameSettings/Cards");
    BindAsset<CardUpgradeMappingSO>(container, "GameSettings/CardLooks");
}

namespace {
constexpr int lastLevelWithOwnRates = 30;  // further ones drop the same
}

void CardUpgradeDatabaseSO::LoadExcel() {
    for (const auto& [tier, types] : cardUpgradeTypesByTier) {
        // Each listed card gets an entry here, tier by tier, even if no row follows; Check then
        // reports its empty list.
        for (const CardUpgradeType type : types) cardUpgradeDatas[type];
    }
    for (const CardUpgradeExcelData& row : excelData->Rows(Tables::CardUpgradeData)) {
        if (row.UpgradeType == CardUpgradeType::None) continue;  // a name that no card has
        std::vector<CardUpgradeData>& levels = cardUpgradeDatas[row.UpgradeType];
        // The level comes from the place in the list, not from the row, so level n is always at
        // index n - 1, which the card manager uses to find it. The size is read before the push:
        // the third row becomes level 3.
        levels.push_back({.upgradeType = row.UpgradeType,
                          .level = static_cast<int>(levels.size()) + 1,
                          .multiplier = row.UpgradeMultiplier,
                          .targetProgress = row.TargetProgress,
                          .cost = row.UpgradeCost});
    }
    for (const CardUpgradeBaseValueData& row : excelData->Rows(Tables::CardUpgradeBaseValueData))
        defaultValues[row.UpgradeType] = row.BaseValue;
    for (const CardDropData& row : excelData->Rows(Tables::CardDropData)) {
        using enum CardTierType;
        // Written from the lowest tier to the highest; the manager's search for the lowest tier
        // goes through them in this order.
        cardDropDataList[row.Level] = {{Common, {row.CommonMin, row.CommonMax}},
                                       {Rare, {row.RareMin, row.RareMax}},
                                       {Epic, {row.EpicMin, row.EpicMax}},
                                       {Legendary, {row.LegendaryMin, row.LegendaryMax}}};
    }
    for (const CardCollectionData& row : excelData->Rows(Tables::CardCollectionData))
        collectionProgressByLevel[row.Level] = row.Progress;
}

void CardUpgradeDatabaseSO::Check(const TableCheck& check) const {
    // The last level counts as maxed, so a card with a single level would be maxed from the start.
    for (const auto& [type, levels] : cardUpgradeDatas)
        check.That(levels.size() >= 2, &excelData->Rows(Tables::CardUpgradeData), "UpgradeType",
                   "every card needs two levels");
    OrderedMap<CardUpgradeType, int> levels;
    for (const CardUpgradeExcelData& row : excelData->Rows(Tables::CardUpgradeData)) {
        // Swaps in this row's level and yields the one before, or 0 for a card's first row. Rows
        // of different cards may thus be mixed. Levels 1, 2, 4 fail at 4, as 3 was due.
        const int last = std::exchange(levels[row.UpgradeType], row.Level);
        check.That(row.UpgradeType == CardUpgradeType::None || row.Level == last + 1, &row, "Level",
                   "the levels of a card must count up from 1");
    }
    check.That(!collectionProgressByLevel.IsEmpty(), &excelData->Rows(Tables::CardCollectionData), "Level",
               "there must be one row");
    // Levels above 30 need no row of their own, since GetDropRates sends them to that of level 30.
    for (const auto& [level, target] : collectionProgressByLevel)
        check.That(level > lastLevelWithOwnRates || cardDropDataList.Contains(level),
                   &excelData->Rows(Tables::CardDropData), "Level",
                   "every level of the collection needs a row");
}

CardTierType CardUpgradeDatabaseSO::GetTierByType(CardUpgradeType type) const {
    for (const auto& [tier, types] : cardUpgradeTypesByTier) {
        if (std::ranges::count(types, type) > 0) return tier;
    }
    // A card that no tier lists counts as common.
    return CardTierType::Common;
}

std::string_view CardUpgradeDatabaseSO::FormatTierType(CardTierType tier) {
    constexpr std::string_view names[] = {"COMMON", "RARE", "EPIC", "LEGENDARY"};
    // A negative value becomes a huge size_t, so the one comparison below catches it too.
    const auto index = static_cast<size_t>(tier);
    return index < std::size(names) ? names[index] : "UNKNOWN";
}

float CardUpgradeDatabaseSO::GetDefaultValue(CardUpgradeType type) const {
    const float* value = defaultValues.Find(type);
    return value ? *value : 1;
}

const CardUpgradeDatabaseSO::DropRates& CardUpgradeDatabaseSO::GetDropRates(int collectionLevel) const {
    // Level 42 reads the row of level 30. There is no lower limit, so callers must pass at least
    // 1.
    return cardDropDataList.Get(std::min(collectionLevel, lastLevelWithOwnRates));
}

float CardUpgradeDatabaseSO::GetDropRateByTier(int collectionLevel, CardTierType tier) const {
    const CardTierDropData& range = GetDropRates(collectionLevel).Get(tier);
    // A range from 60 to 85 gives 25. An empty one gives -1 and not 0, so callers can tell that
    // the tier isn't drawn.
    return range.max > range.min ? range.max - range.min : -1;
}

int CardUpgradeDatabaseSO::GetMaxCollectionLevel() const {
    const size_t levels = collectionProgressByLevel.Count();
    // The key of the last entry, not the count: levels 1, 2, 5 give 5. It is the highest only if
    // the rows are in ascending order.
    return levels > 0 ? collectionProgressByLevel.At(levels - 1).first : 1;
}

}  // namespace CardUpgradeSystem

/*
 * Turns three tables into maps by tier and answers from them how far a thing has grown and what
 * percent it brings. Each level row holds the experience needed to leave that level, so several
 * methods add the rows up to find where a total falls. They rely on the rows being in ascending
 * order, as Check demands, and on LoadExcel having run before.
 */
#include "inventory/items/ItemUpgradeData.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/data/items/BaseInventoryItem.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Items.h"
#include "inventory/InventoryLogger.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace InventorySystem {

REGISTER(ItemUpgradeData)
INSTALLER(ItemUpgradeInstaller) { BindAsset<ItemUpgradeData>(container, "inventory/Upgrades"); }

void ItemUpgradeData::LoadExcel() {
    // Emptied first, since the level rows are appended: a second load would otherwise list each
    // level twice.
    levels.Clear();
    startExp.Clear();
    baseValues.Clear();
    for (const InventoryItemUpgradeData& row : excelData->Rows(Tables::InventoryItemUpgradeData))
        levels[row.ItemTier].push_back({row.Level, row.BaseXP, row.RequiredXP});
    for (const ItemStartXPValues& row : excelData->Rows(Tables::ItemStartXPValues))
        startExp[{row.ItemTier, row.IsBlueprint}] = row.Value;
    for (const DynamicAttributeData& row : excelData->Rows(Tables::DynamicAttributeData))
        baseValues[row.ItemTier] = row.BaseValue;
}

void ItemUpgradeData::Check(const TableCheck& check) const {
    OrderedMap<ItemTierType, int> last;
    for (const InventoryItemUpgradeData& row : excelData->Rows(Tables::InventoryItemUpgradeData)) {
        // Counts each tier by itself, so rows of different tiers may be mixed. Levels 1, 2, 4 fail
        // at the third row, where 3 is expected.
        check.That(row.Level == ++last[row.ItemTier], &row, "Level", "levels of a tier must count up from 1");
        const bool isLast = row.Level == levels.Get(row.ItemTier).back().level;
        check.That(isLast ? row.RequiredXP == 0 : row.RequiredXP > 0, &row, "RequiredXP",
                   isLast ? "must be 0: nothing comes after the last level" : "must be more than 0");
    }
    const auto& startRows = excelData->Rows(Tables::ItemStartXPValues);
    for (const EnumNames::Member& tier : EnumNamesOf(ItemTierType{}).members) {
        const auto type = static_cast<ItemTierType>(tier.value);
        const std::string missing = std::string(tier.name) + " is missing";
        check.That(levels.Contains(type), &excelData->Rows(Tables::InventoryItemUpgradeData), "ItemTier",
                   missing);
        check.That(baseValues.Contains(type), &excelData->Rows(Tables::DynamicAttributeData), "ItemTier",
                   missing);
        check.That(startExp.Contains({type, false}) && startExp.Contains({type, true}), &startRows,
                   "ItemTier", missing);
    }
}

const ItemUpgradeData::Level* ItemUpgradeData::Find(ItemTierType tier, int level) const {
    const std::vector<Level>& rows = levels.Get(tier);
    // The pointer given back leads into the loaded rows and is good only until the next load.
    const auto found = std::ranges::find(rows, level, &Level::level);
    return found == rows.end() ? nullptr : &*found;
}

float ItemUpgradeData::GetRequiredExp(ItemTierType tier, int currentLevel) const {
    if (const Level* level = Find(tier, currentLevel)) return level->requiredExp;
    InventoryLogger::LogWarning("No required experience found for tier: {}, level: {}", NameOf(tier),
                                currentLevel);
    return 0;
}

float ItemUpgradeData::GetBaseXP(ItemTierType tier, int currentLevel) const {
    if (const Level* level = Find(tier, currentLevel)) return level->income;
    InventoryLogger::LogWarning("No base XP found for tier: {}, level: {}", NameOf(tier), currentLevel);
    return 0;
}

float ItemUpgradeData::GetSalvageExp(ItemTierType tier, bool isBlueprint) const {
    return startExp.Get({tier, isBlueprint});
}

int ItemUpgradeData::GetMaxLevel(ItemTierType tier) const {
    const std::vector<Level>& rows = levels.Get(tier);
    // With levels 1 to 5 this is 6, so a level exists while it is below the result.
    if (!rows.empty()) return rows.back().level + 1;
    InventoryLogger::LogWarning("No upgrade data found for tier: {}", NameOf(tier));
    return 0;
}

int ItemUpgradeData::GetPlusLevel(ItemTierType tier, float currentXP) const {
    // The needs of the rows add up to thresholds. Needs of 10, 20 and 0 make them 10, 30 and 30:
    // an experience of 9 gives level 1, exactly 10 gives level 2, and 30 passes them all and gives
    // the last, 3.
    float end = 0;
    const std::vector<Level>& rows = levels.Get(tier);
    for (const Level& level : rows) {
        end += level.requiredExp;
        if (currentXP < end) return level.level;
    }
    return rows.empty() ? 0 : rows.back().level;
}

std::pair<float, float> ItemUpgradeData::GetCumulativeBounds(ItemTierType tier, float currentXP) const {
    const auto isSame = [](float a, float b) {
        // Keeps the tolerance above zero, so that two zeros count as the same.
        const float smallest = 8 * std::numeric_limits<float>::denorm_min();
        return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), smallest);
    };
    std::pair<float, float> bounds;
    for (const Level& level : levels.Get(tier)) {
        // The old end becomes the new start. With needs of 10, 20 and 0, an experience of 12 stops
        // at 10 to 30, while 30 runs on to 30 to 30. A value within about a millionth below an end
        // counts as having reached it, so rounding doesn't hold it in the range before.
        bounds = {bounds.second, bounds.second + level.requiredExp};
        if (currentXP < bounds.second && !isSame(currentXP, bounds.second)) break;
    }
    return bounds;
}

float ItemUpgradeData::GetMaxCumulativeExp(ItemTierType tier) const {
    float sum = 0;
    for (const Level& level : levels.Get(tier)) sum += level.requiredExp;
    return sum;
}

float ItemUpgradeData::GetDynamicAttributeForTier(const BaseInventoryInstanceItem& item,
                                                  const BaseInventoryItem& base) const {
    float value = GetBaseValueForTier(base.Tier);
    // Level 1 is left out because the base value already covers it. With a base of 5, and 2 and 3
    // percent for levels 2 and 3, a thing at level 3 gets 10.
    for (const Level& level : levels.Get(base.Tier))
        if (level.level > 1 && level.level <= item.Level) value += level.income;
    return value;
}

}  // namespace InventorySystem

/*
 * Joins two sources of what is known about an attribute: the text comes from a table, the sprite
 * and the condition from the asset's own fields. One shared instance is loaded at first use and
 * held from then on.
 */
#include "inventory/items/StaticAttributeSettings.h"

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Items.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

REGISTER(StaticAttributeSettings)

const StaticAttributeSettings& StaticAttributeSettings::Instance() {
    static const AssetRef asset(Assets::Load<StaticAttributeSettings>("inventory/Attributes"));
    return *asset;
}

void StaticAttributeSettings::LoadExcel() {
    for (const StaticAttributesDisplayTextData& row :
         excelData->Rows(Tables::StaticAttributesDisplayTextData))
        texts[row.AttributeType] = row.DisplayText;
}

void StaticAttributeSettings::Check(const TableCheck& check) const {
    const auto& rows = excelData->Rows(Tables::StaticAttributesDisplayTextData);
    for (const EnumNames::Member& member : EnumNamesOf(StaticAttributeType{}).members) {
        const auto type = static_cast<StaticAttributeType>(member.value);
        // Each kind needs an entry in all three maps; only None may go without. The texts are
        // there only after LoadExcel, so that has to run first.
        const bool isComplete = texts.Contains(type) && sprites.Contains(type) && conditions.Contains(type);
        check.That(type == StaticAttributeType::None || isComplete, &rows, "AttributeType",
                   std::string(member.name) + " lacks its text, its sprite or its condition");
    }
}

}  // namespace InventorySystem

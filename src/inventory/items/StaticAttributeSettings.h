#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/vocabulary/Items.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace InventorySystem {

/// What each attribute is called, what shows that it fires, and when it may.
class StaticAttributeSettings : public TableAsset {
public:
    OrderedMap<StaticAttributeType, Sprite> sprites;
    OrderedMap<StaticAttributeType, StaticAttributeTriggerCondition> conditions;
    FIELDS_AFTER(TableAsset, sprites, conditions)

    static const StaticAttributeSettings& Instance();

    const std::string& GetDisplayText(StaticAttributeType type) const { return texts.Get(type); }
    const Sprite& GetSprite(StaticAttributeType type) const { return sprites.Get(type); }
    /// Now and then while driving, unless something else is said.
    StaticAttributeTriggerCondition GetCondition(StaticAttributeType type) const {
        return conditions.Get(type);
    }

private:
    void LoadExcel() override;
    void Check(const TableCheck& check) const override;

    OrderedMap<StaticAttributeType, std::string> texts;
};

}  // namespace InventorySystem

/*
 * Holds the values of attributes and the time between their triggers, and gives both out through
 * an interface.
 */
#pragma once
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "core/vocabulary/Items.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

namespace Meta {

class MetaAttributesValueDataSO : public Asset, public Interfaces::IMetaAttributesValueDataProvider {
public:
    // Applies when the asset's data sets no other interval.
    float attributeTriggerInterval = 6;  // seconds
    // A type without an entry here makes GetAttributeValue log an error.
    OrderedMap<InventorySystem::StaticAttributeType, float> attributeValues;
    FIELDS(attributeTriggerInterval, attributeValues)

    float GetAttributeTriggerInterval() const override { return attributeTriggerInterval; }
    float GetAttributeValue(InventorySystem::StaticAttributeType type) const override;
};

}  // namespace Meta

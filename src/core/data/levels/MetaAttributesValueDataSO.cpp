/*
 * Looks up the value of an attribute by its type, and logs a type that has none.
 */
#include "core/data/levels/MetaAttributesValueDataSO.h"

#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Meta {

REGISTER(MetaAttributesValueDataSO)

float MetaAttributesValueDataSO::GetAttributeValue(InventorySystem::StaticAttributeType type) const {
    // Only logs: Get still runs and decides what a missing type gives.
    if (!attributeValues.Contains(type)) Log::Error("Attribute value for {} not found.", NameOf(type));
    return attributeValues.Get(type);
}

}  // namespace Meta

/*
 * Looks up attribute values by type; a missing one is logged by name before the lookup goes ahead.
 */
#include "core/data/MetaAttributesValueDataSO.h"

#include "platform/log/Log.h"

namespace Meta {

REGISTER(MetaAttributesValueDataSO)

float MetaAttributesValueDataSO::GetAttributeValue(InventorySystem::StaticAttributeType type) const {
    if (!attributeValues.Contains(type)) Log::Error("Attribute value for {} not found.", NameOf(type));
    return attributeValues.Get(type);
}

}  // namespace Meta

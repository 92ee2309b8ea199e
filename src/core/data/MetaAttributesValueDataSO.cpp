#include "core/data/MetaAttributesValueDataSO.h"

#include "core/data/ContentCheck.h"
#include "platform/log/Log.h"

namespace Meta {

REGISTER(MetaAttributesValueDataSO)

void MetaAttributesValueDataSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    ContentCheck(content, reader).Complete("attributeValues", attributeValues);
}

float MetaAttributesValueDataSO::GetAttributeValue(InventorySystem::StaticAttributeType type) const {
    if (!attributeValues.Contains(type)) Log::Error("Attribute value for {} not found.", NameOf(type));
    return attributeValues.Get(type);
}

}  // namespace Meta

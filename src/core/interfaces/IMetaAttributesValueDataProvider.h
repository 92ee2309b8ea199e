#pragma once

namespace InventorySystem {
enum class StaticAttributeType;
}

namespace Interfaces {

/// What the attributes of the driver's items are worth.
class IMetaAttributesValueDataProvider {
public:
    virtual ~IMetaAttributesValueDataProvider() = default;

    /// Seconds.
    virtual float GetAttributeTriggerInterval() const = 0;
    virtual float GetAttributeValue(InventorySystem::StaticAttributeType type) const = 0;
};

}  // namespace Interfaces

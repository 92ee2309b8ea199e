#pragma once

namespace InventorySystem {
enum class ItemType;
}

namespace Interfaces {

/// When things unlock that a tutorial explains.
class ITutorialConditionProvider {
public:
    virtual ~ITutorialConditionProvider() = default;

    /// The level that unlocks a tab of the driver's inventory.
    virtual int GetDriverTabConditionValue(InventorySystem::ItemType tab) const = 0;
};

}  // namespace Interfaces

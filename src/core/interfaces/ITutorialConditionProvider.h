#pragma once

inline namespace Enums {
enum class TutorialType;
}
namespace InventorySystem {
enum class ItemType;
}

namespace Interfaces {

/// When things unlock that a tutorial explains.
class ITutorialConditionProvider {
public:
    virtual ~ITutorialConditionProvider() = default;

    /// The level at which a tutorial, and what it brings, begins.
    virtual int GetTutorialConditionValue(TutorialType type) const = 0;
    /// The tutorial that must be completed before the button of this one shows.
    virtual TutorialType GetDependencyForDisplay(TutorialType type) const = 0;
    /// The level that unlocks a tab of the driver's inventory.
    virtual int GetDriverTabConditionValue(InventorySystem::ItemType tab) const = 0;
};

}  // namespace Interfaces

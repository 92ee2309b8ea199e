#pragma once
#include <optional>
#include <vector>

inline namespace Enums {
enum class CustomizationType;
enum class TutorialType;
}  // namespace Enums
namespace InventorySystem {
enum class ItemType;
}
namespace Tutorial::Scriptables {
struct TutorialVisualMapping;
}

namespace Interfaces {

/// Something that a new car unlocks: exactly one of these.
struct LevelFeature {
    std::optional<TutorialType> tutorial;
    std::optional<InventorySystem::ItemType> driverTab;
    std::optional<CustomizationType> customizationTab;
};

/// When things unlock that a tutorial explains, and how they are announced.
class ITutorialConditionProvider {
public:
    virtual ~ITutorialConditionProvider() = default;

    /// The level at which a tutorial, and what it brings, begins.
    virtual int GetTutorialConditionValue(TutorialType type) const = 0;
    /// The level that unlocks a tab of the driver's inventory.
    virtual int GetDriverTabConditionValue(InventorySystem::ItemType tab) const = 0;
    /// The tutorial that must be completed before the button of this one shows.
    virtual TutorialType GetDependencyForDisplay(TutorialType type) const = 0;
    /// What begins with this level.
    virtual std::vector<LevelFeature> GetCurrentLevelFeatures(int currentLevelID) const = 0;

    // None, and a logged error, when content has no picture.

    virtual const Tutorial::Scriptables::TutorialVisualMapping* GetTutorialSprite(
        TutorialType type) const = 0;
    virtual const Tutorial::Scriptables::TutorialVisualMapping* GetDriverTabSprite(
        InventorySystem::ItemType tab) const = 0;
    virtual const Tutorial::Scriptables::TutorialVisualMapping* GetCustomizationTabSprite(
        CustomizationType tab) const = 0;
};

}  // namespace Interfaces

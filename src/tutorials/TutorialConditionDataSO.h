/*
 * Holds the tables behind the questions about tutorials and driver tabs, and answers them as a
 * provider. Callers pass a type or a car and get a number, a type, a list or a pointer to a
 * picture. The game settings decide which condition table is read; dependencies and pictures are
 * the same for all variants.
 */
#pragma once
#include "core/data/looks/TutorialVisualMapping.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

namespace Interfaces {
class IGameSettingsProvider;
}

namespace Tutorial::Scriptables {

/// At which car each tutorial and each tab of the driver begins. Every variant of the first hours has tables
/// of its own.
class TutorialConditionDataSO : public Asset, public Interfaces::ITutorialConditionProvider {
public:
    using ItemType = InventorySystem::ItemType;

    // A variant's table replaces the plain one as a whole. An entry that is missing there is not
    // looked up in ConditionValues, so each table has to be complete.
    OrderedMap<TutorialType, int> ConditionValues, ConditionValues_OnboardingA, ConditionValues_OnboardingB;
    OrderedMap<ItemType, int> DriverTabConditions, DriverTabConditions_OnboardingA,
        DriverTabConditions_OnboardingB;
    OrderedMap<TutorialType, TutorialType> DisplayDependencies;
    OrderedMap<TutorialType, TutorialVisualMapping> TutorialSprites;
    OrderedMap<ItemType, TutorialVisualMapping> DriverTabSprites;
    OrderedMap<CustomizationType, TutorialVisualMapping> CustomizationTabSprites;
    // Each table above is named here; a new one belongs in this list too.
    FIELDS(ConditionValues, ConditionValues_OnboardingA, ConditionValues_OnboardingB, DriverTabConditions,
           DriverTabConditions_OnboardingA, DriverTabConditions_OnboardingB, DisplayDependencies,
           TutorialSprites, DriverTabSprites, CustomizationTabSprites)

    int GetTutorialConditionValue(TutorialType type) const override;
    int GetDriverTabConditionValue(ItemType tab) const override;
    TutorialType GetDependencyForDisplay(TutorialType type) const override;
    std::vector<Interfaces::LevelFeature> GetCurrentLevelFeatures(int currentLevelID) const override;
    // This and the two below return null when the type has no picture, so callers must check
    // before they use it.
    const TutorialVisualMapping* GetTutorialSprite(TutorialType type) const override;
    const TutorialVisualMapping* GetDriverTabSprite(ItemType tab) const override;
    const TutorialVisualMapping* GetCustomizationTabSprite(CustomizationType tab) const override;

private:
    const OrderedMap<TutorialType, int>& Conditions() const;
    const OrderedMap<ItemType, int>& DriverTabs() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    // Read only for the list of a car's features.
    Inject<GenericParameter<bool>> energySystemActive{this, "EnergySystemActive"};
};

}  // namespace Tutorial::Scriptables

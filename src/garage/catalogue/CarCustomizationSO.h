#pragma once
#include <memory>

#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICarCustomizationHolder.h"
#include "garage/catalogue/CustomizationBase.h"

struct LevelData;
namespace Interfaces {
class IGameSettingsProvider;
}

/// An item that a chest gives by plan.
struct ManipulationData {
    ::CustomizationType CustomizationType{};
    CustomizationTierType TierType{};
    int ObjectID = 0;
    FIELDS(CustomizationType, TierType, ObjectID)
};

/// Everything that a car type can wear, and what the player has of it on the car whose lists were loaded
/// last.
///
/// What all cars can wear alike stands in a catalogue of its own, which theirs name as `common`.
class CarCustomizationSO : public TableAsset {
public:
    using Item = CustomizationItemBase;
    using Items = CustomizationBase::Items;
    using Kinds = std::vector<CustomizationType>;

    AssetRef<CarCustomizationSO> common;                             // its kinds follow the car's own
    std::vector<std::shared_ptr<CustomizationBase>> customizations;  // in the order in which a car is dressed
    bool manipulateChest = false;
    // What the first chests give, by the chest experiment.
    std::vector<ManipulationData> manipulations, manipulationsChestTierA, manipulationsChestTierB;
    FIELDS_AFTER(TableAsset, common, customizations, manipulateChest, manipulations, manipulationsChestTierA,
                 manipulationsChestTierB)

    /// Takes the tiers of all items, and which of them the variants have.
    void LoadExcel() override;

    // An unknown kind has no items.

    CustomizationBase* GetCustomizationByType(CustomizationType type) const;
    Item* GetItem(CustomizationType type, int id) const;
    Items GetItemsByType(CustomizationType type) const;
    Items GetUnlockedItemsByType(CustomizationType type) const;
    /// Without the basic ones.
    Items GetCustomizationItemsByType(CustomizationType type) const;
    /// Those that the variant doesn't have anyway, unlocked or not.
    Items GetLockedItemsByType(CustomizationType type, CarVariantType variant) const;
    Item* GetEquippedItem(const LevelData& level, CustomizationType type) const;
    Item* GetPreviewItem(const LevelData& level, CustomizationType type) const;  // spare
    Item* GetSingleModificationItem(const LevelData& level, CustomizationType type) const;

    // One item of every kind that has one.

    Items GetAllEquippedItems(const LevelData& level) const;
    Items GetDefaultItems(const LevelData& level) const;
    Items GetRandomItems(const LevelData& level) const;

    Kinds GetAllCustomizationTypes() const;
    /// The kinds that have an item of the tier, besides those that the variant has anyway.
    Kinds GetAvailableCustomizationTypes(CustomizationTierType tier, CarVariantType variant) const;
    Kinds GetCustomizationTypesByTier(CustomizationTierType tier) const;

    void UnlockItem(CustomizationType type, int id);
    /// Answers whether one of them was still locked.
    bool UnlockItems(CustomizationType type, const std::vector<int>& ids);
    /// Takes the place of what was equipped.
    void Equip(Item& item);
    void EquipSingleModificationItem(const LevelData& level, CustomizationType type);
    void ResetPreviewStatuses();

    void SaveCurrentLevelData(const Interfaces::ICarCustomizationHolder::SaveKeys& keys) const;
    /// What another car of the type had is gone from memory.
    void LoadCurrentLevelData(const Interfaces::ICarCustomizationHolder::SaveKeys& keys,
                              CarVariantType variant);

    /// Which entry of the plan the next chest takes.
    int ManipulationId() const;
    void SetManipulationId(int id);
    const std::vector<ManipulationData>& GetCurrentManipulations(
        const Interfaces::IGameSettingsProvider& settings) const;

private:
    /// The car has what its steps of tuning put on.
    void Check(const TableCheck& check) const override;
    Items OneOfEach(Item* (CustomizationBase::*choose)(CarVariantType), const LevelData& level) const;
    std::string ManipulationKey() const { return "ManipulationId" + Name(); }
};

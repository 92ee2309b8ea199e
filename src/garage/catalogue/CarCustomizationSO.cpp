/*
 * Holds the looks that a car type can wear and turns them into and out of saves. LoadExcel must
 * come first: it adds the shared kinds and gives items their tiers and variants their default
 * items, which the queries then filter by. The player's state lives as flags on the items
 * themselves, so LoadCurrentLevelData rewrites the flags for one car, the unlock and equip methods
 * change them, and SaveCurrentLevelData collects them into three lists. Queries by kind go through
 * GetCustomizationByType, and an unknown kind gives null or an empty list.
 */
#include "garage/catalogue/CarCustomizationSO.h"

#include <algorithm>
#include <charconv>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Tunings.h"
#include "core/save/SaveSystem.h"
#include "garage/ChestTable.h"
#include "garage/CustomizationLogger.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"

using Managers::SaveSystem;

REGISTER(CarCustomizationSO)

/// How saves name an item.
struct SerializableCustomizationItem {
    int ID = 0;
    std::string CustomizationType;
    FIELDS(ID, CustomizationType)
    SAVED_AS("SerializableCustomizationItem")

    bool operator==(const SerializableCustomizationItem&) const = default;
};

namespace {

using Item = CustomizationItemBase;
using SavedItems = std::vector<SerializableCustomizationItem>;

SerializableCustomizationItem ToSaved(const Item& item) {
    constexpr int changed = 100;  // its number alone goes on to mean the former look
    // A changed item 7 is written as 107, while one that the player still has in its former look
    // stays 7. Ids within a kind must stay below 100 to keep the two apart.
    return {item.ID + (item.HasChanged() && !item.IsFormer ? changed : 0),
            std::string(NameOf(item.CustomizationType))};
}

/// Whether the number is in the list, "2,3,5".
bool Holds(std::string_view list, int id) {
    while (!list.empty()) {
        const size_t comma = std::min(list.find(','), list.size());
        int each = 0;
        // from_chars doesn't skip blanks, hence the search for the first other character. Whole
        // numbers are compared, so 1 isn't found in "12,3".
        std::from_chars(list.data() + list.find_first_not_of(' '), list.data() + comma, each);
        if (each == id) return true;
        // Drops the number with its comma, so "2,3,5" becomes "3,5"; after the last number the
        // limit empties the list and ends the loop.
        list.remove_prefix(std::min(comma + 1, list.size()));
    }
    return false;
}

CustomizationTierType TierIn(const std::vector<CustomizationTierData>& table, const Item& item) {
    const auto row = std::ranges::find(table, item.CustomizationType, &CustomizationTierData::TuningType);
    if (row == table.end()) return CustomizationTierType::None;
    // The columns are tried from common to legendary, so an id listed in two of them gets the more
    // common tier.
    if (Holds(row->Common, item.ID)) return CustomizationTierType::Common;
    if (Holds(row->Rare, item.ID)) return CustomizationTierType::Rare;
    if (Holds(row->Epic, item.ID)) return CustomizationTierType::Epic;
    return Holds(row->Legendary, item.ID) ? CustomizationTierType::Legendary : CustomizationTierType::None;
}

}  // namespace

void CarCustomizationSO::LoadExcel() {
    if (common) {
        // Each car takes a copy, since the items carry the player's flags: with shared ones,
        // equipping on one car would show on the others. Moving the kinds out of the original
        // would also empty it.
        const auto own = std::dynamic_pointer_cast<CarCustomizationSO>(Assets::Copy(*common));
        for (auto& kind : own->customizations) customizations.push_back(std::move(kind));
    }
    const auto& tiers = excelData->Rows(Tables::CustomizationTierData);
    const auto& tiersB = excelData->Rows(Tables::CustomizationTierData_B);
    for (const auto& kind : customizations) {
        kind->Number();
        for (Item* item : kind->GetItems()) {
            item->CustomizationTierType = TierIn(tiers, *item);
            item->CustomizaitonTierType_B = TierIn(tiersB, *item);
        }
    }
    for (const TuningData& step : excelData->Rows(Tables::TuningData)) {
        CustomizationBase* kind =
            NameOf(step.CarType) == Name() ? GetCustomizationByType(step.TuningType) : nullptr;
        if (!kind) continue;
        // An id of 0 or less names no default. If several steps set the same variant, the last row
        // wins.
        if (step.DefaultItemID > 0) kind->DefaultItems[step.CarVariantType] = step.DefaultItemID;
        if (step.SingleModifyItemID > 0)
            kind->SingleModificationItems[step.CarVariantType] = step.SingleModifyItemID;
    }
}

void CarCustomizationSO::Check(const TableCheck& check) const {
    for (const TuningData& step : excelData->Rows(Tables::TuningData)) {
        if (NameOf(step.CarType) != Name() || step.TuningType == CustomizationType::None) continue;
        CustomizationBase* kind = GetCustomizationByType(step.TuningType);
        check.That(kind, &step, "TuningType", "the car has nothing of this kind");
        if (!kind) continue;
        const auto exists = [&](int id, const char* field) {
            check.That(kind->GetItem(id), &step, field, "the car has no item " + std::to_string(id));
        };
        // A step marked T is checked even with an id of 0, whereas 0 in the unlock columns stands
        // for no item.
        if (step.SingleModify == "T") exists(step.SingleModifyItemID, "SingleModifyItemID");
        if (step.ItemIDToUnlock1 != 0) exists(step.ItemIDToUnlock1, "ItemIDToUnlock1");
        if (step.ItemIDToUnlock2 != 0) exists(step.ItemIDToUnlock2, "ItemIDToUnlock2");
        if (step.ItemIDToUnlock3 != 0) exists(step.ItemIDToUnlock3, "ItemIDToUnlock3");
    }
}

CustomizationBase* CarCustomizationSO::GetCustomizationByType(CustomizationType type) const {
    // The car's own kinds come before the shared ones, so of two kinds with the same type the
    // car's own is found.
    for (const auto& kind : customizations)
        if (kind->CustomizationType == type) return kind.get();
    CustomizationLogger::Log("Customization type {} not found.", NameOf(type));
    return nullptr;
}

Item* CarCustomizationSO::GetItem(CustomizationType type, int id) const {
    CustomizationBase* kind = GetCustomizationByType(type);
    return kind ? kind->GetItem(id) : nullptr;
}

CarCustomizationSO::Items CarCustomizationSO::GetItemsByType(CustomizationType type) const {
    CustomizationBase* kind = GetCustomizationByType(type);
    return kind ? kind->GetItems() : Items();
}

CarCustomizationSO::Items CarCustomizationSO::GetUnlockedItemsByType(CustomizationType type) const {
    Items items = GetItemsByType(type);
    std::erase_if(items, [](const Item* item) { return !item->IsUnlocked; });
    return items;
}

CarCustomizationSO::Items CarCustomizationSO::GetCustomizationItemsByType(CustomizationType type) const {
    Items items = GetItemsByType(type);
    std::erase_if(
        items, [](const Item* item) { return item->CustomizationTierType == CustomizationTierType::None; });
    return items;
}

CarCustomizationSO::Items CarCustomizationSO::GetLockedItemsByType(CustomizationType type,
                                                                   CarVariantType variant) const {
    Items items = GetItemsByType(type);
    if (CustomizationBase* kind = GetCustomizationByType(type)) {
        std::erase(items, kind->GetDefaultItem(variant));
        std::erase(items, kind->GetSingleModificationItem(variant));
    }
    return items;
}

Item* CarCustomizationSO::GetEquippedItem(const LevelData& level, CustomizationType type) const {
    CustomizationBase* kind = GetCustomizationByType(type);
    return kind ? kind->GetEquippedItem(level.CarVariantType) : nullptr;
}

Item* CarCustomizationSO::GetPreviewItem(const LevelData& level, CustomizationType type) const {
    CustomizationBase* kind = GetCustomizationByType(type);
    return kind ? kind->GetPreviewedItem(level.CarVariantType) : nullptr;
}

Item* CarCustomizationSO::GetSingleModificationItem(const LevelData& level, CustomizationType type) const {
    CustomizationBase* kind = GetCustomizationByType(type);
    return kind ? kind->GetSingleModificationItem(level.CarVariantType) : nullptr;
}

// Asks every kind through the given method for the level's variant and skips those that answer
// null, so the result can be shorter than the list of kinds.
CarCustomizationSO::Items CarCustomizationSO::OneOfEach(Item* (CustomizationBase::*choose)(CarVariantType),
                                                        const LevelData& level) const {
    Items items;
    for (const auto& kind : customizations)
        if (Item* item = (kind.get()->*choose)(level.CarVariantType)) items.push_back(item);
    return items;
}

CarCustomizationSO::Items CarCustomizationSO::GetAllEquippedItems(const LevelData& level) const {
    return OneOfEach(&CustomizationBase::GetEquippedItem, level);
}

CarCustomizationSO::Items CarCustomizationSO::GetDefaultItems(const LevelData& level) const {
    return OneOfEach(&CustomizationBase::GetDefaultItem, level);
}

CarCustomizationSO::Items CarCustomizationSO::GetRandomItems(const LevelData& level) const {
    return OneOfEach(&CustomizationBase::GetRandomItem, level);
}

CarCustomizationSO::Kinds CarCustomizationSO::GetAllCustomizationTypes() const {
    Kinds types;
    for (const auto& kind : customizations) types.push_back(kind->CustomizationType);
    return types;
}

CarCustomizationSO::Kinds CarCustomizationSO::GetAvailableCustomizationTypes(CustomizationTierType tier,
                                                                             CarVariantType variant) const {
    Kinds types = GetAllCustomizationTypes();
    std::erase_if(types, [&](CustomizationType type) {
        // The variant's default and single modification don't count, so a kind whose only epic
        // item is the default is dropped for epic.
        return !std::ranges::count(GetLockedItemsByType(type, variant), tier, &Item::CustomizationTierType);
    });
    return types;
}

CarCustomizationSO::Kinds CarCustomizationSO::GetCustomizationTypesByTier(CustomizationTierType tier) const {
    Kinds types = GetAllCustomizationTypes();
    std::erase_if(types, [&](CustomizationType type) {
        // Items without a tier are already filtered out here, so asking for the tier None gives no
        // kinds at all.
        return !std::ranges::count(GetCustomizationItemsByType(type), tier, &Item::CustomizationTierType);
    });
    return types;
}

void CarCustomizationSO::UnlockItem(CustomizationType type, int id) {
    if (Item* item = GetItem(type, id)) {
        item->IsUnlocked = true;
    } else {
        Log::Warning("Item with ID {} not found for customization type {}", id, NameOf(type));
    }
}

bool CarCustomizationSO::UnlockItems(CustomizationType type, const std::vector<int>& ids) {
    bool isMore = false;
    // The test on the list comes first, so exchange touches listed items only. With item 2 open
    // and 3 locked, the ids 2 and 3 open 3 and answer true; a second call answers false. Ids that
    // no item has are passed over silently.
    for (Item* item : GetItemsByType(type))
        if (std::ranges::count(ids, item->ID) && !std::exchange(item->IsUnlocked, true)) isMore = true;
    return isMore;
}

void CarCustomizationSO::Equip(Item& item) {
    // Compares addresses, so the item must come from this catalogue; another one's would leave the
    // whole kind unequipped.
    for (Item* other : GetItemsByType(item.CustomizationType)) {
        if (other->IsEquipped && other != &item) CustomizationLogger::Log("Unequipped item: {}", other->ID);
        other->IsEquipped = other == &item;
    }
}

void CarCustomizationSO::EquipSingleModificationItem(const LevelData& level, CustomizationType type) {
    Item* item = GetSingleModificationItem(level, type);
    if (!item) return;
    // Equip neither looks at the lock nor changes it, so the item has to be opened here.
    item->IsUnlocked = true;
    Equip(*item);
}

void CarCustomizationSO::ResetPreviewStatuses() {
    for (const auto& kind : customizations) kind->ResetPreviewStatuses();
}

// Writes what the flags say now, so the keys must be those of the car that was loaded last, or one
// car's looks would overwrite another's.
void CarCustomizationSO::SaveCurrentLevelData(
    const Interfaces::ICarCustomizationHolder::SaveKeys& keys) const {
    SavedItems equipped, unlocked, notification;
    for (const auto& kind : customizations) {
        for (const Item* item : kind->GetItems()) {
            if (item->IsEquipped) equipped.push_back(ToSaved(*item));
            if (item->IsUnlocked) unlocked.push_back(ToSaved(*item));
            if (item->NotificationEnabled) notification.push_back(ToSaved(*item));
        }
    }
    SaveSystem::Save(keys.equipped, equipped);
    SaveSystem::Save(keys.unlocked, unlocked);
    SaveSystem::Save(keys.notification, notification);
}

void CarCustomizationSO::LoadCurrentLevelData(const Interfaces::ICarCustomizationHolder::SaveKeys& keys,
                                              CarVariantType variant) {
    const auto equipped = SaveSystem::Load<SavedItems>(keys.equipped);
    const auto unlocked = SaveSystem::Load<SavedItems>(keys.unlocked);
    const auto notification = SaveSystem::Load<SavedItems>(keys.notification);
    for (const auto& kind : customizations) {
        const Item* usual = kind->GetDefaultItem(variant);
        for (Item* item : kind->GetItems()) {
            const SerializableCustomizationItem former{item->ID,
                                                       std::string(NameOf(item->CustomizationType))};
            // Must be settled before ToSaved, which reads it. If item 7 has changed and the
            // unlocked list holds 7, it is former and is looked up as 7; otherwise it is looked up
            // as 107, and an equipped 7 alone doesn't match.
            item->IsFormer = item->HasChanged() && std::ranges::count(unlocked, former) > 0;
            const SerializableCustomizationItem saved = ToSaved(*item);
            item->IsDefaultItem = item == usual;
            // The default is open without being in the save, and the next save writes it into the
            // unlocked list. It isn't equipped for that: the equipped list alone decides there.
            item->IsUnlocked = item == usual || std::ranges::count(unlocked, saved) > 0;
            item->IsEquipped = std::ranges::count(equipped, saved) > 0;
            // Previews aren't saved, so one from the car before must not survive.
            item->IsPreviewed = false;
            item->SetNotification(std::ranges::count(notification, saved) > 0);
        }
    }
}

// A negative stored number reads as 0. The key ends in the catalogue's name, so each car type has
// its own place in the plan.
int CarCustomizationSO::ManipulationId() const { return std::max(0, Preferences::GetInt(ManipulationKey())); }
void CarCustomizationSO::SetManipulationId(int id) { Preferences::Set(ManipulationKey(), id); }

const std::vector<ManipulationData>& CarCustomizationSO::GetCurrentManipulations(
    const Interfaces::IGameSettingsProvider& settings) const {
    // Experiment C shares the list of A, and either of them wins over B.
    return ByChestTable(settings, manipulations, manipulationsChestTierA, manipulationsChestTierB);
}

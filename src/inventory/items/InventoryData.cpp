/*
 * Turns the item table into a catalogue by kind, and tells which things a tab has. LoadExcel fills
 * `items` and silently passes over rows it can't use; Check reads the same rows again and reports
 * them. Check also looks things up in `items`, so LoadExcel has to run before it. The unlocked and
 * notified flags of the tabs are separate from all this and live in Preferences.
 */
#include "inventory/items/InventoryData.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "core/data/events/WeekendEvent.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Items.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/storage/Preferences.h"

namespace InventorySystem {

REGISTER(InventoryData)
INSTALLER(InventoryDataInstaller) { BindAsset<InventoryData>(container, "inventory/Catalogue"); }

namespace {

std::optional<ItemKind> KindOf(const ItemData& row) {
    const std::optional<ItemKind> kind = ItemKind::Named(row.ItemKey);
    // A key that names a thing of another tab counts as no kind, just like an unknown key.
    return kind && kind->tab == row.ItemType ? kind : std::nullopt;
}

auto AttributesOf(const ItemData& row) {
    return std::to_array<StaticAttribute>(
        {{row.StaticAttribute1, row.StaticAttributePercentage1, row.StaticAttributeDuration1},
         {row.StaticAttribute2, row.StaticAttributePercentage2, row.StaticAttributeDuration2},
         {row.StaticAttribute3, row.StaticAttributePercentage3, row.StaticAttributeDuration3}});
}

auto NeededBy(const ItemData& row) {
    // Points into the row instead of copying, so the result must not outlive it.
    return std::to_array<const std::string*>({&row.NeededItem1, &row.NeededItem2, &row.NeededItem3,
                                              &row.NeededItem4, &row.NeededItem5, &row.NeededItem6});
}

bool IsFlagSet(ItemType tab, std::string_view flag) {
    // Only 1 means set; any other number reads as not set.
    return Preferences::GetInt(std::string(NameOf(tab)).append(flag)) == 1;
}
void SetFlag(ItemType tab, std::string_view flag, bool isSet) {
    Preferences::Set(std::string(NameOf(tab)).append(flag), isSet ? 1 : 0);
}

}  // namespace

void InventoryData::LoadExcel() {
    // Loading again starts afresh. Pointers that TabItems gave out before are no longer valid
    // after this.
    items.Clear();
    for (const ItemData& row : excelData->Rows(Tables::ItemData)) {
        const std::optional<ItemKind> kind = KindOf(row);
        // Of two rows with the same kind the first one wins.
        if (!kind || items.Contains(*kind)) continue;
        BaseInventoryItem& item = items[*kind];
        item.SpecificItemType = *kind;
        item.ItemName = row.ItemName;
        item.Description = row.ItemDescription;
        item.Tier = row.ItemTier;
        item.EventType = row.EventType;
        for (const StaticAttribute& attribute : AttributesOf(row))
            if (attribute.Type != StaticAttributeType::None) item.StaticAttributes.push_back(attribute);
        for (const std::string* needed : NeededBy(row)) {
            const std::optional<ItemKind> neededKind = ItemKind::Named(*needed);
            // Only things of the same tab can be needed; other names, and empty ones, are dropped
            // here.
            if (neededKind && neededKind->tab == kind->tab) item.NeededItems.push_back(*neededKind);
        }
    }
}

void InventoryData::Check(const TableCheck& check) const {
    std::set<ItemKind> known;
    // Collected in a pass of its own, because a row further down may be the one that gives a type
    // its duration.
    std::set<StaticAttributeType> lasting;
    for (const ItemData& row : excelData->Rows(Tables::ItemData))
        for (const StaticAttribute& attribute : AttributesOf(row))
            if (attribute.Duration > 0) lasting.insert(attribute.Type);
    for (const ItemData& row : excelData->Rows(Tables::ItemData)) {
        const std::optional<ItemKind> kind = KindOf(row);
        check.That(kind.has_value(), &row, "ItemKey", "the tab has no such thing");
        // The insert fails for a kind that an earlier row had. Rows without a kind were reported
        // just above and pass here.
        check.That(!kind || known.insert(*kind).second, &row, "ItemKey", "it is there already");
        int number = 0;
        for (const auto& [type, percentage, duration] : AttributesOf(row)) {
            const std::string field = fmt::format("StaticAttribute{}", ++number);
            check.That(percentage >= 0 && duration >= 0, &row, field,
                       "chances and durations must not be negative");
            // Both or neither: None with 0 passes, while a name with 0 or None with 5 is reported.
            check.That((type != StaticAttributeType::None) == (percentage != 0), &row, field,
                       "an attribute needs its name and its chance");
            // A type lasts either everywhere or nowhere: if one row gives it 10 seconds, a row
            // that gives it 0 is reported.
            check.That(duration > 0 || !lasting.contains(type), &row, field,
                       "it lasts some seconds on other things");
        }
        for (const std::string* needed : NeededBy(row)) {
            const std::optional<ItemKind> neededKind = ItemKind::Named(*needed);
            // Looks in `items`, which is complete by now, so a thing may need one from a later
            // row.
            const bool isKnown = neededKind && neededKind->tab == row.ItemType && items.Contains(*neededKind);
            check.That(needed->empty() || *needed == "None" || isKnown, &row, "NeededItem1",
                       "the tab has no " + *needed);
        }
    }
    std::set<ItemType> tabs;
    // Only tabs that have some valid row are asked for weekend things.
    for (const ItemKind& kind : known) tabs.insert(kind.tab);
    tabs.erase(ItemType::AccessoriesTab);  // comes from the dungeon
    for (const WeekendEvent* weekend : WeekendEvent::All()) {
        for (const ItemType tab : tabs) {
            // One mythic thing for each pair of tab and weekend event is enough.
            const bool hasThing = std::ranges::any_of(TabItems(tab), [&](const BaseInventoryItem* item) {
                return item->Tier == ItemTierType::MYTHIC && item->EventType == weekend->event;
            });
            check.That(hasThing, &excelData->Rows(Tables::ItemData), "EventType",
                       fmt::format("the {} has no mythic thing of {}", NameOf(tab), NameOf(weekend->event)));
        }
    }
}

std::vector<const BaseInventoryItem*> InventoryData::TabItems(ItemType tab) const {
    std::vector<const BaseInventoryItem*> found;
    for (const auto& [kind, item] : items)
        if (kind.tab == tab) found.push_back(&item);
    return found;
}

// The flags are stored by the tab's name, so renaming a tab would lose sight of what was saved.
bool InventoryData::IsUnlocked(ItemType tab) { return IsFlagSet(tab, "IsUnlocked"); }
void InventoryData::SetUnlocked(ItemType tab, bool isUnlocked) { SetFlag(tab, "IsUnlocked", isUnlocked); }
bool InventoryData::IsNotified(ItemType tab) { return IsFlagSet(tab, "Notify"); }
void InventoryData::SetNotified(ItemType tab, bool isNotified) { SetFlag(tab, "Notify", isNotified); }

}  // namespace InventorySystem

/*
 * Keeps the driver's items in one list and the worn ones in a map by tab, and serves the rest of
 * the game over the inventory hub. OnEnabled binds the handlers, then loads the items and after
 * them the worn set, which is saved as IDs and resolved against the list. A change is made in
 * memory, saved, and then announced so that displays refresh. An owned item carries its own state,
 * while name, tier and attributes come from the catalogue item of its kind.
 */
#include "inventory/InventoryManager.h"

#include <algorithm>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/save/SaveSystem.h"
#include "inventory/InventoryLogger.h"
#include "inventory/copilot/CoPilotSettings.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"

using Managers::SaveSystem;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

REGISTER(InventoryManager)

namespace {

// Sets the order in which tabs are loaded and listed. A tab missing here would not be loaded by
// LoadInventory, nor would its worn item count for attributes and power.
constexpr auto allTabs = {ItemType::HatTab,    ItemType::OutfitTab, ItemType::AccessoriesTab,
                          ItemType::GlovesTab, ItemType::ShoesTab,  ItemType::CharmsTab};
constexpr const char* equippedKey = "EquippedItems";
constexpr const char* logsKey = "InventoryLogsEnabled";

// The tab's name is part of the key, so after a change of name the items saved under the old key
// would not be found.
std::string KeyOf(ItemType tab) { return "PlayerInventory_" + std::string(NameOf(tab)); }

// Stored for the next start, when OnEnabled reads it, and applied to the running game at once.
void EnableLogs(bool enabled) {
    Preferences::Set(logsKey, enabled ? 1 : 0);
    InventoryLogger::IsLoggingEnabled = enabled;
}

}  // namespace

/// What saves hold of a tab's worn thing.
struct EquippedItemData {
    // Does not decide the slot on loading: LoadEquippedItems finds the item by its ID and takes
    // the tab from the item itself.
    ItemType TabType{};
    std::string UniqueID;
    FIELDS(TabType, UniqueID)
    SAVED_AS("InventorySystem::EquippedItemData")
};

void InventoryEventManager::NotifyInventoryOpenButton() {
    // Stored before the event, so a listener that reads the preference finds it set.
    Preferences::Set("InventoryOpenButtonNotify", 1);
    InventoryButtonNotified();
}

void InventoryManager::OnEnabled() {
    AnswerQuestions();
    Listen(InventoryHub::LoadTabInventory, &InventoryManager::LoadTabInventory);
    Listen(InventoryHub::LoadInventory, &InventoryManager::LoadInventory);
    Listen(InventoryHub::SaveTabInventory, &InventoryManager::SaveTabInventory);
    Listen(InventoryHub::AddItem, &InventoryManager::AddItemToInventory);
    Listen(InventoryHub::RemoveItemFromInventory, &InventoryManager::RemoveItemFromInventory);
    Listen(InventoryHub::EquipItem, &InventoryManager::EquipItem);
    Listen(InventoryHub::RemoveEquippedItem, &InventoryManager::RemoveEquippedItem);
    Listen(InventoryHub::UnlockTab, &InventoryManager::UnlockTab);
    Listen(InventoryHub::LockTab, [](ItemType tab) { InventoryData::SetUnlocked(tab, false); });
    Listen(InventoryHub::NotifyTab, [](ItemType tab) { InventoryData::SetNotified(tab, true); });
    Listen(InventoryHub::QuietTab, [](ItemType tab) { InventoryData::SetNotified(tab, false); });
    Listen(InventoryHub::OnInventoryOpened, [] { InventoryHub::UpdateInventoryVisuals(); });
    Listen(InventoryHub::CloseInventory, [] { InventoryHub::OnInventoryClosed(); });
    Listen(InventoryHub::AddAllItems, &InventoryManager::AddAllItems);
    Listen(Managers::EventManager::StartGame, &InventoryManager::UnlockReachedTabs);

    // Set before loading, so that warnings about the saved items already follow the developer's
    // choice.
    InventoryLogger::IsLoggingEnabled = Preferences::GetInt(logsKey) == 1;
    // The items must be loaded first: the worn set is looked up in PlayerInventory, and in an
    // empty list no ID would be found.
    LoadInventory();
    LoadEquippedItems();
}

// Binds the questions that return a value, apart from the orders in OnEnabled. None of these
// handlers changes what is owned or worn.
void InventoryManager::AnswerQuestions() {
    Listen(InventoryHub::GetPlayerInventory, &InventoryManager::GetPlayerInventory);
    Listen(InventoryHub::GetItemsByTab, &InventoryManager::GetItemsByTab);
    Listen(InventoryHub::GetTabItemsWithBaseItems, &InventoryManager::GetTabItemsWithBaseItems);
    Listen(InventoryHub::GetAvailableInstances, &InventoryManager::GetAvailableInstances);
    Listen(InventoryHub::GetAvailableRequiredItems, &InventoryManager::GetAvailableRequiredItems);
    Listen(InventoryHub::GetInventoryMaxItemLevel, &InventoryManager::GetInventoryMaxLevelItem);
    Listen(InventoryHub::GetEquipedItem, &InventoryManager::GetEquippedItem);
    Listen(InventoryHub::IsItemEquiped, &InventoryManager::IsItemEquipped);
    Listen(InventoryHub::GetPlayerEquipedItemsStaticAttributes,
           &InventoryManager::GetPlayersEquipedStaticAttributes);
    Listen(InventoryHub::GetPlayerEquipedItemsDynamicAttribute,
           &InventoryManager::GetPlayersOverallDynamicAttributesValue);
    Listen(InventoryHub::GetPlayersEquipedItemsPower, &InventoryManager::GetPlayersEquipedItemsPower);
    Listen(InventoryHub::GetBaseItem, &InventoryManager::GetBaseItem);
    Listen(InventoryHub::GetBaseItems, [this](ItemType tab) { return inventoryData->TabItems(tab); });
    Listen(InventoryHub::GetBaseItemFromEnum,
           [this](const ItemKind& kind) { return inventoryData->Find(kind); });
    // The written return type makes the answer a pointer to const, so whoever asks can read the
    // data but not change it.
    Listen(InventoryHub::GetItemUpgradeData,
           [this]() -> const ItemUpgradeData* { return itemUpgradeData.Get(); });
    Listen(InventoryHub::GetTutorialItem, &InventoryManager::GetTutorialItem);
    // The chest tells which event a MYTHIC item has to belong to. The dungeon's question below
    // passes no event and so draws from the whole tier.
    Listen(InventoryHub::GetRandomItemByTier, [this](ItemType tab, ItemTierType tier, ChestType chest) {
        return GetRandomItem(tab, tier, UIUtils::ConvertChestTypeToEventType(chest));
    });
    Listen(InventoryHub::GetRandomItemByTierForDungeon,
           [this](ItemType tab, ItemTierType tier) { return GetRandomItem(tab, tier, {}); });
    Listen(InventoryHub::IsTabUnlocked, [](ItemType tab) { return InventoryData::IsUnlocked(tab); });
    Listen(InventoryHub::IsTabNotified, [](ItemType tab) { return InventoryData::IsNotified(tab); });
    Listen(InventoryHub::GetAvailableTabs, &InventoryManager::GetAvailableTabs);
    Listen(InventoryHub::GetTabUnlockDescription, &InventoryManager::GetTabUnlockDescription);
}

void InventoryManager::OnStarted() {
    // These three tabs open without a condition. Hat and accessories depend on progress and go
    // through UnlockReachedTabs.
    for (const ItemType tab : {ItemType::OutfitTab, ItemType::GlovesTab, ItemType::ShoesTab}) UnlockTab(tab);
    UnlockReachedTabs();
    InventoryHub::UpdateInventoryVisuals();
    InventoryHub::LoadCoPilots();
    InventoryHub::OnAttributesUpdated();
    TellAccessory();
    PipwhistleAPI::AddDebugMethod(
        "Enable Inventory Logs", [] { EnableLogs(true); }, "");
    PipwhistleAPI::AddDebugMethod(
        "Disable Inventory Logs", [] { EnableLogs(false); }, "");
    // The callback may be called when this component is gone, so it holds a Ref and tests it
    // instead of using a bare this.
    PipwhistleAPI::AddDebugMethod(
        "List Player Inventory",
        [me = Ref(this)] {
            if (me) me->ListPlayerInventory();
        },
        "");
}

// What he owns.

void InventoryManager::LoadInventory() {
    for (const ItemType tab : allTabs) LoadTabInventory(tab);
}

// Merges the save into the list instead of replacing the list. An item already in memory is
// updated in place, so that EquippedItems and PlayerInventory go on sharing it. With A and B in
// memory and A and C in the save, A is updated, B stays and C is added.
void InventoryManager::LoadTabInventory(ItemType tab) {
    // IsMaximized is worked out anew below and not taken from the save: at a limit of 100, 100 XP
    // sets it and 99 clears it. An item that the catalogue lacks keeps its saved flag and stays
    // owned.
    auto saved = SaveSystem::LoadSoundItems<OwnedItem>(KeyOf(tab));
    // The loops below use each item without a null check, so empty entries have to go first, along
    // with items of other tabs.
    std::erase_if(saved, [tab](const OwnedItem& item) { return !item || item->TabType() != tab; });
    // Where a tier ends may have changed since: what is beyond must not use up others for nothing.
    for (const OwnedItem& item : saved)
        if (const BaseInventoryItem* base = GetBaseItem(item))
            item->IsMaximized = item->CurrentExp >= itemUpgradeData->GetMaxCumulativeExp(base->Tier);
        else
            InventoryLogger::LogWarning("The player owns {}, which the catalogue no longer has",
                                        item->Kind().Name());
    for (const OwnedItem& item : PlayerInventory) {
        const auto same = std::ranges::find(saved, item->UniqueID, &BaseInventoryInstanceItem::UniqueID);
        if (item->TabType() != tab || same == saved.end()) continue;
        item->UpdatePropertiesFrom(**same);
        // Taken out once it is matched, or the insertion below would add the same item a second
        // time.
        saved.erase(same);
    }
    PlayerInventory.insert(PlayerInventory.end(), saved.begin(), saved.end());
}

void InventoryManager::SaveTabInventory(ItemType tab) const {
    // Writes the tab as a whole, so an item that has left PlayerInventory also leaves the save.
    SaveSystem::Save(KeyOf(tab), GetItemsByTab(tab));
    InventoryLogger::Log("{} inventory saved.", NameOf(tab));
}

void InventoryManager::AddItemToInventory(ItemType tab, int value) {
    const ItemKind kind{tab, value};
    const BaseInventoryItem* base = inventoryData->Find(kind);
    // A kind unknown to the catalogue is refused before anything is changed or saved.
    if (!base) return InventoryLogger::LogWarning("Item not found in {}: {}", NameOf(tab), value);
    // The ID tells two items of the same kind apart, in the save and in the check for what is
    // worn.
    const OwnedItem item = BaseInventoryInstanceItem::Make(kind, random->UniqueId());
    item->IsBlueprint = base->IsBlueprint();
    // Asked before the item joins the list, or it would find itself. The first of its kind gets
    // the mark; a second one, while the first is still owned, does not.
    item->Notify = GetAvailableInstances(kind).empty();
    PlayerInventory.push_back(item);
    SaveTabInventory(tab);
    InventoryLogger::Log("{} item added: {}, ID: {}", NameOf(tab), base->ItemName, item->UniqueID);
    if (item->Notify) InventoryData::SetNotified(tab, true);
    InventoryHub::NotifyInventoryOpenButton();
    InventoryHub::UpdateInventoryVisuals();
}

// Leaves EquippedItems alone; taking a thing off is the work of RemoveEquippedItem.
void InventoryManager::RemoveItemFromInventory(const OwnedItem& item) {
    if (std::erase(PlayerInventory, item) == 0)
        return InventoryLogger::LogWarning("Item not found in inventory: {}", item ? item->UniqueID : "none");
    SaveTabInventory(item->TabType());
}

std::vector<OwnedItem> InventoryManager::GetItemsByTab(ItemType tab) const {
    std::vector<OwnedItem> found;
    std::ranges::copy_if(PlayerInventory, std::back_inserter(found),
                         [tab](const OwnedItem& item) { return item->TabType() == tab; });
    return found;
}

// Items without a catalogue entry are left out, so both halves of each pair are set.
std::vector<ItemWithBase> InventoryManager::GetTabItemsWithBaseItems(ItemType tab) const {
    std::vector<ItemWithBase> found;
    for (const OwnedItem& item : GetItemsByTab(tab))
        if (const BaseInventoryItem* base = GetBaseItem(item)) found.emplace_back(item, base);
    return found;
}

// Goes by kind alone, so a worn item counts as available too.
std::vector<OwnedItem> InventoryManager::GetAvailableInstances(const ItemKind& kind) const {
    std::vector<OwnedItem> found;
    std::ranges::copy_if(PlayerInventory, std::back_inserter(found),
                         [&kind](const OwnedItem& item) { return item->Kind() == kind; });
    return found;
}

OrderedMap<ItemKind, bool> InventoryManager::GetAvailableRequiredItems(
    const BaseInventoryItem& blueprint) const {
    OrderedMap<ItemKind, int> left;
    for (const OwnedItem& item : PlayerInventory) left[item->Kind()]++;
    // What is needed twice is there when both are.
    OrderedMap<ItemKind, bool> available;
    // Tests the count before lowering it, and a later entry of the same kind overwrites the
    // earlier answer. With one owned and two needed, the first round gives true and leaves 0, the
    // second gives false, so the kind ends as missing.
    for (const ItemKind& needed : blueprint.NeededItems) available[needed] = left[needed]-- > 0;
    return available;
}

int InventoryManager::GetInventoryMaxLevelItem() const {
    // An empty inventory answers 1 and not 0.
    int highest = 1;
    for (const OwnedItem& item : PlayerInventory) highest = std::max(highest, item->Level);
    return highest;
}

void InventoryManager::AddAllItems() {
    // These two tabs normally wait for progress, so they are opened first. Then one of each
    // catalogue item is added on top of what is already owned, each through the usual path with
    // its save and events.
    UnlockTab(ItemType::HatTab);
    UnlockTab(ItemType::AccessoriesTab);
    for (const ItemType tab : allTabs)
        for (const BaseInventoryItem* item : inventoryData->TabItems(tab))
            AddItemToInventory(tab, item->SpecificItemType.value);
}

// Writes to the general log and not through InventoryLogger, so the list appears even while the
// inventory's logs are switched off.
void InventoryManager::ListPlayerInventory() const {
    if (PlayerInventory.empty()) Log::Info("Inventory is empty.");
    for (const OwnedItem& item : PlayerInventory)
        Log::Info("{}{}, level {}, {} XP, ID: {}", item->Kind().Name(), item->IsBlueprint ? " blueprint" : "",
                  item->Level, item->CurrentExp, item->UniqueID);
}

// What he wears.

void InventoryManager::LoadEquippedItems() {
    // Without a saved set the current one is left as it is, not cleared.
    if (!SaveSystem::Has(equippedKey)) return;
    EquippedItems.Clear();
    for (const EquippedItemData& saved : SaveSystem::LoadSoundItems<EquippedItemData>(equippedKey)) {
        // An ID that nobody owns any more leaves its slot empty. One that is found puts the same
        // object into the map as in the list, so a later change to the item shows in both.
        const auto item =
            std::ranges::find(PlayerInventory, saved.UniqueID, &BaseInventoryInstanceItem::UniqueID);
        if (item != PlayerInventory.end())
            EquippedItems[(*item)->TabType()] = *item;
        else
            InventoryLogger::LogWarning("Equipped item with ID {} not found in PlayerInventory.",
                                        saved.UniqueID);
    }
}

void InventoryManager::SaveEquippedItems() const {
    std::vector<EquippedItemData> saved;
    // Reads the ID without a null check. That holds because EquipItem turns null away, as
    // GetBaseItem finds nothing for it, and loading takes its items from PlayerInventory.
    for (const auto& [tab, item] : EquippedItems) saved.push_back({tab, item->UniqueID});
    SaveSystem::Save(equippedKey, saved);
    InventoryLogger::Log("Equipped items saved.");
}

// The slot comes from the catalogue item and not from the tab passed in. What was worn there is
// replaced in the map and stays in the inventory.
void InventoryManager::EquipItem(ItemType /*tab on the screen*/, const OwnedItem& item) {
    const BaseInventoryItem* base = GetBaseItem(item);
    if (!base) return InventoryLogger::LogError("Base item not found.");
    const ItemType tab = base->TabType();
    EquippedItems[tab] = item;
    InventoryLogger::Log("Equipped {} to {}", base->ItemName, NameOf(tab));
    // Saving and events follow the change of the map, so a listener that asks back over the hub
    // gets the new item.
    SaveEquippedItems();
    TellAccessory();
    InventoryHub::UpdateEquipedItemsAreaDisplay(tab, item, *base);
    InventoryHub::UpdateInventoryVisuals();
    InventoryHub::OnAttributesUpdated();
}

void InventoryManager::RemoveEquippedItem(ItemType tab) {
    // An empty slot ends here, with no save and no events.
    if (!EquippedItems.Erase(tab))
        return InventoryLogger::LogWarning("No equipped item found for tab: {}", NameOf(tab));
    SaveEquippedItems();
    TellAccessory();
    InventoryHub::UpdateInventoryVisuals();
    InventoryHub::OnEquipedItemRemoved(tab);
    InventoryHub::OnAttributesUpdated();
}

// Returns either both halves or neither: an item whose kind has left the catalogue counts as
// nothing worn.
ItemWithBase InventoryManager::GetEquippedItem(ItemType tab) const {
    const OwnedItem& item = EquippedItems.Get(tab);
    const BaseInventoryItem* base = item ? GetBaseItem(item) : nullptr;
    return base ? ItemWithBase(item, base) : ItemWithBase();
}

// The pairs are complete, so the sums below use the base without a check.
std::vector<ItemWithBase> InventoryManager::GetEquippedItems() const {
    std::vector<ItemWithBase> worn;
    for (const ItemType tab : allTabs)
        if (const ItemWithBase item = GetEquippedItem(tab); item.first) worn.push_back(item);
    return worn;
}

// Compares IDs and not kinds, so a second item of the same kind does not pass for the worn one. An
// empty slot or a null item gives false.
bool InventoryManager::IsItemEquipped(const OwnedItem& item, const BaseInventoryItem& base) const {
    const OwnedItem& worn = EquippedItems.Get(base.TabType());
    return item && worn && worn->UniqueID == item->UniqueID;
}

// Joins the lists without merging them: an attribute that two worn things share appears twice.
std::vector<StaticAttribute> InventoryManager::GetPlayersEquipedStaticAttributes() const {
    std::vector<StaticAttribute> all;
    for (const auto& [item, base] : GetEquippedItems())
        all.insert(all.end(), base->StaticAttributes.begin(), base->StaticAttributes.end());
    return all;
}

float InventoryManager::GetPlayersOverallDynamicAttributesValue() const {
    float sum = 0;
    for (const auto& [item, base] : GetEquippedItems())
        sum += itemUpgradeData->GetDynamicAttributeForTier(*item, *base);
    return sum;
}

// Tier alone counts, not level or experience. Two worn things with tier values of 10 and 30 give
// 40.
int InventoryManager::GetPlayersEquipedItemsPower() const {
    int power = 0;
    for (const auto& [item, base] : GetEquippedItems())
        power += CoPilotSettings::Instance().GetTierValue(base->Tier);
    return power;
}

// Called at the start and after each change of the worn set, to keep the parameter in step with
// it. An empty slot is told as None.
void InventoryManager::TellAccessory() {
    const BaseInventoryItem* accessory = GetEquippedItem(ItemType::AccessoriesTab).second;
    drAcsTier->SetValue(accessory ? std::string(NameOf(accessory->Tier)) : "None");
}

// What there is.

const BaseInventoryItem* InventoryManager::GetBaseItem(const OwnedItem& item) const {
    return item ? inventoryData->Find(item->Kind()) : nullptr;
}

// Gives null, with an error in the log, if the tab has nothing that fits.
const BaseInventoryItem* InventoryManager::GetRandomItem(ItemType tab, ItemTierType tier,
                                                         std::optional<EventTypes> event) const {
    std::vector<const BaseInventoryItem*> candidates = inventoryData->TabItems(tab);
    std::erase_if(candidates, [&](const BaseInventoryItem* item) {
        // The event matters for MYTHIC alone. A RARE request takes any RARE item of the tab even
        // when an event is given, while a MYTHIC one with an event takes just the items of that
        // event.
        const bool isOfEvent = tier != ItemTierType::MYTHIC || !event || item->EventType == *event;
        return item->Tier != tier || !isOfEvent;
    });
    if (!candidates.empty()) return random->Pick(candidates);
    InventoryLogger::LogError("No items found with tier type: {} in tab: {}", NameOf(tier), NameOf(tab));
    return nullptr;
}

std::pair<const BaseInventoryItem*, const BaseInventoryItem*> InventoryManager::GetTutorialItem() const {
    // Changing the name of either kind means changing it here as well.
    return {inventoryData->Find(*ItemKind::Named("Outfit12")),
            inventoryData->Find(*ItemKind::Named("Shoes16"))};
}

// Tabs.

void InventoryManager::UnlockTab(ItemType tab) {
    InventoryData::SetUnlocked(tab, true);
    InventoryHub::OnTabUnlocked();
}

/// A car opens them when it is unlocked. Who got it on another device, or before there were tabs, has them
/// too.
void InventoryManager::UnlockReachedTabs() {
    for (const ItemType tab : {ItemType::HatTab, ItemType::AccessoriesTab}) {
        if (InventoryData::IsUnlocked(tab)) continue;
        // The condition is the lowest car that opens the tab: at 12, a highest car of 12 is enough
        // and 11 is not. A skipped tutorial opens both tabs at any car.
        if (gameSettings->IsTutorialSkipped() ||
            reachedMaxLevelID->Value() >= tutorialCondition->GetDriverTabConditionValue(tab))
            UnlockTab(tab);
    }
}

std::vector<ItemType> InventoryManager::GetAvailableTabs() const {
    std::vector<ItemType> open;
    std::ranges::copy_if(allTabs, std::back_inserter(open), InventoryData::IsUnlocked);
    return open;
}

std::string InventoryManager::GetTabUnlockDescription(ItemType tab) const {
    // A text written for the tab wins. Otherwise the number comes from the same condition that
    // UnlockReachedTabs checks, so the text agrees with the rule.
    if (const std::string* text = inventoryData->UnlockDescriptions.Find(tab)) return *text;
    return Text::Format("UNLOCKS AT CAR {0}", tutorialCondition->GetDriverTabConditionValue(tab));
}

}  // namespace InventorySystem

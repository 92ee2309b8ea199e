#pragma once
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/data/OrderedMap.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/time/TimeSpan.h"

namespace InventorySystem {

enum class ChestDropType;
enum class ChestType;
enum class ItemTierType;
enum class ItemType;
enum class StaticAttributeTriggerCondition;
enum class StaticAttributeType;
class BaseInventoryItem;
class ItemUpgradeData;
struct BaseInventoryInstanceItem;
struct CoPilotData;
struct ItemKind;
struct StaticAttribute;
struct StaticAttributeTriggerResponse;

/// A thing that somebody owns. Who shows it keeps it, even when it has been used up meanwhile.
using OwnedItem = std::shared_ptr<BaseInventoryInstanceItem>;
/// A thing with its entry in the catalogue. Both are none, or neither.
using ItemWithBase = std::pair<OwnedItem, const BaseInventoryItem*>;

/// How long a co-pilot still helps, how long all rest after that, and how long an ad could bring him back.
struct CoPilotTimes {
    std::optional<TimeSpan> active, cooldown, extraTime;  // none of what isn't so now
};

PER_GAME_BEGIN

/// Where the driver's inventory meets the rest of the game, and where its own parts meet.
class InventoryEventManager {
    using Base = const BaseInventoryItem&;
    using Item = const OwnedItem&;

public:
    // What the driver owns and wears, for the manager to do.

    inline static Event<ItemType> LoadTabInventory;  // before a tab is listed: what is saved holds
    inline static Event<> LoadInventory;
    inline static Event<ItemType> SaveTabInventory;
    inline static Event<ItemType, int> AddItem;  // tab, which of its items
    inline static Event<> AddAllItems;
    inline static Event<Item> RemoveItemFromInventory;
    inline static Event<ItemType, Item> EquipItem;
    inline static Event<ItemType> RemoveEquippedItem;

    inline static Provider<std::vector<OwnedItem>()> GetPlayerInventory;
    inline static Provider<std::vector<OwnedItem>(ItemType)> GetItemsByTab;
    inline static Provider<std::vector<ItemWithBase>(ItemType)> GetTabItemsWithBaseItems;
    inline static Provider<std::vector<OwnedItem>(const ItemKind&)> GetAvailableInstances;
    inline static Provider<ItemWithBase(ItemType)> GetEquipedItem;
    inline static Provider<bool(Item, Base)> IsItemEquiped;
    inline static Provider<int()> GetInventoryMaxItemLevel{1};
    inline static Provider<int()> GetPlayersEquipedItemsPower;  // as co-pilots are measured
    inline static Provider<std::vector<StaticAttribute>()> GetPlayerEquipedItemsStaticAttributes;
    inline static Provider<float()> GetPlayerEquipedItemsDynamicAttribute;  // percent of income on top

    // The catalogue.

    inline static Provider<std::vector<const BaseInventoryItem*>(ItemType)> GetBaseItems;
    inline static Provider<const BaseInventoryItem*(Item)> GetBaseItem;
    inline static Provider<const BaseInventoryItem*(const ItemKind&)> GetBaseItemFromEnum;
    inline static Provider<const ItemUpgradeData*()> GetItemUpgradeData;
    /// Which of the things that a blueprint needs are there.
    inline static Provider<OrderedMap<ItemKind, bool>(Base)> GetAvailableRequiredItems;
    inline static Provider<const BaseInventoryItem*(ItemType, ItemTierType, ChestType)> GetRandomItemByTier;
    inline static Provider<const BaseInventoryItem*(ItemType, ItemTierType)> GetRandomItemByTierForDungeon;
    /// What the first chest holds. Either may be none.
    inline static Provider<std::pair<const BaseInventoryItem*, const BaseInventoryItem*>()> GetTutorialItem;

    // What has happened to things.

    inline static Event<> UpdateInventoryVisuals;
    inline static Event<> ClearInventoryVisuals;                              // a panel lists other things
    inline static Event<ItemType, Item, Base> UpdateEquipedItemsAreaDisplay;  // another one is worn
    inline static Event<ItemType> OnEquipedItemRemoved;
    inline static Event<Item, Base> OnItemForged;
    inline static Event<Item, Base> OnItemUpgraded;

    // Tabs.

    inline static Event<ItemType> UnlockTab;
    inline static Event<ItemType> LockTab;  // spare
    inline static Event<> OnTabUnlocked;
    inline static Event<ItemType> NotifyTab;
    inline static Event<ItemType> QuietTab;

    inline static Provider<bool(ItemType)> IsTabUnlocked;
    inline static Provider<bool(ItemType)> IsTabNotified;
    inline static Provider<std::vector<ItemType>()> GetAvailableTabs;
    inline static Provider<std::string(ItemType)> GetTabUnlockDescription;

    // The driver's screen.

    inline static Event<> OpenInventory;
    inline static Event<> CloseInventory;
    inline static Event<> OnInventoryOpened;
    inline static Event<> OnInventoryClosed;
    inline static Event<ItemType> ActivateTab;
    inline static Event<Item, Base> OnInventoryItemSelected;
    inline static Event<Item, Base> OnBlueprintItemSelected;
    inline static Event<Item, Base> OnUpgradeAreaOpened;
    inline static Event<Item, Base> OpenForgeItemInfoPanel;
    inline static Event<ItemTierType, bool> SetSalvageStatusByRarity;  // spare
    inline static Event<float, const std::vector<StaticAttribute>&> OpenEquipedItemsAttributesInfoPanel;
    inline static Event<ItemType> OpenLockedTabInfoPanel;  // spare
    inline static Event<> InventoryButtonNotified;
    inline static Event<> PlayerNameChanged;

    inline static Provider<ItemType()> GetCurrentTab;

    /// The button that opens the inventory says that there is something new, until it is pressed.
    static void NotifyInventoryOpenButton();

    // Co-pilots. One of those on offer can be invited for a while, by his `ID`.

    inline static Event<> LoadCoPilots;
    inline static Event<> RefreshCoPilots;  // others are on offer
    inline static Event<const std::string&> InviteCoPilot;
    inline static Event<> OnCoPilotInvited;
    inline static Event<> OnCoPilotReadyToInvite;
    inline static Event<std::optional<TimeSpan>, std::optional<TimeSpan>>
        OnCoPilotTimeChanged;  // left, of help and rest
    inline static Event<> CoPilotOnActiveTimeEndedAfterExtraTime;
    inline static Event<> CoPilotOnCooldownEnded;  // spare
    /// For some seconds after his time an ad brings him back.
    inline static Event<bool> OnExtraTimeAvailableStateChanged;
    inline static Event<std::optional<TimeSpan>> OnAvailableExtraTimeCooldownTimeChanged;
    /// From the click until the ad has ended, those seconds wait.
    inline static Event<bool> HoldExtraTime;
    /// For the ad, whenever it ends. By then others may be on offer: he comes back all the same.
    inline static Event<const CoPilotData&> ExtendActiveTime;
    inline static Event<const CoPilotData&> BringCoPilotBack;

    inline static Provider<std::vector<CoPilotData>()> GetCoPilots;
    inline static Provider<std::optional<CoPilotData>()> GetInvitedCoPilot;
    inline static Provider<bool()> IsCoPilotReadyToInvite;
    inline static Provider<CoPilotTimes()> GetCoPilotTimes;
    inline static Provider<std::vector<StaticAttribute>(const CoPilotData&)>
        GetCoPilotEquipedItemsStaticAttributes;
    inline static Provider<float(const CoPilotData&)> GetCoPilotEquipedItemsDynamicAttribute;
    inline static Provider<std::vector<StaticAttribute>()> GetInvitedCoPilotEquipedItemsStaticAttributes;
    inline static Provider<float()> GetInvitedCoPilotEquipedItemsDynamicAttribute;

    // Their panels.

    inline static Event<> OpenCopilotInvitePanel;
    inline static Event<const CoPilotData&> OpenCoPilotCharacterInventory;
    inline static Event<Item, Base> OpenCoPilotItemInfoPanel;  // spare
    inline static Event<float, const std::vector<StaticAttribute>&>
        CoPilotOpenEquipedItemsAttributesInfoPanel;  // spare
    inline static Event<> OnCoPilotInventoryOpened;
    inline static Event<> OnCoPilotInventoryClosed;
    inline static Event<const CoPilotData&> DisplayItemsOnCoPilotCharacter;

    inline static Provider<bool()> IsCoPilotInvitePanelOpen;

    // What things and co-pilots do for the car. `AttributesTriggerManager` asks for attributes that fire.

    inline static Event<> OnAttributesUpdated;                             // others may hold now
    inline static Event<const StaticAttribute&> OnStaticAttributeStarted;  // spare
    inline static Event<const StaticAttributeTriggerResponse&> OnActiveStaticAttributeUpdated;
    inline static Event<const StaticAttribute&> OnStaticAttributeExpired;  // spare
    inline static Event<StaticAttributeType> ForceTriggerStaticAttribute;
    inline static Event<> ExpireAllAttributes;

    inline static Provider<std::vector<StaticAttribute>()> GetOverallStaticAttributes;
    inline static Provider<float()> GetOverallDynamicAttribute;  // percent of income on top
    inline static Provider<std::vector<StaticAttributeTriggerResponse>(StaticAttributeTriggerCondition)>
        TriggerStaticAttribute;  // spare

    // The driver's chests. Which, where it is from, whether its first items follow a script.

    inline static Event<ChestType, ChestDropType, bool> AddChestToQueue;
    inline static Event<ChestType, ChestDropType, bool>
        AddChestToQueueFirst;                                       // spare; before those of its kind
    inline static Event<ChestType, ChestDropType, bool> OpenChest;  // at once, without the queue
    inline static Event<> ActivateChestQueue;                       // opens the first
    inline static Event<> OpenDoubledChest;                         // once more what has just opened
    inline static Event<bool> ActivateAllChestOpen;  // opens all; whether they are copies of double chests
    inline static Event<> ChestQueueUpdated;
    inline static Event<ChestType, bool> ChestFlyCompleted;  // which, whether it was the last
    // Its items, which, whether it held one more, whether it opens twice.
    inline static Event<const std::vector<const BaseInventoryItem*>&, ChestType, bool, bool> OnChestOpened;
    // All items, how many of them each chest had, and whether it held one more.
    inline static Event<const std::vector<const BaseInventoryItem*>&, const std::vector<int>&,
                        const std::vector<bool>&>
        OnAllChestsOpened;
    inline static Event<> ClearExtraChests;
    inline static Event<> ChestPreOpenPanelClosed;  // spare

    inline static Provider<bool()> HasChestQueue;
    inline static Provider<int()> GetQueuedChestCount;
    inline static Provider<ChestType()> GetHighestTierInQueue;
    inline static Provider<ChestType()> GetCurrentTierInQueue;  // spare
    inline static Provider<bool(ChestType, ChestType)> IsTierHigher;
    inline static Provider<bool()> HasExtraChest;
    inline static Provider<std::vector<ChestType>()>
        GetExtraChests;                             // spare; of double chests, when all were opened
    inline static Provider<bool()> IsChestOpening;  // spare
    inline static Provider<float(ChestType, ItemTierType)> GetDropRateByTier;  // percent
};

PER_GAME_END

}  // namespace InventorySystem

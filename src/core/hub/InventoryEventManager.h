#pragma once
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace InventorySystem {

enum class ChestDropType;
enum class ChestType;
enum class ItemTierType;
enum class ItemType;
enum class StaticAttributeTriggerCondition;
enum class StaticAttributeType;
class BaseInventoryItem;
struct BaseInventoryInstanceItem;
struct StaticAttributeTriggerResponse;

PER_GAME_BEGIN

/// Where the driver's inventory meets the rest of the game.
class InventoryEventManager {
public:
    // Items, each in a tab of its own kind.

    inline static Event<ItemType> UnlockTab;
    inline static Event<> OnInventoryOpened;
    inline static Event<ItemType, int> AddItem;  // tab, which of its items
    inline static Event<> AddAllItems;
    inline static Event<const BaseInventoryInstanceItem&, const BaseInventoryItem&> OnItemUpgraded;

    inline static Provider<int()> GetInventoryMaxItemLevel{1};
    inline static Provider<const BaseInventoryItem*(ItemType, ItemTierType, ChestType)> GetRandomItemByTier;

    // What the items that he wears do for the car. `AttributesTriggerManager` asks for attributes that fire.

    inline static Event<StaticAttributeType> ForceTriggerStaticAttribute;

    inline static Provider<float()> GetOverallDynamicAttribute;  // percent of income on top
    inline static Provider<std::vector<StaticAttributeTriggerResponse>(StaticAttributeTriggerCondition)>
        TriggerStaticAttribute;

    // The driver's chests. Which, where it is from, whether its first items follow a script.

    inline static Event<ChestType, ChestDropType, bool> AddChestToQueue;
    inline static Event<ChestType, ChestDropType, bool> OpenChest;  // at once, without the queue
    inline static Event<> ActivateChestQueue;
    inline static Event<> ChestQueueUpdated;
    inline static Event<ChestType, bool> ChestFlyCompleted;  // which, whether it was the last
    // Its items, which, whether it held one more, whether it opens twice.
    inline static Event<const std::vector<const BaseInventoryItem*>&, ChestType, bool, bool> OnChestOpened;

    inline static Provider<int()> GetQueuedChestCount;
    inline static Provider<float(ChestType, ItemTierType)> GetDropRateByTier;  // percent
};

PER_GAME_END

}  // namespace InventorySystem

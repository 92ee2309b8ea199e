#pragma once
#include "platform/events/Event.h"

namespace InventorySystem {

enum class ItemType;

/// Where the driver's inventory meets the rest of the game.
class InventoryEventManager {
public:
    [[clang::no_destroy]] inline static Event<ItemType> UnlockTab;
};

}  // namespace InventorySystem

#pragma once
#include <string>
#include <vector>

#include "inventory/items/BaseInventoryInstanceItem.h"

namespace InventorySystem {

/// Somebody who can ride along, with things of his own.
struct CoPilotData {
    std::string ID;
    std::string Name;
    std::vector<std::shared_ptr<BaseInventoryInstanceItem>> Items;  // one for each `ItemType`, or none
    bool IsInvited = false;
    FIELDS(ID, Name, Items, IsInvited)
    SAVED_AS("InventorySystem::CoPilotData")
};

}  // namespace InventorySystem

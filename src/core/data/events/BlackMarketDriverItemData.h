#pragma once
#include "core/vocabulary/Items.h"
#include "platform/data/Fields.h"

namespace Events::Model {

/// The thing for the driver that a row of the merchant offers.
struct BlackMarketDriverItemData {
    int itemId = 0;  // the merchant's row
    InventorySystem::ItemType itemType{};
    int item = 0;  // which of the tab's; the catalogue knows the rest
    FIELDS(itemId, itemType, item)
    SAVED_AS("Events::Model::BlackMarketDriverItemData")
};

}  // namespace Events::Model

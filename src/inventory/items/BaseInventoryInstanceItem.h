#pragma once
#include <memory>
#include <string>

#include "core/vocabulary/ItemKinds.h"
#include "platform/data/Described.h"
#include "platform/data/Fields.h"

namespace InventorySystem {

/// A thing that somebody owns, the driver or a co-pilot. Saves tell by the name of its class which tab it
/// belongs to: `Tab1InventoryInstanceItem` is a hat.
struct BaseInventoryInstanceItem : Described {
    std::string UniqueID;  // two things are the same when this is
    int Level = 1;
    int BaseItemType = 0;  // which of its tab's; `Kind` tells both
    bool IsBlueprint = false;
    float CurrentExp = 0;  // of all levels together
    bool IsMaximized = false;
    bool Notify = false;  // until the player has looked at it
    FIELDS(UniqueID, Level, BaseItemType, IsBlueprint, CurrentExp, IsMaximized, Notify)

    /// A new one, at level 1.
    static std::shared_ptr<BaseInventoryInstanceItem> Make(ItemKind kind, std::string uniqueID);

    virtual ItemType TabType() const = 0;
    ItemKind Kind() const { return {TabType(), BaseItemType}; }

    // Whoever changes it saves its tab: `InventoryEventManager::SaveTabInventory(item->TabType())`.

    void Upgrade(int levelToAdd, float addedXP, bool isMaximized);
    /// A blueprint that has been forged.
    void ConvertToNormalItem(float startXP);
    void UpdatePropertiesFrom(const BaseInventoryInstanceItem& source);
    void DisableNotification() { Notify = false; }
};

}  // namespace InventorySystem

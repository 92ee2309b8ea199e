/*
 * Waits for a merchant's offer to be asked about, looks the thing up in the catalogue and shows it
 * on the card with the tier that the offer has.
 */
#include "core/data/events/BlackMarketDriverItemData.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/rows/LiveEvents.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Drivers.h"
#include "inventory/screens/ItemCard.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

/// Tells of a thing that a merchant offers what it is good for.
class DriverItemInfoScreenController final : public Component {
public:
    Ref<ItemCard> card;
    FIELDS(card)

private:
    void OnEnabled() override {
        Listen(Managers::EventManager::ShowDriverItemInfo,
               [this](const Events::Model::BlackMarketDriverItemData* item, const ShopEventItems* offer) {
                   const BaseInventoryItem* known =
                       InventoryEventManager::GetBaseItemFromEnum({item->itemType, item->item});
                   // A thing that the catalogue doesn't know leaves the card as it was.
                   if (!known) return;
                   // The catalogue's entry is shared and constant, so the offer's tier goes into a
                   // copy.
                   BaseInventoryItem offered = *known;
                   offered.Tier = RewardKind::GetItemTierType(offer->RewardType);
                   card->Show(offered);
               });
    }
};
REGISTER(DriverItemInfoScreenController)

}  // namespace InventorySystem

/*
 * Fills the widgets that show a co-pilot: a card with name, face and bonus, and in it one slot for
 * each tab shown. The card passes the co-pilot on to its slots, and each slot picks out the item
 * of its own tab. The buttons send requests to the hub, with the co-pilot from the last
 * Initialize.
 */
#include "inventory/copilot/CoPilotDisplay.h"

#include <algorithm>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/InventoryEventManager.h"
#include "inventory/copilot/CoPilotSettings.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

REGISTER(CoPilotEquipedItemDisplay)
REGISTER(CoPilotDisplay)

void CoPilotEquipedItemDisplay::Initialize(const CoPilotData& coPilot) {
    // Empty entries stand for tabs where he wears nothing, hence the null test before the tab is
    // compared.
    const auto worn = std::ranges::find_if(
        coPilot.Items, [this](const auto& item) { return item && item->TabType() == ItemType; });
    InstanceItem = worn == coPilot.Items.end() ? nullptr : *worn;
    // An item whose base the hub can't find is shown as an empty slot, because what follows
    // depends on BaseItem alone.
    BaseItem = InstanceItem ? InventoryHub::GetBaseItem(InstanceItem) : nullptr;
    _levelText->Object().SetActive(BaseItem);
    if (BaseItem) {
        _frameImage->SetSprite(ItemTierUtils::GetBGSprites(BaseItem->Tier).DefaultBG);
        _iconImage->SetSprite(ItemVisualHolder::GetSpriteDetails(BaseItem->SpecificItemType));
        // The slot is used again for other co-pilots, so the fading of an empty slot has to be
        // undone here.
        _iconImage->SetColour({1, 1, 1, 1});
        _levelText->SetText(ToText(InstanceItem->Level));
        return;
    }
    _frameImage->SetSprite(_passiveFrameSprite);
    _iconImage->SetSprite(InventoryHub::IsTabUnlocked(ItemType) ? UIUtils::GetTabIcon(ItemType)
                                                                : _lockedIcon);
    _iconImage->SetColour({1, 1, 1, 0.35f});
}

void CoPilotDisplay::OnEnabled() {
    Listen(inviteButton->onClick, [this] { InventoryHub::InviteCoPilot(_coPilot.ID); });
    Listen(_detailedInventoryButton->onClick,
           [this] { InventoryHub::OpenCoPilotCharacterInventory(_coPilot); });
}

void CoPilotDisplay::Initialize(const CoPilotData& coPilot) {
    // Kept for the click handlers, which run long after this call.
    _coPilot = coPilot;
    faceImage->SetSprite(CoPilotSettings::Instance().Faces.Get(coPilot.Name));
    nameText->SetText(coPilot.Name);
    bonusText->SetText(ProfitText(InventoryHub::GetCoPilotEquipedItemsDynamicAttribute(coPilot)));
    for (const auto& display : _equipedItemsDisplay) display->Initialize(coPilot);
}

// The figure is in percent already: 12.5 is shown as 12.5%, and 0.125 would not be.
std::string ProfitText(float percent) { return "+" + ToLocalText(percent, "0.##") + "% All Profit"; }

}  // namespace InventorySystem

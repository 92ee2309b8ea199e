/*
 * Declares the card of a co-pilot and the slot for one of his items. Both are filled by
 * Initialize, which can be called again for somebody else, and the slots are used by the detailed
 * view as well as by the card.
 */
#pragma once
#include <vector>

#include "inventory/copilot/CoPilotData.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace InventorySystem {

class BaseInventoryItem;

/// What a co-pilot wears of one tab.
class CoPilotEquipedItemDisplay final : public Component {
public:
    ::InventorySystem::ItemType ItemType{};
    Ref<Image> _iconImage, _frameImage;
    Ref<Label> _levelText;
    Sprite _passiveFrameSprite, _lockedIcon;
    FIELDS(ItemType, _iconImage, _frameImage, _levelText, _passiveFrameSprite, _lockedIcon)

    void Initialize(const CoPilotData& coPilot);

    // Set by Initialize. When BaseItem is set this is set too, so a test of BaseItem is enough
    // before using either.
    std::shared_ptr<BaseInventoryInstanceItem> InstanceItem;
    const BaseInventoryItem* BaseItem = nullptr;  // none when he wears nothing there
};

/// One of those who can be invited.
class CoPilotDisplay final : public Component {
public:
    Ref<Image> faceImage;
    Ref<Label> nameText, bonusText;
    Ref<Button> inviteButton, _detailedInventoryButton;
    std::vector<Ref<CoPilotEquipedItemDisplay>> _equipedItemsDisplay;
    FIELDS(faceImage, nameText, bonusText, inviteButton, _detailedInventoryButton, _equipedItemsDisplay)

    void Initialize(const CoPilotData& coPilot);

private:
    void OnEnabled() override;

    // A copy of its own, so the buttons don't depend on the caller's data staying alive.
    CoPilotData _coPilot;
};

/// "+12.5% All Profit"
std::string ProfitText(float percent);

}  // namespace InventorySystem

/*
 * Fills a panel with a chest's name, item count and tier chances, and gives shop chests the button
 * that opens it. A click on that button settles the chest type and hands it to Activate, which
 * reads the numbers from the injected ChestContainer. SetVisibility serves both showing and
 * hiding, through the same two tweens.
 */
#include "inventory/chests/ChestContentInfoPanel.h"

#include "core/data/events/WeekendEvent.h"
#include "core/hub/QXButton.h"
#include "core/hub/UntilPress.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "inventory/chests/ChestContainer.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace InventorySystem {

REGISTER(ChestContentInfoCard)
REGISTER(ChestContentInfoPanel)

void ChestContentInfoPanel::Activate(ChestType chestType) {
    UntilPress::Show(*this, &ChestContentInfoPanel::SetVisibility);
    _chestNameText->SetText(NameOf(chestType));
    _chestNameText->SetColour(UIUtils::GetChestVisual(chestType).ChestColor);
    _itemCountText->SetText(Text::Format("{0} Items", chestContainer->GetMaxDropAmount(chestType)));
    // Each card carries its own tier, so the list follows what is set up in _cards. A tier that
    // cannot drop loses its whole card instead of showing a zero.
    for (const Ref<ChestContentInfoCard>& card : _cards) {
        const float rate = chestContainer->GetDropRateByTier(chestType, card->TierType);
        card->Object().SetActive(rate > 0);
        card->_dropRatioText->SetText(ToLocalText(rate, "F2") + "%");
    }
}

void ChestContentInfoPanel::SetVisibility(bool visible) {
    Utilities::CanvasUtilities::SetPanelVisibility(*_canvasGroup, visible, _fade, _scale, 0.1f, 0.8f);
}

/// Beside a chest that is for sale.
class ShopChestInfoButton final : public Component {
public:
    ChestType _chestType{};
    bool isOfWeekendEvent = false;  // then it is the one that this event has
    Ref<QXButton> _infoButton;
    Ref<ChestContentInfoPanel> _chestContentInfoPanel;
    FIELDS(_chestType, isOfWeekendEvent, _infoButton, _chestContentInfoPanel)

private:
    void OnEnabled() override {
        Listen(_infoButton->onClick, [this] {
            // Looked up at the click, so the answer fits the event of that moment. Without a
            // matching event it falls back to _chestType.
            const WeekendEvent* event =
                isOfWeekendEvent ? WeekendEvent::Find(currentEvent->GetCurrentEventType()) : nullptr;
            _chestContentInfoPanel->Activate(event ? event->chest : _chestType);
        });
    }
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
};
REGISTER(ShopChestInfoButton)

}  // namespace InventorySystem

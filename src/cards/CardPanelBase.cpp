/*
 * Shows or hides a panel when the chosen type changes, and calls Initialize or Hidden to let the
 * derived class follow.
 */
#include "cards/CardPanelBase.h"

#include "cards/CardUpgradeScreenController.h"

namespace CardUpgradeSystem {

void CardPanelBase::OnEnabled() {
    Listen(CardUpgradeScreenController::ChangePanel, &CardPanelBase::OnPanelChanged);
    Listen(closeButton->onClick, &CardPanelBase::Close);
}

void CardPanelBase::Close() { CardUpgradeScreenController::ChangePanel(CardPanelType::Default); }

void CardPanelBase::OnPanelChanged(CardPanelType type) {
    const bool isVisible = type == panelType;
    // Choosing the same panel again, or switching between two others, stops here, so the hooks run
    // only on a real change.
    if (std::exchange(_isPanelVisible, isVisible) == isVisible) return;
    SetVisible(*canvasGroup, isVisible);
    if (isVisible) {
        Initialize();
    } else {
        Hidden();
    }
}

void CardPanelBase::SetVisible(CanvasGroup& panel, bool isVisible) { panel.Show(isVisible); }

}  // namespace CardUpgradeSystem

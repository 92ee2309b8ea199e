#pragma once
#include "core/hub/QXButton.h"
#include "platform/data/Enum.h"
#include "platform/objects/Component.h"
#include "platform/ui/CanvasGroup.h"

namespace CardUpgradeSystem {

/// The panels of the boost station: the cards, and what opens above them. `ChangePanel` of the screen's
/// controller switches.
ENUM(CardPanelType, Default, Upgrade, Stats, Collection, Opened)

/// Shows while the panel of its type is chosen. A class that overrides `OnEnabled` calls the base's.
class CardPanelBase : public Component {
public:
    CardPanelType panelType{};
    Ref<CanvasGroup> canvasGroup;
    Ref<QXButton> closeButton;  // back to the cards
    FIELDS(panelType, canvasGroup, closeButton)

protected:
    void OnEnabled() override;
    /// Each time it begins to show, and each time it ceases to.
    virtual void Initialize() {}
    virtual void Hidden() {}
    virtual void Close();
    static void SetVisible(CanvasGroup& panel, bool isVisible);

private:
    void OnPanelChanged(CardPanelType type);
    bool _isPanelVisible = false;
};

}  // namespace CardUpgradeSystem

/*
 * Holds the tab buttons of the inventory and a popup for locked tabs. Each button asks the hub
 * whether its tab is unlocked, current or notified, and paints itself from the answers; it keeps
 * no state of its own about this. A tap on an unlocked tab raises ActivateTab, which every enabled
 * button hears, so the old one fades back as the new one lights up.
 */
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Tutorials.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/screens/InventoryPopup.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Shows the driver's things of one kind. A mark tells that there are new ones.
class InventoryTabButton final : public Component {
public:
    ItemType _itemType{};
    Ref<QXButton> _button;
    Ref<SceneObject> _lockedLabel, _notifyObject;
    Ref<Image> _icon, background;
    Ref<Label> _tabText;  // spare
    Colour _selectedColor, _unselectedColor;
    Sprite selectedBackground, unselectedBackground;
    FIELDS(_itemType, _button, _lockedLabel, _notifyObject, _icon, background, _tabText, _selectedColor,
           _unselectedColor, selectedBackground, unselectedBackground)

private:
    void OnEnabled() override {
        _icon->SetSprite(UIUtils::GetTabIcon(_itemType));
        Listen(_button->onClick, &InventoryTabButton::ButtonClickAction);
        Listen(InventoryHub::ActivateTab, &InventoryTabButton::OnTabActivated);
        Listen(InventoryHub::UpdateInventoryVisuals, &InventoryTabButton::UpdateVisuals);
        Listen(InventoryHub::OnTabUnlocked, &InventoryTabButton::UpdateVisuals);
        // Events heard from now on tell of changes only, so the present state is painted once
        // here.
        UpdateVisuals();
    }
    void ButtonClickAction() {
        // A locked tab is never activated by its button; the player gets the text on how to unlock
        // it instead.
        if (InventoryHub::IsTabUnlocked(_itemType))
            InventoryHub::ActivateTab(_itemType);
        else
            Managers::EventManager::ShowLockedButtonInfo(InventoryHub::GetTabUnlockDescription(_itemType));
    }
    void OnTabActivated(ItemType tab) {
        // A locked tab can't become current, so the buttons keep the look they have.
        if (!InventoryHub::IsTabUnlocked(tab)) return;
        // Only the button of that tab quiets it, and before Show, which asks for the notified
        // state.
        if (tab == _itemType) InventoryHub::QuietTab(tab);
        // Compares with the tab from the event and not with GetCurrentTab, which may not have
        // changed yet if this button hears of it before the list does.
        Show(tab == _itemType);
    }
    void UpdateVisuals() {
        // GetCurrentTab has an answer only while some panel supplies one; without it no tab counts
        // as current.
        Show(!InventoryHub::GetCurrentTab.IsEmpty() && InventoryHub::GetCurrentTab() == _itemType);
    }
    void Show(bool isCurrent) {
        const bool isUnlocked = InventoryHub::IsTabUnlocked(_itemType);
        _lockedLabel->SetActive(!isUnlocked);
        _icon->Object().SetActive(isUnlocked);
        // The current tab never shows the mark, as its new items are already in view.
        _notifyObject->SetActive(!isCurrent && InventoryHub::IsTabNotified(_itemType));
        const Colour& colour = isCurrent ? _selectedColor : _unselectedColor;
        _icon->SetColour(colour);
        if (_tabText) _tabText->SetColour(colour);
        background->SetSprite(isCurrent ? selectedBackground : unselectedBackground);
    }
};
REGISTER(InventoryTabButton)

/// Tells how a locked tab opens, in a window of its own.
class LockedTabInfoPanel final : public InventoryPopup {
public:
    Ref<Label> _lockedTabText, _descriptionText;
    FIELDS_AFTER(InventoryPopup, _lockedTabText, _descriptionText)

private:
    void OnEnabled() override {
        InventoryPopup::OnEnabled();
        // Texts are set before the window opens, so it doesn't appear with those of the tab asked
        // for last.
        Listen(InventoryHub::OpenLockedTabInfoPanel, [this](ItemType tab) {
            _lockedTabText->SetText(Text::Format("{0} Slot Locked", NameOf(tab)));
            _descriptionText->SetText(InventoryHub::GetTabUnlockDescription(tab));
            SetVisibility(true);
        });
    }
};
REGISTER(LockedTabInfoPanel)  // spare

}  // namespace InventorySystem

#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Tutorials.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/ui/Image.h"

using Hub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Shows the driver's things of one kind. A mark tells that there are new ones.
class InventoryTabButton final : public Component {
public:
    ItemType _itemType{};
    Ref<QXButton> _button;
    Ref<SceneObject> _lockedLabel, _notifyObject;
    Ref<Image> _icon, background;
    Colour _selectedColor, _unselectedColor;
    Sprite selectedBackground, unselectedBackground;
    FIELDS(_itemType, _button, _lockedLabel, _notifyObject, _icon, background, _selectedColor,
           _unselectedColor, selectedBackground, unselectedBackground)

private:
    void OnEnabled() override {
        _icon->SetSprite(UIUtils::GetTabIcon(_itemType));
        Listen(_button->onClick, &InventoryTabButton::ButtonClickAction);
        Listen(Hub::ActivateTab, &InventoryTabButton::OnTabActivated);
        Listen(Hub::UpdateInventoryVisuals, &InventoryTabButton::UpdateVisuals);
        Listen(Hub::OnTabUnlocked, &InventoryTabButton::UpdateVisuals);
        UpdateVisuals();
    }
    void ButtonClickAction() {
        if (Hub::IsTabUnlocked(_itemType))
            Hub::ActivateTab(_itemType);
        else
            Managers::EventManager::ShowLockedButtonInfo(Hub::GetTabUnlockDescription(_itemType));
    }
    void OnTabActivated(ItemType tab) {
        if (!Hub::IsTabUnlocked(tab)) return;
        if (tab == _itemType) Hub::QuietTab(tab);
        Show(tab == _itemType);
    }
    void UpdateVisuals() { Show(!Hub::GetCurrentTab.IsEmpty() && Hub::GetCurrentTab() == _itemType); }
    void Show(bool isCurrent) {
        const bool isUnlocked = Hub::IsTabUnlocked(_itemType);
        _lockedLabel->SetActive(!isUnlocked);
        _icon->Object().SetActive(isUnlocked);
        _notifyObject->SetActive(!isCurrent && Hub::IsTabNotified(_itemType));
        _icon->SetColour(isCurrent ? _selectedColor : _unselectedColor);
        background->SetSprite(isCurrent ? selectedBackground : unselectedBackground);
    }
};
REGISTER(InventoryTabButton)

}  // namespace InventorySystem

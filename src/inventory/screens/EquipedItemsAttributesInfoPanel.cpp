/*
 * Holds two popups about attributes. The first gathers the totals of the worn things when its
 * button is clicked, sends them through the hub's event and, as a listener to that same event,
 * opens and writes them out. The second only opens and closes on call.
 */
#include "core/data/items/BaseInventoryItem.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/screens/InventoryPopup.h"
#include "inventory/screens/ItemCard.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// What all that the driver wears does together.
class EquipedItemsAttributesInfoPanel final : public InventoryPopup {
public:
    Ref<QXButton> _infoPanelButton;
    Ref<Label> _dynamicAttributeText, _staticAttributeText;
    Ref<SceneObject> _chances;  // says what the attributes are
    FIELDS_AFTER(InventoryPopup, _infoPanelButton, _dynamicAttributeText, _staticAttributeText, _chances)

private:
    void OnEnabled() override {
        InventoryPopup::OnEnabled();
        Listen(_infoPanelButton->onClick, [] {
            InventoryHub::OpenEquipedItemsAttributesInfoPanel(
                InventoryHub::GetPlayerEquipedItemsDynamicAttribute(),
                InventoryHub::GetPlayerEquipedItemsStaticAttributes());
        });
        Listen(InventoryHub::OpenEquipedItemsAttributesInfoPanel,
               [this](float profit, const std::vector<StaticAttribute>& attributes) {
                   // Whoever raises the event brings the numbers, so they are shown as given, not
                   // asked for again.
                   SetVisibility(true);
                   // A profit of zero or less shows as a dash.
                   _dynamicAttributeText->SetText(profit > 0 ? ItemCard::ProfitText(profit) : "-");
                   // Without attributes the text below is empty, so the explanation goes too.
                   _chances->SetActive(!attributes.empty());
                   _staticAttributeText->SetText(ItemTierUtils::GetAttributesText(attributes));
               });
    }
};
REGISTER(EquipedItemsAttributesInfoPanel)

/// Tells what some of the attributes are good for. Any button may open it.
class SpesificStaticAttributesInfoPanel final : public InventoryPopup {
public:
    // Opened from outside through the CALLABLE lines below, as this class adds no listener of its
    // own.
    void Activate() { SetVisibility(true); }
    void Deactivate() { SetVisibility(false); }
};
REGISTER(SpesificStaticAttributesInfoPanel)  // spare
CALLABLE(SpesificStaticAttributesInfoPanel, Activate)
CALLABLE(SpesificStaticAttributesInfoPanel, Deactivate)

}  // namespace InventorySystem

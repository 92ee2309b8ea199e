/*
 * Keeps a CharacterFigure in step with the inventory. Enabling it or opening a garage compares all
 * tabs at once, and between those times events change one tab each. Become hands the figure to
 * somebody else and ends this work for good.
 */
#include "core/hub/events/Garages.h"
#include "core/interfaces/IDriverFigure.h"
#include "inventory/figure/CharacterFigure.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Dresses the figure in what the driver wears. It shows off each new thing.
class CharacterEquipmentManager final : public Component, public Interfaces::IDriverFigure {
public:
    void Become(const ModelAsset& person) override {
        Figure().Become(person);
        // Otherwise the next inventory event would put the driver's things on the other person.
        World::Destroy(this);
    }

private:
    void OnEnabled() override {
        Listen(InventoryHub::UpdateEquipedItemsAreaDisplay,
               [this](ItemType tab, const OwnedItem& item, const BaseInventoryItem& /*base*/) {
                   Figure().Wear(item->Kind());
                   // Comes after Wear, and only here: the full update dresses him without a pose.
                   Figure().Rejoice(tab);
               });
        Listen(InventoryHub::OnEquipedItemRemoved, [this](ItemType tab) { Figure().TakeOff(tab); });
        Listen(Managers::EventManager::OnGarageOpened, &CharacterEquipmentManager::UpdateAllEquipedItemAreas);
        UpdateAllEquipedItemAreas();
    }

    void UpdateAllEquipedItemAreas() {
        std::vector<OwnedItem> worn;
        // Entries may be empty; WearOnly passes over them and bares their tabs.
        for (const EnumNames::Member& tab : EnumNamesOf(ItemType{}).members)
            worn.push_back(InventoryHub::GetEquipedItem(static_cast<ItemType>(tab.value)).first);
        Figure().WearOnly(worn);
    }

    CharacterFigure& Figure() const { return Need<CharacterFigure>(); }
};
REGISTER(CharacterEquipmentManager)

}  // namespace InventorySystem

#include "inventory/copilot/CoPilotData.h"
#include "inventory/figure/CharacterFigure.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

/// Dresses the figure in what a co-pilot wears.
class CoPilotCharacterEquipmentManager final : public Component {
    void OnEnabled() override {
        Listen(InventoryEventManager::DisplayItemsOnCoPilotCharacter,
               [this](const CoPilotData& coPilot) { Need<CharacterFigure>().WearOnly(coPilot.Items); });
    }
};
REGISTER(CoPilotCharacterEquipmentManager)

}  // namespace InventorySystem

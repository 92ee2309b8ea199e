#include <string>

#include "inventory/copilot/CoPilotData.h"
#include "inventory/figure/CharacterFigure.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

/// Gives the figure a co-pilot's face, and dresses it in what he wears.
class CoPilotCharacterEquipmentManager final : public Component {
public:
    OrderedMap<std::string, CharacterFigure::Face> faces;  // by his name
    FIELDS(faces)

private:
    void OnEnabled() override {
        Listen(InventoryEventManager::DisplayItemsOnCoPilotCharacter, [this](const CoPilotData& coPilot) {
            auto& figure = Need<CharacterFigure>();
            if (const CharacterFigure::Face* face = faces.Find(coPilot.Name)) figure.SetFace(*face);
            figure.WearOnly(coPilot.Items);
        });
    }
};
REGISTER(CoPilotCharacterEquipmentManager)

}  // namespace InventorySystem

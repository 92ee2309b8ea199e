/*
 * Answers the hub's request to show a co-pilot on the character figure, by setting his face and
 * then replacing what the figure wears.
 */
#include "inventory/copilot/CoPilotData.h"
#include "inventory/copilot/CoPilotSettings.h"
#include "inventory/figure/CharacterFigure.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

/// Gives the figure a co-pilot's face, and dresses it in what he wears.
class CoPilotCharacterEquipmentManager final : public Component {
    void OnEnabled() override {
        Listen(InventoryEventManager::DisplayItemsOnCoPilotCharacter, [this](const CoPilotData& coPilot) {
            auto& figure = Need<CharacterFigure>();
            // Faces are looked up by name, not by ID. A name without a face leaves the figure's
            // face as it was, while the clothes still change.
            if (const Sprite* face = CoPilotSettings::Instance().Faces.Find(coPilot.Name))
                figure.SetFace(*Assets::Load<PersonAsset>(face->icon));
            figure.WearOnly(coPilot.Items);
        });
    }
};
REGISTER(CoPilotCharacterEquipmentManager)

}  // namespace InventorySystem

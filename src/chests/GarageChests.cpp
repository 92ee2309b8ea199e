/*
 * Fills the places in the garage with copies of a chest template, coloured by chest type. The
 * controller rebuilds the whole set when the garage opens, when it opens for a new division and
 * when the number of chests changes. It keeps references to its copies, since the next rebuild has
 * to remove them before it makes new ones.
 */
#include <algorithm>

#include "core/hub/events/Garages.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Chests.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"

namespace Hub = Managers::EventManager;

namespace Chest::Idle {

/// A chest that stands in the garage, in the colour of its kind.
class ChestObject final : public Component {
public:
    Ref<ModelView> renderer;
    FIELDS(renderer)

    void Initialize(ChestType chestType) {
        // The renderer is optional: a chest without one stays as its template made it.
        if (renderer) renderer->OwnMaterial(0).Set("_BaseColor", tierMapping->GetChestColor(chestType));
    }

private:
    Inject<ITierMappingProvider> tierMapping{this};
};
REGISTER(ChestObject)

/// Puts the chests that wait into the garage, the oldest first, as many as there are places.
class ChestAreaController final : public Component {
public:
    AssetRef<Template> chestObject;
    std::vector<Ref<SceneObject>> chestPoints;
    FIELDS(chestObject, chestPoints)

private:
    void OnEnabled() override {
        Listen(Hub::OnGarageOpened, &ChestAreaController::CreateChests);
        Listen(Hub::OnGarageOpenedForNewDivision, &ChestAreaController::CreateChests);
        // This event hands over the new count, which is dropped here because the rebuild asks the
        // manager for the list itself.
        Listen(ChestSystem::IChestManager::OnChestCountChanged, [this] { CreateChests(); });
    }

    void CreateChests() {
        // The old copies go first, else they would stand in the same places as the new ones.
        for (SceneObject* chest : _chestObjects)
            if (chest) World::Destroy(chest);
        _chestObjects.clear();
        const std::vector<ChestType> chests = chestManager->GetNextChests();
        // The shorter list sets the limit: 5 waiting chests and 3 points give 3 copies, and 2
        // chests fill just the first 2 points.
        for (size_t i = 0; i < std::min(chests.size(), chestPoints.size()); i++) {
            chestPoints[i]->SetActive(true);
            SceneObject& chest = Copy(chestObject->Root(), chestPoints[i]);
            // `Need` looks for the component on the copy's root, so the template must carry
            // `ChestObject` there.
            chest.Need<ChestObject>().Initialize(chests[i]);
            _chestObjects.emplace_back(&chest);
        }
    }

    Inject<ChestSystem::IChestManager> chestManager{this};
    std::vector<Ref<SceneObject>> _chestObjects;
};
REGISTER(ChestAreaController)

}  // namespace Chest::Idle

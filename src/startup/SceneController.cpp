/*
 * Keeps a scene's objects in step with the active scene. Both scene events lead to
 * SetSceneObjectsActive, which compares the new scene with its own; objects that come later report
 * through the static AddSceneObject and join the list of a controller whose sceneType matches.
 */
#include "startup/SceneController.h"

#include "core/hub/events/Scenes.h"
#include "core/util/Extensions.h"
#include "platform/data/Registry.h"

namespace Managers {

REGISTER(SceneController)

void SceneController::OnCreated() {
    if (!isAdditive) return;
    for (const Ref<SceneObject> object : dynamicSceneObjects) object->SetActive(false);
}

void SceneController::OnEnabled() {
    Listen(EventManager::ChangeScene, &SceneController::SetSceneObjectsActive);
    Listen(EventManager::AdditiveSceneChanged, &SceneController::SetSceneObjectsActive);
    Listen(OnAddSceneObject, &SceneController::AddSceneObjectToList);
}

void SceneController::SetSceneObjectsActive(SceneType active) {
    // Goes over a copy, since switching an object on can run code that adds to the list, which
    // would break the loop. Empty references are skipped.
    for (const Ref<SceneObject>& object : std::vector(dynamicSceneObjects)) {
        if (object) object->SetActive(active == sceneType);
    }
}

void SceneController::AddSceneObjectToList(SceneType scene, SceneObject* object) {
    if (scene == sceneType) AddIfNew(dynamicSceneObjects, object);
}

/// Belongs to a scene, and is there only while that is the active one.
class DynamicSceneObject : public Component {
public:
    SceneType sceneType{};
    FIELDS(sceneType)

private:
    void OnStarted() override { SceneController::AddSceneObject(sceneType, &Object()); }
};
REGISTER(DynamicSceneObject)  // spare

}  // namespace Managers

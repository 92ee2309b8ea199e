#pragma once
#include <vector>

#include "core/vocabulary/Screens.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"

namespace Managers {

/// Turns a scene's own objects on while it is the active one, and off while another is.
class SceneController : public Component {
public:
    SceneType sceneType{};
    std::vector<Ref<SceneObject>> dynamicSceneObjects;
    bool isAdditive = false;  // begins with its objects off
    FIELDS(sceneType, dynamicSceneObjects, isAdditive)

    /// For objects that come later; from the next change of scene on.
    static void AddSceneObject(SceneType scene, SceneObject* object) { OnAddSceneObject(scene, object); }

private:
    void OnCreated() override;
    void OnEnabled() override;
    void SetSceneObjectsActive(SceneType active);
    void AddSceneObjectToList(SceneType scene, SceneObject* object);

    PER_GAME inline static Event<SceneType, SceneObject*> OnAddSceneObject;
};

}  // namespace Managers

#include "platform/data/Registry.h"
#include "platform/objects/SceneObject.h"

/// Turns its object toward a camera.
class BilboardCamera : public Component {
public:
    Ref<SceneObject> _camera;
    FIELDS(_camera)

private:
    void OnFrame() override {
        if (_camera) Place().LookAt(_camera->transform.Position());
    }
};

REGISTER(BilboardCamera)  // spare

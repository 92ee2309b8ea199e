#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/objects/Component.h"

/// Keeps a panel of the scene upright for whoever looks.
class FacesCamera final : public Component {
    void OnLateFrame() override {
        if (const CameraView* camera = CameraView::Current()) Place().SetRotation(camera->Place().Rotation());
    }
};
REGISTER(FacesCamera)

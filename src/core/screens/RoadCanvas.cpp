#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/ui/Canvas.h"

/// Shows its canvas only while the player sees his car on the road, and no garage and no figure.
class RoadCanvas : public Component {
    void OnLateFrame() override {
        const CameraView* camera = CameraView::Current();
        Need<Canvas>().SetEnabled(camera && camera->car);  // only the road's camera goes with a car
    }
};

REGISTER(RoadCanvas)

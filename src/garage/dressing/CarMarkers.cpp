#include "garage/dressing/CarMarkers.h"

#include "platform/data/Registry.h"

REGISTER(WheelPoint)
REGISTER(PaintableCarPart)  // spare
REGISTER(ExhaustPoint)      // spare
REGISTER(PlatePoint)        // spare

/// Moves its object below another one as soon as the car is there; it stays where it is in the world.
class WheelsParentSetter final : public Component {
public:
    Ref<SceneObject> wheelsParent;
    FIELDS(wheelsParent)

private:
    void OnCreated() override { Object().SetParent(wheelsParent); }
};
REGISTER(WheelsParentSetter)  // spare

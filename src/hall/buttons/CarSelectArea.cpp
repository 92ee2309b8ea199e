#include "hall/buttons/GarageWorldButtonBase.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/data/Registry.h"

namespace UI::Arcade::Interaction {

/// Lies over the car of its stand. A tap on it chooses the car.
class CarSelectArea final : public GarageWorldButtonBase {
    void OnCarSelectButtonClicked() override {
        Ref(Object().GetComponentInParent<ArcadeGarageCarPoint>())->Select();
    }
};
REGISTER(CarSelectArea)

}  // namespace UI::Arcade::Interaction

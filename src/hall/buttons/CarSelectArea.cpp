#include "core/hub/events/Hall.h"
#include "hall/buttons/GarageWorldButtonBase.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/data/Registry.h"

namespace EventManager = Managers::EventManager;

namespace UI::Arcade::Interaction {

/// Lies over the car of its stand. A tap on it chooses the car.
class CarSelectArea final : public GarageWorldButtonBase {
    void OnCarSelectButtonClicked() override {
        auto* carPoint = Object().GetComponentInParent<ArcadeGarageCarPoint>();
        EventManager::OnCarSelectButtonClicked(carPoint);
        EventManager::FocusCameraOn(carPoint->FocusPoint->transform.Position(), carPoint->ZoomAmount);
        EventManager::SelectedCarPoint = carPoint;
    }
};
REGISTER(CarSelectArea)

}  // namespace UI::Arcade::Interaction

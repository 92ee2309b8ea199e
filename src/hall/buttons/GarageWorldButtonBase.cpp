#include "hall/buttons/GarageWorldButtonBase.h"

#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"

namespace EventManager = Managers::EventManager;

namespace UI::Arcade::Interaction {

void GarageWorldButtonBase::OnEnabled() {
    carSelectButton->SetInteractable(true);
    Listen(EventManager::ChangeScreen, &GarageWorldButtonBase::OnScreenChanged);
    Listen(carSelectButton->OnTap, &GarageWorldButtonBase::OnCarSelectButtonClicked);
}

void GarageWorldButtonBase::OnScreenChanged(ScreenType screen) {
    if (screen != ScreenType::Hall && screen != ScreenType::HallCar) return;  // they stay behind popups
    canvas->Object().SetActive(screen == ScreenType::Hall);
    carSelectButton->SetInteractable(true);
}

}  // namespace UI::Arcade::Interaction

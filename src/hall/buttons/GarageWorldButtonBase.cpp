/*
 * Shows the panel's canvas on the hall screen, hides it on the car screen or when there is none,
 * and passes taps on to OnCarSelectButtonClicked. The tap handler shuts itself off after a tap, so
 * each of these screen changes makes it interactable again.
 */
#include "hall/buttons/GarageWorldButtonBase.h"

#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"

namespace Hub = Managers::EventManager;

namespace UI::Arcade::Interaction {

void GarageWorldButtonBase::OnEnabled() {
    carSelectButton->SetInteractable(true);
    Listen(Hub::ChangeScreen, &GarageWorldButtonBase::OnScreenChanged);
    Listen(carSelectButton->OnTap, &GarageWorldButtonBase::OnCarSelectButtonClicked);
}

void GarageWorldButtonBase::OnScreenChanged(ScreenType screen) {
    using enum ScreenType;
    if (screen != Hall && screen != HallCar && screen != None) return;  // they stay behind popups
    canvas->Object().SetActive(screen == ScreenType::Hall);
    carSelectButton->SetInteractable(true);
}

}  // namespace UI::Arcade::Interaction

/*
 * Turns the open and close buttons of the garage and of the upgrade hall into hub events, one for
 * the place itself and one for the screen. The garage button also keeps a mark for unseen items,
 * refreshed at the start, on closing and on each TUTORIAL screen.
 */
#include "races/workshop/panels/GarageButton.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "races/workshop/panels/GarageTabs.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(GarageButton)
REGISTER(UpgradeAreaButton)

void GarageButton::OnEnabled() {
    Listen(openButton->onClick, [] { OpenButton(); });
    Listen(closeButton->onClick, &GarageButton::CloseButton);
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType type) {
        if (type == UIScreenType::TUTORIAL) SetNotificationActivity();
    });
}

void GarageButton::OpenButton() {
    RaceHub::OpenGarage();
    RaceHub::OnChangeScreen(UIScreenType::GARAGE);
}

void GarageButton::CloseButton() const {
    RaceHub::CloseGarage();
    RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
    SetNotificationActivity();
}

void GarageButton::SetNotificationActivity() const {
    using enum GarageNavigationButtonType;
    // Asks just the tabs that count unlocked items; for the others HasNews is false anyway.
    notifObject->SetActive(HasNews(COLOR_BUTTON) || HasNews(WHEEL_BUTTON) || HasNews(NEON_BUTTON));
}

void UpgradeAreaButton::OnEnabled() {
    Listen(openButton->onClick, [] { OpenButton(); });
    Listen(closeButton->onClick, [] { CloseButton(); });
}

void UpgradeAreaButton::OpenButton() {
    // The hall can be entered from the garage, so that is closed first. TUTORIAL is announced in
    // between, so listeners see the garage left before the hall is entered.
    RaceHub::CloseGarage();
    RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
    RaceHub::OnChangeScreen(UIScreenType::UPGRADEAREA);
    RaceHub::OpenUpgradeArea();
}

void UpgradeAreaButton::CloseButton() {
    RaceHub::CloseUpgradeArea();
    RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
}

}  // namespace RaceMechanics::Scripts::UI

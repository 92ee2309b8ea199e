/*
 * Runs the tabs of the garage. A click goes from the button to the controller, which tells each
 * tab whether it is selected or waiting. The selected one announces its screen and stores its
 * number of unlocked items as seen, and a waiting one shows a mark while the two numbers differ.
 * GarageButton uses the same comparison, through HasNews, for its own mark.
 */
#include "races/workshop/panels/GarageTabs.h"

#include <optional>

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "races/workshop/data/CustomizationData.h"
#include "races/workshop/panels/GarageButton.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(GarageNavigationButton)
REGISTER(GarageNavigationController)

using Tab = GarageNavigationButtonType;
using namespace Scriptables;

namespace {
// Assigning to seen writes to the store, while now is just the number at the time of the call.
struct Amounts {
    Stored<int> seen;
    int now;
};
std::optional<Amounts> AmountsOf(Tab tab) {
    switch (tab) {
        case Tab::COLOR_BUTTON:
            return Amounts{CarColorDataSO::LastUnlockedColorAmount(),
                           CarColorDataSO::Instance().UnlockedItemAmount()};
        case Tab::WHEEL_BUTTON:
            return Amounts{WheelDataSo::LastUnlockedWheelAmount(),
                           WheelDataSo::Instance().UnlockedItemAmount()};
        case Tab::NEON_BUTTON:
            return Amounts{NeonDataSO::LastUnlockedNeonAmount(), NeonDataSO::Instance().UnlockedItemAmount()};
        default:
            // Tabs without counted items have no amounts and therefore no news.
            return std::nullopt;
    }
}
}  // namespace

bool HasNews(Tab tab) {
    const auto amounts = AmountsOf(tab);
    // With 3 seen and 5 unlocked there is news; selecting the tab stores 5 and ends it. Any
    // difference counts, not just a rise.
    return amounts && amounts->seen != amounts->now;
}

void GarageNavigationButton::OnEnabled() {
    Listen(button->onClick, &GarageNavigationButton::ButtonAction);
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
        // Opening the garage acts like a click on the car tab, which also sets the other tabs to
        // waiting.
        if (newScreen == UIScreenType::GARAGE && ButtonType == Tab::CAR_BUTTON) ButtonAction();
    });
}

void GarageNavigationButton::ButtonAction() {
    Ref(GarageNavigationController::Instance())->OnMenuButtonClicked(*this);
}

void GarageNavigationButton::OnSelected() const {
    Show(selectedSprite, {});
    // A locked tab gets the selected look, but no screen is announced and its mark stays as it
    // was.
    if (ButtonType == Tab::LOCKED) return Log::Error("Locked!");
    // The tabs' screens stand in the order of the tabs.
    const int screen = static_cast<int>(UIScreenType::CARSELECTION) + static_cast<int>(ButtonType);
    // A tab with the value 2 leads to the second screen after CARSELECTION, so the two enums have
    // to be changed together.
    RaceHub::OnChangeScreen(static_cast<UIScreenType>(screen));
    if (auto amounts = AmountsOf(ButtonType)) amounts->seen = amounts->now;
    notifObject->SetActive(false);
}

void GarageNavigationButton::OnWaiting() const {
    Show(defaultSprite, waitingIconColor);
    notifObject->SetActive(HasNews(ButtonType));
}

void GarageNavigationButton::Show(const Sprite& background, const Colour& icon) const {
    backgroundImage->SetSprite(background);
    iconImage->SetColour(icon);
}

bool GarageNavigationButton::IsNotifActive() const { return notifObject->IsActiveSelf(); }

void GarageNavigationController::OnEnabled() {
    Listen(openUpgradeAreaButton->onClick, [this] {
        // Both calls raise CloseGarage and announce TUTORIAL, so listeners get each of them twice
        // on this way.
        garageButton->CloseButton();
        UpgradeAreaButton::OpenButton();
    });
}

void GarageNavigationController::OnMenuButtonClicked(const GarageNavigationButton& clickedButton) const {
    // Telling all the tabs undoes the previous selection without having to remember it. Types are
    // compared, not buttons, so two buttons of one type would be selected together.
    for (const GarageNavigationButton* each : menuButtons)
        each->ButtonType == clickedButton.ButtonType ? each->OnSelected() : each->OnWaiting();
}

}  // namespace RaceMechanics::Scripts::UI

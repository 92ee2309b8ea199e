/*
 * Holds three small screens that mostly pass presses on to the hub. The info screen only hides
 * itself, and the journey screen holds its truck back while a tutorial runs. The order map has two
 * modes, chosen by Hub::OrderMapOpenedForInspect, which must be set before Begin reads it.
 */
#include "core/hub/QXButton.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens {

/// Only tells something, and closes.
class InfoScreenController final : public UIScreen {
public:
    void Close() { Hub::HideScreen(this, false); }
};
REGISTER(InfoScreenController)
CALLABLE(InfoScreenController, Close)

/// Sends off the truck with the new car, once nobody explains anything any more.
class StartJourneyScreenController final : public Component {
public:
    Ref<QXButton> startJourneyButton;
    FIELDS(startJourneyButton)

private:
    void OnEnabled() override {
        Listen(startJourneyButton->onClick, &StartJourneyScreenController::OnClicked);
    }
    void OnClicked() { Start().Forget(); }
    Task<> Start() {
        // Hidden before the wait, so that a second press can't start a second journey.
        startJourneyButton->Object().SetActive(false);
        Hub::GarageFrontOpened();
        co_await Until([] { return !Hub::IsTutorialRunning; });
        Hub::ActivateTruckAnimation();
    }
};
REGISTER(StartJourneyScreenController)  // spare

}  // namespace UI::Screens

namespace UI::OrderMap {

/// The map on which customers are found. It opens for a new one, or to look at the orders.
class OrderMapScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> acceptButton, backButton;
    Ref<SceneObject> newCustomerFoundPanel;
    FIELDS(acceptButton, backButton, newCustomerFoundPanel)

    void Begin() override {
        Hub::OnOrderMapOpened();
        acceptButton->Object().SetActive(false);
        backButton->Object().SetActive(Hub::OrderMapOpenedForInspect);
        newCustomerFoundPanel->SetActive(!Hub::OrderMapOpenedForInspect);
    }
    // Differs from OpenGarageForNewDivision only in the event handed to the door. Content can call
    // both by name, and then OnOrderMapClosed is not raised here, as Accept does.
    void OpenGarage() { GarageDoor::EnterForOrder(&Hub::OnGarageOpened).Forget(); }
    void OpenGarageForNewDivision() {
        GarageDoor::EnterForOrder(&Hub::OnGarageOpenedForNewDivision).Forget();
    }

private:
    void OnEnabled() override {
        Listen(acceptButton->onClick, &OrderMapScreenController::Accept);
        Listen(backButton->onClick, &OrderMapScreenController::Back);
        Listen(Hub::ActivateOrderMapAcceptButton, &OrderMapScreenController::ShowAcceptButton);
    }
    // The flag outlives this screen, so it is reset here; otherwise the next map would open for
    // inspection too.
    void OnDestroyed() override { Hub::OrderMapOpenedForInspect = false; }

    void ShowAcceptButton() { acceptButton->Object().SetActive(true); }
    void Accept() {
        acceptButton->SetInteractable(false);  // once is enough
        Hub::OnOrderMapClosed();
        OpenGarage();
    }
    // Unlike Accept, this leads back to driving: the main scene, the idle screen and a game that
    // runs again.
    void Back() {
        Hub::OnOrderMapClosed();
        Hub::ChangeSceneAdditive(SceneType::Main);
        Hub::ChangeScreen(ScreenType::Idle);
        Hub::ResumeGame();
    }
};
REGISTER(OrderMapScreenController)
CALLABLE(OrderMapScreenController, OpenGarage)
CALLABLE(OrderMapScreenController, OpenGarageForNewDivision)

}  // namespace UI::OrderMap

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

namespace EventManager = Managers::EventManager;

namespace UI::Screens {

/// Only tells something, and closes.
class InfoScreenController final : public UIScreen {
public:
    void Close() { EventManager::HideScreen(this, false); }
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
        startJourneyButton->Object().SetActive(false);
        EventManager::GarageFrontOpened();
        co_await Until([] { return !EventManager::IsTutorialRunning; });
        EventManager::ActivateTruckAnimation();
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
        EventManager::OnOrderMapOpened();
        acceptButton->Object().SetActive(false);
        backButton->Object().SetActive(EventManager::OrderMapOpenedForInspect);
        newCustomerFoundPanel->SetActive(!EventManager::OrderMapOpenedForInspect);
    }
    void OpenGarage() { GarageDoor::EnterForOrder(&EventManager::OnGarageOpened).Forget(); }
    void OpenGarageForNewDivision() {
        GarageDoor::EnterForOrder(&EventManager::OnGarageOpenedForNewDivision).Forget();
    }

private:
    void OnEnabled() override {
        Listen(acceptButton->onClick, &OrderMapScreenController::Accept);
        Listen(backButton->onClick, &OrderMapScreenController::Back);
        Listen(EventManager::ActivateOrderMapAcceptButton, &OrderMapScreenController::ShowAcceptButton);
    }
    void OnDestroyed() override { EventManager::OrderMapOpenedForInspect = false; }

    void ShowAcceptButton() { acceptButton->Object().SetActive(true); }
    void Accept() {
        acceptButton->SetInteractable(false);  // once is enough
        EventManager::OnOrderMapClosed();
        OpenGarage();
    }
    void Back() {
        EventManager::OnOrderMapClosed();
        EventManager::ChangeSceneAdditive(SceneType::Main);
        EventManager::ChangeScreen(ScreenType::Idle);
        EventManager::ResumeGame();
    }
};
REGISTER(OrderMapScreenController)
CALLABLE(OrderMapScreenController, OpenGarage)
CALLABLE(OrderMapScreenController, OpenGarageForNewDivision)

}  // namespace UI::OrderMap

/*
 * Plays two talks with a customer and lets the panel for a finished car leave in two steps. Each
 * talk slides the backgrounds in, calls the truck and brings the customer on; the click on its
 * last button records in ServedCustomers what is now settled and leaves the screen. OrderChain
 * reads those records to decide which talk comes next, so a talk that ends without its record is
 * due again. The panel has no part in this: it shrinks, fades and is then hidden by its base
 * class.
 */
#include "core/data/levels/CustomerInfo.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Screens.h"
#include "orders/CustomerDialogue.h"
#include "orders/ServedCustomers.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens {

/// What the customer says about the car that comes first.
class CarCompleteScreenController final : public CustomerDialogue {
public:
    Ref<QXButton> startButton;
    FIELDS_AFTER(CustomerDialogue, startButton)

private:
    void OnEnabled() override {
        CustomerDialogue::OnEnabled();
        Listen(startButton->onClick, &CarCompleteScreenController::CloseButtonAction);
    }
    std::vector<QXButton*> LastButtons() const override { return {startButton.Get()}; }
    Task<> Talk(CancelToken token) override {
        co_await Seconds(1, token);
        SlideBackgrounds(true);
        Hub::ActivateTruckAnimation();
        co_await EnterCustomer({&CustomerInfo::CarStartScreenMessage}, startButton, token);
    }
    // The words are struck off before the level starts: OrderChain::OnStartGame opens this screen
    // as long as they are due.
    void CloseButtonAction() {
        ServedCustomers::SetHasWordsForCar(false);
        Hub::ChangeScreen(ScreenType::Idle);
        Hub::NewLevelStarted();
    }
};
REGISTER(CarCompleteScreenController)

/// The customer takes his cars.
class DeliverScreenController final : public CustomerDialogue {
public:
    Ref<QXButton> deliverCarsButton;
    FIELDS_AFTER(CustomerDialogue, deliverCarsButton)

private:
    void OnEnabled() override {
        CustomerDialogue::OnEnabled();
        Listen(deliverCarsButton->onClick, &DeliverScreenController::EndConversation);
    }
    // The flag is global and outlives the screen, so it is cleared here too, for a screen that
    // goes without a click on its button.
    void OnDestroyed() override { Hub::DeliverCarsOpened = false; }
    std::vector<QXButton*> LastButtons() const override { return {deliverCarsButton.Get()}; }
    // The customer whose cars are waiting, not the one of the car in hand: with three active
    // garages it is that of garage 3, even while the player is back at a car of garage 1.
    const CustomerInfo* Customer() const override {
        return customerData->GetCustomerOf(ServedCustomers::Waiting(*currentLevel));
    }
    Task<> Talk(CancelToken token) override {
        SlideBackgrounds(true);
        Hub::ActivateTruckAnimation();
        co_await EnterCustomer({&CustomerInfo::DeliverOrderMessage1, &CustomerInfo::DeliverOrderMessage2},
                               deliverCarsButton, token);
    }
    void EndConversation() {
        Hub::DeliverCarsOpened = false;
        Hub::PauseGame();
        // Stores the number that OrderChain compares. With three active garages Delivered becomes
        // 3, 3 > 3 fails, and no delivery opens until a fourth garage is active.
        ServedCustomers::SetDelivered(ServedCustomers::Waiting(*currentLevel));
        Hub::HidePopupScreen(ScreenType::Delivery);
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
};
REGISTER(DeliverScreenController)

/// Leaves with a flourish.
class CarCompletePanel final : public UIScreen {
public:
    Ref<RectTransform> scaleTarget;
    FIELDS(scaleTarget)

    void Show() override {
        // Either half of an earlier Hide may still be running; left alone, it would end in
        // UIScreen::Hide and take away the panel just shown.
        _tween.Kill();
        _fadeoutTween.Kill();
        UIScreen::Show();
        // Hide leaves the scale at 0.
        scaleTarget->Object().transform.SetLocalScale(glm::vec3(1));
    }
    // Half a second of shrinking, then half a second of fading, so UIScreen::Hide comes after
    // about 1 s. With the tutorial skipped it comes at once.
    void Hide(bool shouldDestroy) override {
        if (gameSettings->IsTutorialSkipped()) return UIScreen::Hide(shouldDestroy);
        Object().GetOrAddComponent<CanvasGroup>().SetBlocksRaycasts(false);  // the player drives by now
        _tween = Tween::Scale(scaleTarget, 0, 0.5f).OnComplete(this, [this, shouldDestroy] {
            _fadeoutTween = Tween::Value(canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.5f)
                                .OnComplete(this, [this, shouldDestroy] { UIScreen::Hide(shouldDestroy); });
        });
    }

private:
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Tween _tween, _fadeoutTween;
};
REGISTER(CarCompletePanel)

}  // namespace UI::Screens

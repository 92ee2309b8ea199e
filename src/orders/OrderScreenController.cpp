/*
 * Runs the talk in which a customer orders his cars, with a guide's introduction before it for a
 * new player. Talk either calls the truck and goes straight to Order, or lets the guide speak and
 * stops; the start button then carries on through GuideLeaves into the same Order. Order waits for
 * the truck, so ActivateTruckAnimation must be called on each way that leads there. The play
 * button ends the talk and saves the progress that OrderChain reads.
 */
#include "core/data/levels/CustomerInfo.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "orders/CustomerDialogue.h"
#include "orders/ServedCustomers.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens {

/// The customer comes with his truck and orders his cars. Before the very first order a guide says what this
/// is about.
class OrderScreenController final : public CustomerDialogue {
public:
    Ref<QXButton> startButton, playButton;
    Ref<SceneObject> guide;  // his figure, in place of the customer's picture
    std::vector<std::string> tutorialLines;
    FIELDS_AFTER(CustomerDialogue, startButton, playButton, guide, tutorialLines)

private:
    void OnEnabled() override {
        CustomerDialogue::OnEnabled();
        Listen(startButton->onClick, &OrderScreenController::EndIntroduction);
        Listen(playButton->onClick, &OrderScreenController::EndConversation);
    }
    std::vector<QXButton*> LastButtons() const override { return {startButton.Get(), playButton.Get()}; }

    Task<> Talk(CancelToken token) override {
        // The guide's part goes on from a button click, outside this task. The token is kept so
        // that what follows still ends together with this show.
        _token = token;
        if (gameLoopSettings->IsLaunchedBefore()) {
            Hub::ActivateTruckAnimation();
            co_return co_await Order(token);
        }
        SlideBackgrounds(true);
        co_await SlideCharacter(true).Wait(token);
        Say(tutorialLines, *startButton);
    }
    void EndIntroduction() { GuideLeaves(_token).Forget(); }
    // The truck is called first, so it drives while the guide slides out, and less of its way is
    // left to wait for in Order.
    Task<> GuideLeaves(CancelToken token) {
        Hub::ActivateTruckAnimation();
        CloseMessage();
        startButton->Object().SetActive(false);
        co_await SlideCharacter(false).Wait(token);
        SlideBackgrounds(false);
        co_await Order(token);
    }
    Task<> Order(CancelToken token) {
        // GarageTruck clears the flag each time it sets out, so an earlier arrival does not count
        // for this order.
        co_await Until([] { return Hub::TruckArrived; }, token);
        SlideBackgrounds(true);
        // The guide and the customer take turns in the same place. The swap is made after the
        // wait, so the customer never shows before his truck stands.
        guide->SetActive(false);
        characterImage->Object().SetActive(true);
        characterImage->Object().transform.SetLocalScale(glm::vec3(1.5f));
        characterImage->Rect().SetAnchoredPosition({-57, -78});
        co_await EnterCustomer({&CustomerInfo::StartOrderMessage1, &CustomerInfo::StartOrderMessage2},
                               playButton, token);
    }
    // Each record turns off one cause of this talk or turns on the next. Launched before means no
    // guide and no first meeting at later starts; the ordered garage number makes
    // OrderChain::IsOrderDue false; the words for the car bring up the car screen at the next
    // start on the road.
    void EndConversation() {
        Hub::FetchAndBuild();
        gameLoopSettings->SetIsLaunchedBefore(true);
        ServedCustomers::SetOrdered(currentLevel->GetCurrentGarageID());
        ServedCustomers::SetHasWordsForCar(true);
    }

    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    CancelToken _token;  // of the present show
};
REGISTER(OrderScreenController)

}  // namespace UI::Screens

/*
 * Shows what the player earned while away and pays it out, plainly or threefold after an ad. Begin
 * fills the labels and starts a watch that enables the ad button once an ad is ready. Both buttons
 * normally end in Collect, which sends the money flying, raises the claim event and returns to the
 * idle screen. An ad can outlast the screen, so its callback carries its own Earning and then
 * credits the money directly.
 */
#include <cmath>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/time/TimeSpan.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace OfflineEarningSystem {

namespace {
constexpr float rewardMultiplier = 3;  // for an ad

std::string Short(double number) { return ToLocalText(number, number == std::floor(number) ? "F0" : "F1"); }

/// What was owed when the ad began, and whether the player has collected since, on whichever screen.
struct Earning {
    explicit Earning(double reward) : reward(reward) {}
    void Collected() { isCollected = true; }

    const double reward;
    bool isCollected = false;
    // Bound to this address, so an Earning must not be moved or copied; it is held by a
    // shared_ptr. Declared last, so that isCollected is set up before an event can reach it.
    const Subscription collected{Hub::OfflineEarningRewardClaimed, Event<>::Make(this, &Earning::Collected)};
};
}  // namespace

/// Gives what the player earned while he was away, or three times as much for an ad.
class OfflineEarningScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> rewardText, timeText, buttonText;
    Ref<Label> fullText;  // may be missing
    Ref<Image> progressImage;
    Ref<Button> noButton, rewardedButton;
    Ref<SceneObject> adObject, loadingObject;  // on the rewarded button, while an ad is ready or not
    Ref<SceneObject> timeMultiplierObject, currencyMultiplierObject;  // what cards add
    Ref<Label> timeMultiplierText, currencyMultiplierText;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(rewardText, timeText, buttonText, fullText, progressImage, noButton, rewardedButton, adObject,
           loadingObject, timeMultiplierObject, currencyMultiplierObject, timeMultiplierText,
           currencyMultiplierText, currencyFlyActionHandler)

    void Begin() override {
        _clickedRewarded = false;
        ShowReward();
        buttonText->SetText("COLLECT x" + Short(rewardMultiplier));
        ShowCard(CardUpgradeType::OfflineEarningTime, timeMultiplierObject, timeMultiplierText,
                 Hub::GetCardExactEffectValue(CardUpgradeType::OfflineEarningTime));
        ShowCard(CardUpgradeType::OfflineEarningMultiplier, currencyMultiplierObject, currencyMultiplierText,
                 Hub::GetCardEffectValue(CardUpgradeType::OfflineEarningMultiplier));
        EnableButtons();
        // Ends the watch of an earlier opening before a new one starts.
        _watch.Renew();
        WatchForAd(_watch.Token()).Forget();
    }

private:
    void OnEnabled() override {
        Listen(noButton->onClick, &OfflineEarningScreenController::NoFunction);
        Listen(rewardedButton->onClick, &OfflineEarningScreenController::RewardedFunction);
    }
    void OnDisabled() override { _watch.Cancel(); }
    /// Who puts the phone away again before he collects is owed more.
    void OnApplicationPause(bool paused) override {
        if (!paused && Hub::GetOfflineEarningReward() > _reward) ShowReward();
    }

    void ShowReward() {
        // Kept, because Collect pays this stored amount, the one shown, rather than asking again.
        _reward = Hub::GetOfflineEarningReward();
        const TimeSpan away = Hub::GetOfflineEarningTime(), limit = Hub::GetOfflineEarningTimeLimit();
        rewardText->SetText(Utilities::CurrencyFormatter::Format(_reward));
        timeText->SetText(Short(away.TotalHours()) + "h/" + Short(limit.TotalHours()) + "h");
        if (fullText) {
            // The time arrives capped at the limit: 5 hours away with a limit of 2 shows 2h/2h,
            // and equal already means full.
            fullText->Object().SetActive(away >= limit);
            fullText->SetText("Your car stopped earning after " + Short(limit.TotalHours()) + "h");
        }
        // 30 minutes of a limit of 120 fill a quarter.
        progressImage->SetFillAmount(Normalize(static_cast<float>(away.TotalMinutes()), 0,
                                               static_cast<float>(limit.TotalMinutes()), 0, 1));
    }
    static void ShowCard(CardUpgradeType card, const Ref<SceneObject>& object, const Ref<Label>& text,
                         float value) {
        if (object) object->SetActive(Hub::IsCardUnlocked(card));
        if (text) text->SetText("x" + Short(value));
    }
    void EnableButtons() {
        noButton->SetInteractable(true);
        const bool isReady = !_clickedRewarded && PipwhistleAPI::IsRewardedReady();
        rewardedButton->SetInteractable(isReady);
        // After a try the icons stay as they are, or the button would look as if another ad were
        // loading.
        if (_clickedRewarded) return;
        if (adObject) adObject->SetActive(isReady);
        if (loadingObject) loadingObject->SetActive(!isReady);
    }
    Task<> WatchForAd(CancelToken token) {
        while (!PipwhistleAPI::IsRewardedReady()) co_await Seconds(0.15, token);
        EnableButtons();
    }

    void NoFunction() { Collect(1); }
    void RewardedFunction() {
        _clickedRewarded = true;  // one try each time
        for (const Ref<Button>& button : {noButton, rewardedButton}) button->SetInteractable(false);
        // A watch still running would call EnableButtons and free the no button in the middle of
        // the ad.
        _watch.Cancel();
        adName->SetValue("rwOfflineEarning");
        const auto onEnd = [screen = Ref(this),
                            earning = std::make_shared<Earning>(_reward)](bool isWatched) {
            const bool isCollected = earning->isCollected;
            // Still open and uncollected: Collect does the rest, or after an unfinished ad only
            // the plain button comes back.
            if (screen && screen->IsRunning() && !isCollected)
                return isWatched ? screen->Collect(rewardMultiplier) : screen->EnableButtons();
            if (!isWatched) return;
            // Of 100 already collected, 200 is added to make up the threefold; uncollected, the
            // full 300 comes here, and the claim is raised as Collect would.
            Hub::AddSoftCurrency(earning->reward * (isCollected ? rewardMultiplier - 1 : rewardMultiplier));
            if (!isCollected) Hub::OfflineEarningRewardClaimed();
        };
        adManager->ShowReward(onEnd, AdReward::ThisWorld);
    }
    void Collect(float multiplier) {
        const double reward = std::exchange(_reward, 0);  // a second tap finds nothing
        // With nothing left no money flies, but the claim and the change of screen still happen.
        if (reward > 0)
            currencyFlyActionHandler->QueueCurrencyFly(reward * multiplier, true, {.delay = 0.2f});
        // Before the screen changes, so that the manager no longer counts the reward as owed and
        // doesn't open this screen again.
        Hub::OfflineEarningRewardClaimed();
        Hub::ChangeScreen(ScreenType::Idle);
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    double _reward = 0;
    bool _clickedRewarded = false;
    CancelSource _watch;
};

REGISTER(OfflineEarningScreenController)

}  // namespace OfflineEarningSystem

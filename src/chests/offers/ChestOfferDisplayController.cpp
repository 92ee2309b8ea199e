/*
 * Runs the timed offer of two chests from its start to a claim or to its end. Initialize takes the
 * next chest, stores the pair under timerKey and starts a timer that is kept outside this
 * component, so OnEnabled can pick the same offer up again. Ticks move the bars and the countdown.
 * Expiry shows an interstitial and gives the free chest; a tap on the other card cancels the timer
 * and shows a rewarded ad. OnChestRewardGranted then tells the waiting ChestOfferTimer that the
 * offer is over.
 */
#include <cmath>

#include "chests/ChestTables.h"
#include "chests/offers/ChestGift.h"
#include "chests/offers/ChestOfferDisplay.h"
#include "chests/offers/OfferStateService.h"
#include "chests/offers/OfferTimerService.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Chests.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Rewards.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;

namespace Chest::CustomizationChestStack {

/// The chests of the offer that runs.
struct OfferMetadata {
    ChestType Free{}, Rewarded{};
};

/// Where chests wait in a stack, they are offered on the idle screen itself: the better one for an ad, and
/// the other by itself when the time is up.
class ChestOfferDisplayController final : public Component {
public:
    Ref<ChestOfferDisplay> freeOfferDisplay, rwdOfferDisplay;
    Ref<CanvasGroup> countdownParent;
    Ref<Label> countdownText;
    Ref<ICurrencyFlyActionHandler> chestFlyActionHandler;
    bool fillCountsDown = true;
    float offerDuration = 5;  // seconds
    // Names the timer and the stored offer alike, and tells this offer's ticks from those of other
    // timers.
    std::string timerKey = "CustomizationChestOffer";
    FIELDS(freeOfferDisplay, rwdOfferDisplay, countdownParent, countdownText, chestFlyActionHandler,
           fillCountsDown, offerDuration, timerKey)

private:
    void OnEnabled() override;
    // The offer is paused, not cancelled: OnEnabled finds it by its key and goes on.
    void OnDisabled() override { offerTimer->Pause(timerKey); }
    bool FeatureGateDisabled();

    void Initialize();
    void ShowOffer();
    void HideOffer();
    void HandlePausePolicy(bool shouldPause);
    void OnTimerTick(const std::string& key, float progress, float remaining);
    void OnTimerExpired(const std::string& key);
    void ShowCountdown(int seconds);
    void GiveChest(ChestType chestType);
    void RewardedChestClaim();

    Inject<ChestSystem::ChestFunnelSO> chestFunnel{this};
    Inject<ChestGift> chestGift{this};
    Inject<OfferTimerService> offerTimer{this};
    Inject<OfferStateService> offerState{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> chestRewardedWatched{this, "chestRewardedWatched"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    OfferMetadata _offer;
    int _lastDisplayedCountdown = 0;  // none
    Tween _countdownFade;
};
REGISTER(ChestOfferDisplayController)

void ChestOfferDisplayController::OnEnabled() {
    if (FeatureGateDisabled()) return;
    Listen(Hub::ShowChestOffer, &ChestOfferDisplayController::Initialize);
    Listen(offerTimer->OnTick, &ChestOfferDisplayController::OnTimerTick);
    Listen(offerTimer->OnExpired, &ChestOfferDisplayController::OnTimerExpired);
    Listen(offerState->OnShouldPauseChanged, &ChestOfferDisplayController::HandlePausePolicy);
    Listen(rwdOfferDisplay->OnClaim, &ChestOfferDisplayController::RewardedChestClaim);
    // An offer that was under way is shown again from the stored pair, without asking the funnel
    // for another chest.
    if (offerTimer->TryGetMetadata(timerKey, _offer)) {
        ShowOffer();
    } else {
        HideOffer();
    }
    offerState->ForceRecompute();  // another screen showed until now
    // Called by hand as well, because ForceRecompute raises its event only on a change, while
    // OnDisabled has paused the timer whatever the state was.
    HandlePausePolicy(offerState->ShouldPause());
}

// More than a question: with the stack switched off it also drops a timer that was left and hides
// both cards.
bool ChestOfferDisplayController::FeatureGateDisabled() {
    if (gameSettings->CustomizationChestStack()) return false;
    offerTimer->Cancel(timerKey);
    HideOffer();
    Hub::OnChestRewardGranted();  // who has declined a chest in the popup is back: the next may come
    return true;
}

void ChestOfferDisplayController::Initialize() {
    const std::optional<ChestType> next = chestFunnel->GetNextChestType();
    // Without a chest to offer the wait in OfferChest has to end all the same, or no later offer
    // would come.
    if (!next) return Hub::OnChestRewardGranted();
    _offer = {.Free = *next, .Rewarded = OneTierUp(*next)};
    // Stored before the timer starts, so that a running timer has its pair for OnEnabled to find.
    offerTimer->SetMetadata(timerKey, _offer);
    ShowOffer();
    offerTimer->StartIfMissing(timerKey, offerDuration, fillCountsDown);
}

// Serves new and resumed offers alike, so it reads nothing but _offer and the timer. Initialize
// comes first, since it wakes the cards that HideNow has put to sleep.
void ChestOfferDisplayController::ShowOffer() {
    freeOfferDisplay->Initialize(_offer.Free);
    rwdOfferDisplay->Initialize(_offer.Rewarded);
    // The button's name for analytics depends on the tier, so it is set anew with each offer.
    rwdOfferDisplay->chestClaimButton->buttonType = RewardedButton(_offer.Rewarded);
    for (const Ref<ChestOfferDisplay> display : {freeOfferDisplay.Get(), rwdOfferDisplay.Get()}) {
        display->UpdateOfferDuration(offerTimer->GetProgress(timerKey));
        display->ShowOrHideOffer(true);
    }
}

void ChestOfferDisplayController::HideOffer() {
    freeOfferDisplay->HideNow();
    rwdOfferDisplay->HideNow();
    ShowCountdown(0);
}

void ChestOfferDisplayController::HandlePausePolicy(bool shouldPause) {
    shouldPause ? offerTimer->Pause(timerKey) : offerTimer->Resume(timerKey);
}

void ChestOfferDisplayController::OnTimerTick(const std::string& key, float progress, float remaining) {
    if (key != timerKey) return;
    freeOfferDisplay->UpdateOfferDuration(progress);
    rwdOfferDisplay->UpdateOfferDuration(progress);
    constexpr float longestCountdown = 3;
    // The warning shows only if an ad is ready to follow. With 2.4 seconds left it reads 3, with
    // 0.8 it reads 1, and with 3.2 it stays hidden.
    const bool isClose = remaining <= longestCountdown && adManager->IsInterstitialReady();
    ShowCountdown(isClose ? static_cast<int>(std::ceil(remaining)) : 0);
}

// Ticks come far more often than the number changes, so an unchanged number ends here. From 0 to 3
// the text fades in, from 3 to 2 only the text changes, and from 1 to 0 it vanishes at once.
void ChestOfferDisplayController::ShowCountdown(int seconds) {
    const int before = std::exchange(_lastDisplayedCountdown, seconds);
    if (before == seconds) return;
    countdownText->SetText(seconds > 0 ? Text::Format("AD IN {0}", seconds) : "");
    if (before > 0 && seconds > 0) return;
    _countdownFade.Kill();
    countdownParent->SetAlpha(0);
    if (seconds > 0)
        _countdownFade =
            Utilities::CanvasUtilities::DOFade(*countdownParent, 1, 0.15f).Ease(Ease::InOutSine).Unscaled();
}

void ChestOfferDisplayController::OnTimerExpired(const std::string& key) {
    if (key != timerKey) return;
    // Both cards go before the ad is asked for, so that the better chest can't be claimed any
    // more.
    HideOffer();
    adName->SetValue("intIdleCarChest");
    // However the ad ends, the chest is his.
    adManager->ShowInterstitial([me = Ref(this), gift = chestGift.Get(), type = _offer.Free] {
        // The controller may be gone when the ad ends. Then no chest can fly on the screen, and it
        // is queued directly; the type was copied for the same reason.
        me ? me->GiveChest(type) : gift->Queue(type);
        Hub::OnChestRewardGranted();
    });
}

void ChestOfferDisplayController::GiveChest(ChestType chestType) {
    // The type has to be set first, since the call that queues the flight carries only the amount.
    chestFlyActionHandler->SetCurrencyType(RewardKind::Of(chestType).type);
    chestFlyActionHandler->QueueCurrencyFly(1, true);
}

void ChestOfferDisplayController::RewardedChestClaim() {
    // Cancelled before anything else, or the timer could run out during the ad and give the free
    // chest too.
    offerTimer->Cancel(timerKey);
    HideOffer();
    chestRewardedWatched->SetValue("yes");
    adName->SetValue(RewardedAd(_offer.Rewarded));
    adManager->ShowReward([me = Ref(this), gift = chestGift.Get(), type = _offer.Rewarded](bool isWatched) {
        // The chest opens at once only where this screen still runs. A chest that is queued
        // instead, or an ad that wasn't watched, ends the offer here.
        if (isWatched && me && me->IsRunning()) return gift->Give(type).Forget();
        if (isWatched) gift->Queue(type);
        Hub::OnChestRewardGranted();
    });
}

}  // namespace Chest::CustomizationChestStack

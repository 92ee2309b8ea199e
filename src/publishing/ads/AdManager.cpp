/*
 * Shows interstitial and rewarded ads one at a time and lets the game go on however an ad ends.
 * Each showing is a shared Request, which the ad's callbacks and a timer hold and settle between
 * them. Its touch shield stands for an ad still open, its onEnd for a reward not yet given;
 * whoever comes first acts, and later calls find nothing to do. On the way the values and counts
 * for analytics are written.
 */
#include "publishing/ads/AdManager.h"

#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/hub/PipwhistleRecords.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/screens/TouchShield.h"
#include "core/vocabulary/AttributionTokens.h"
#include "core/vocabulary/Races.h"
#include "platform/partners/IAdMediation.h"
#include "platform/tasks/Raised.h"
#include "platform/tasks/Waits.h"
#include "publishing/RunSafely.h"

namespace Managers {

namespace {
constexpr double longestSilence = 10;  // seconds from the request until an ad shows
constexpr double longestAd = 120;
constexpr double lateReward = 0.5;  // some networks tell of the reward after the ad has closed
}  // namespace

/// An ad on its way, from the tap until the game goes on. The reward may come later still.
struct AdManager::Request {
    // Reward empties it, Close doesn't. A reward after Close therefore still gets through, and the
    // caller hears false first and true later; a reward before Close leaves only the true.
    std::function<void(bool)> onEnd;
    // A reference, so the event has to outlive the request.
    const Event<>& onClosed;
    const char* whenMissing = nullptr;  // what the player reads when no ad comes
    const AdReward reward;
    const Purse purse;                     // of the moment when it was asked for
    const std::string name, place, offer;  // as analytics know it
    std::unique_ptr<TouchShield> shield = std::make_unique<TouchShield>();
    bool isShown = false;

    /// Answers whether it is the first time.
    bool Reward() {
        if (!onEnd) return false;
        RunOnce(onEnd, true);
        return true;
    }
    /// The game goes on, with or without the reward.
    void Close() {
        if (!shield) return;
        // Goes first, so that the callback below finds IsBusy false and may ask for another ad.
        shield.reset();
        RunSafely(onEnd, false);
        onClosed();
    }
    void Fail() {
        // Tested here as well as in Close, or a request closed long ago would still show the
        // message.
        if (!shield) return;
        Close();
        if (whenMissing) EventManager::ShowLockedButtonInfo(whenMissing);
    }
};

void AdManager::Initialize() {
    PipwhistleAPI::AddDebugMethod(
        "Enable AutoRW",
        [this] {
            autoClaimRewards = true;
            PipwhistleAPI::DangerousSetAutoLogAdRevenueEvents(false);
        },
        "");
}

bool AdManager::IsAdIntervalPassed() const {
    const bool isBehindRace = EventManager::IsAnyRacePanelActive;
    if (isBehindRace && gameSettings->IsRaceInterstitialBlocked()) return false;
    const float interval = isBehindRace ? gameSettings->GetRaceAdInterval() : gameSettings->GetAdInterval();
    // The test is strict: with an interval of 60, exactly 60 seconds aren't enough.
    return PipwhistleAPI::SecondsAfterLastAd() > interval;
}

bool AdManager::IsInterstitialReady() const {
    return PipwhistleAPI::IsInterstitialReady() && EventManager::FirstChestOpened() && IsAdIntervalPassed();
}

bool AdManager::IsBusy() const { return last && last->shield; }

// The order decides where modes overlap: a dungeon during a loaded weekend event counts as
// Dungeon.
AdManager::Purse AdManager::PurseNow() const {
    if (EventManager::DungeonModeActive) return Purse::Dungeon;
    if (raceMode->Value() == RaceMode::Rivalry) return Purse::RivalRace;
    return EventManager::WeekendEventLoaded ? Purse::Weekend : Purse::Own;
}

// A reward may be paid into the purse it was asked for or into Own, and Weekend also takes the
// kind Everywhere. One asked for in Dungeon is thus held back in RivalRace and paid in Own.
bool AdManager::CanPay(const Request& request) const {
    const Purse purse = PurseNow();
    return purse == Purse::Own || purse == request.purse ||
           (purse == Purse::Weekend && request.reward == AdReward::Everywhere);
}

std::shared_ptr<AdManager::Request> AdManager::Begin(std::function<void(bool)> onEnd, const Event<>& onClosed,
                                                     const char* whenMissing, AdReward reward,
                                                     const std::string& offer) {
    // Copies the ad's name and place as they are now, so CheckAdPlace has to run before Begin.
    auto request = std::make_shared<Request>(std::move(onEnd), onClosed, whenMissing, reward, PurseNow(),
                                             adName->Value(), adPlace->Value(), offer);
    // Replaces a closed request that may still have its reward to come; that one lives on in its
    // callbacks.
    last = request;
    TellAbout(*request);
    GiveUpOnSilence(request).Forget();
    return request;
}

/// An ad may pause the game, and pauses don't count.
Task<> AdManager::GiveUpOnSilence(std::shared_ptr<Request> request) {
    // Runs to its end for every request, as nothing cancels it; on a closed one Fail and Close do
    // nothing. An ad that hasn't shown fails after 10 seconds, a shown one is closed 130 seconds
    // after the request.
    co_await UnscaledSeconds(longestSilence);
    if (!request->isShown) co_return request->Fail();
    co_await UnscaledSeconds(longestAd);  // some never tell that they have ended
    request->Close();
}

Task<> AdManager::CloseSoon(std::shared_ptr<Request> request) {
    // With the reward given onEnd is empty and the game goes on at once. Otherwise half a second
    // is left for it, so that the caller needn't hear false first.
    if (request->onEnd) co_await UnscaledSeconds(lateReward);
    request->Close();
}

void AdManager::ShowInterstitial(std::function<void()> goOn) {
    if (IsBusy() || !EventManager::FirstChestOpened() || !IsAdIntervalPassed()) return RunSafely(goOn);
    // The conditions of IsInterstitialReady are taken apart here, so that only a missing ad is
    // logged and not a pause that is too short.
    if (!PipwhistleAPI::IsInterstitialReady()) {
        RunSafely(goOn);
        PipwhistleAPI::WriteLine("Interstitial not ready!.");
        return;
    }
    CheckAdPlace();
    OnBeforeInterstitialDisplayed();
    PipwhistleAPI::TrackEvent("intAdStart");
    const auto request = Begin([goOn = std::move(goOn)](bool) { goOn(); }, OnInterstitialHidden, nullptr,
                               AdReward::Everywhere);
    const auto close = [request] { request->Close(); };
    PipwhistleAPI::ShowInterstitialAd({.OnPreconditionFailed = close,
                                       .OnAdDisplayFailed = close,
                                       .OnAdDisplayStart = [request] { request->isShown = true; },
                                       .OnAdRevenuePaid = [this](const AdInfo& ad) { NoteRevenue(ad); },
                                       .OnAdDisplayEnd =
                                           [this, request] {
                                               TellAbout(*request);
                                               // An ad that ends after the timer has closed the
                                               // request still counts; only the Close below is then
                                               // without effect.
                                               CountInterstitial();
                                               request->Close();
                                           }});
}

void AdManager::ShowReward(std::function<void(bool isWatched)> onEnd, AdReward kind,
                           const std::string& offer) {
    if (IsBusy()) return RunSafely(onEnd, false);
    CheckAdPlace();
    OnBeforeRewardedDisplayed();
    const auto request = Begin(std::move(onEnd), OnRewardedHidden, "NO AD RIGHT NOW", kind, offer);
    const auto reward = [this, request] { Reward(request).Forget(); };
    if (autoClaimRewards) {
        // Has to come before Close, or the caller would hear false first. The purse was noted just
        // now, so CanPay has nothing to hold back.
        reward();
        return request->Close();
    }
    PipwhistleAPI::TrackEvent("rwAdStart");
    const auto fail = [request] { request->Fail(); };
    PipwhistleAPI::ShowRewardedAd({.OnPreconditionFailed = fail,
                                   .OnAdDisplayFailed = fail,
                                   .OnAdDisplayStart = [request] { request->isShown = true; },
                                   .OnAdRevenuePaid = [this](const AdInfo& ad) { NoteRevenue(ad); },
                                   .OnRewardReceived = reward,
                                   .OnAdDisplayEnd = [request] { CloseSoon(request).Forget(); }});
}

/// An ad that was given up may end where money goes to another car. Then the reward waits for the road.
Task<> AdManager::Reward(std::shared_ptr<Request> request) {
    while (!CanPay(*request)) co_await Raised(EventManager::StartGame);
    TellAbout(*request);
    // Only after TellAbout, which clears offerAction.
    if (!request->offer.empty()) offerAction->SetValue("offerAccepted");
    // A network that reports the same reward twice finds onEnd empty the second time, and nothing
    // is counted.
    if (request->Reward()) CountReward();
}

/// Comes before each event of an ad, since there may have been another ad or offer meanwhile. Who pays a
/// boost then tells how long it lasts.
void AdManager::TellAbout(const Request& request) {
    adName->SetValue(request.name);
    adPlace->SetValue(request.place);
    offerName->SetValue(request.offer);
    offerAction->SetValue("");
    rwAdDuration->SetValue(0);
}

void AdManager::CountInterstitial() {
    sessionInterstitialCount->Add(1);
    totalInterstitialCount->Add(1);
    PipwhistleAPI::TrackEvent("intAdComp");
    PipwhistleAPI::TrackMeasurementEvent(AttributionTokens::TryGetToken("int_count"));
}

void AdManager::CountReward() {
    sessionRewardedCount->Add(1);
    totalRewardedCount->Add(1);
    PipwhistleAPI::TrackEvent("rwAdComp");
    PipwhistleAPI::TrackMeasurementEvent(AttributionTokens::TryGetToken("rw_count"));
    EventManager::RewardedWatched();
}

// The cumulative value grows with each ad, while the other two describe the latest one alone.
void AdManager::NoteRevenue(const AdInfo& ad) {
    cumulativeAdRevenue->Add(ad.revenue);
    adRevenue->SetValue(ad.revenue);
    adNetwork->SetValue(ad.network);
}

void AdManager::CheckAdPlace() {
    if (!EventManager::WeekendEventLoaded) return adPlace->SetValue("idle");
    // Without a matching weekend event the place stays as it was.
    if (const WeekendEvent* weekend = WeekendEvent::Find(currentEvent->GetCurrentEventType()))
        adPlace->SetValue(weekend->place);
}

}  // namespace Managers

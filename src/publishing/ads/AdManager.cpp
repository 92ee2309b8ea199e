#include "publishing/ads/AdManager.h"

#include "core/data/ActiveEventInstance.h"
#include "core/hub/PipwhistleRecords.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/AttributionTokens.h"
#include "platform/partners/IAdMediation.h"
#include "publishing/RunSafely.h"

namespace Managers {

namespace {
/// The last that is heard of an ad: then the game goes on.
std::function<void()> Last(const std::function<void()>& callback, const Event<>& hidden) {
    return [callback, &hidden] {
        RunSafely(callback);
        hidden();
    };
}
}  // namespace

void AdManager::Initialize() {
    PipwhistleAPI::AddDebugMethod(
        "Enable AutoRW",
        [this] {
            autoClaimRewards = true;
            configs->pipwhistle.adSettings.sendRevenueEventAutomatically = false;
        },
        "");
}

bool AdManager::IsAdIntervalPassed() const {
    const bool isBehindRace = EventManager::IsAnyRacePanelActive;
    if (isBehindRace && gameSettings->IsRaceInterstitialBlocked()) return false;
    const float interval = isBehindRace ? gameSettings->GetRaceAdInterval() : gameSettings->GetAdInterval();
    return PipwhistleAPI::SecondsAfterLastAd() > interval;
}

bool AdManager::IsInterstitialReady() const {
    return PipwhistleAPI::IsInterstitialReady() && EventManager::FirstChestOpened() && IsAdIntervalPassed();
}

void AdManager::ShowInterstitial(const AdCallbacks& callbacks) {
    if (!EventManager::FirstChestOpened() || !IsAdIntervalPassed()) return RunSafely(callbacks.onDismiss);
    if (!PipwhistleAPI::IsInterstitialReady()) {
        RunSafely(callbacks.onDismiss);
        PipwhistleAPI::WriteLine("Interstitial not ready!.");
        return;
    }
    CheckAdPlace();
    OnBeforeInterstitialDisplayed();
    PipwhistleAPI::TrackEvent("intAdStart");
    PipwhistleAPI::ShowInterstitialAd(
        {.OnPreconditionFailed = Last(callbacks.onDismiss, OnInterstitialHidden),
         .OnAdDisplayFailed = Last(callbacks.onFail, OnInterstitialHidden),
         .OnAdDisplayStart = callbacks.onDisplayed,
         .OnAdRevenuePaid = [this](const AdInfo& ad) { NoteRevenue(ad); },
         .OnAdDisplayEnd =
             [this, callbacks] {
                 RunSafely(callbacks.onSuccess);
                 CountInterstitial();
                 RunSafely(callbacks.onHidden);
                 OnInterstitialHidden();
             }});
}

void AdManager::ShowReward(const AdCallbacks& callbacks) {
    const auto reward = [this, callbacks] {
        RunSafely(callbacks.onSuccess);
        CountReward();
    };
    CheckAdPlace();
    OnBeforeRewardedDisplayed();
    if (autoClaimRewards) {
        reward();
        OnRewardedHidden();
        return;
    }
    PipwhistleAPI::TrackEvent("rwAdStart");
    PipwhistleAPI::ShowRewardedAd({.OnPreconditionFailed = Last(callbacks.onDismiss, OnRewardedHidden),
                                   .OnAdDisplayFailed = Last(callbacks.onFail, OnRewardedHidden),
                                   .OnAdDisplayStart = callbacks.onDisplayed,
                                   .OnAdRevenuePaid = [this](const AdInfo& ad) { NoteRevenue(ad); },
                                   .OnRewardReceived = reward,
                                   .OnAdDisplayEnd = Last(callbacks.onHidden, OnRewardedHidden)});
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

void AdManager::NoteRevenue(const AdInfo& ad) {
    cumulativeAdRevenue->Add(ad.revenue);
    revenue->SetValue(ad.revenue);
    network->SetValue(ad.network);
}

void AdManager::CheckAdPlace() {
    if (!EventManager::WeekendEventLoaded) return adPlace->SetValue("idle");
    switch (currentEvent->GetCurrentEventType()) {
        case EventTypes::TokyoStreets:
            return adPlace->SetValue("tokyoEvent");
        case EventTypes::GermanAutobahn:
            return adPlace->SetValue("germanEvent");
        case EventTypes::DubaiDeserts:
            return adPlace->SetValue("dubaiEvent");
        case EventTypes::AmericanCountryside:
            return adPlace->SetValue("americaEvent");
        default:
            return;
    }
}

}  // namespace Managers

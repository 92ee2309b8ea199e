#include "publishing/ads/AdManager.h"

#include "core/data/ActiveEventInstance.h"
#include "core/hub/EventManager.h"
#include "core/hub/PipwhistleRecords.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/AttributionTokens.h"
#include "platform/partners/IAdMediation.h"

namespace Managers {

namespace {
void Run(const std::function<void()>& callback) {
    if (callback) callback();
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
    if (!EventManager::FirstChestOpened() || !IsAdIntervalPassed()) return Run(callbacks.onDismiss);
    if (!PipwhistleAPI::IsInterstitialReady()) {
        Run(callbacks.onDismiss);
        PipwhistleAPI::WriteLine("Interstitial not ready!.");
        return;
    }
    CheckAdPlace();
    OnBeforeInterstitialDisplayed();
    PipwhistleAPI::TrackEvent("intAdStart");
    const auto end = [](const std::function<void()>& callback) {
        return [callback] {
            Run(callback);
            OnInterstitialHidden();
        };
    };
    PipwhistleAPI::ShowInterstitialAd({.OnPreconditionFailed = end(callbacks.onDismiss),
                                       .OnAdDisplayFailed = end(callbacks.onFail),
                                       .OnAdDisplayStart = callbacks.onDisplayed,
                                       .OnAdRevenuePaid = [this](const AdInfo& ad) { NoteRevenue(ad); },
                                       .OnAdDisplayEnd =
                                           [this, callbacks] {
                                               Run(callbacks.onSuccess);
                                               CountInterstitial();
                                               Run(callbacks.onHidden);
                                               OnInterstitialHidden();
                                           }});
}

void AdManager::ShowReward(const AdCallbacks& callbacks) {
    const auto reward = [this, callbacks] {
        Run(callbacks.onSuccess);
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
    const auto end = [](const std::function<void()>& callback) {
        return [callback] {
            Run(callback);
            OnRewardedHidden();
        };
    };
    PipwhistleAPI::ShowRewardedAd({.OnPreconditionFailed = end(callbacks.onDismiss),
                                   .OnAdDisplayFailed = end(callbacks.onFail),
                                   .OnAdDisplayStart = callbacks.onDisplayed,
                                   .OnAdRevenuePaid = [this](const AdInfo& ad) { NoteRevenue(ad); },
                                   .OnRewardReceived = reward,
                                   .OnAdDisplayEnd = end(callbacks.onHidden)});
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
    switch (events->GetCurrentEventType()) {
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

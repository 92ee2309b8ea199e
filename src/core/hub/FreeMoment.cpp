#include "core/hub/FreeMoment.h"

#include <algorithm>
#include <utility>

#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"
#include "platform/input/Input.h"
#include "platform/memory/PerGame.h"
#include "platform/time/Clock.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

bool IsOnRoad() {
    return !Hub::IsGarageOpened && Hub::RecentMainScreen == ScreenType::Idle &&
           Hub::RecentPopupScreen == ScreenType::None;
}

bool IsRoadClear() {
    return IsOnRoad() && !Hub::IsTutorialRunning && Hub::CurrentPanelType != PanelType::Tuning &&
           !Hub::DungeonModeActive;
}

namespace {

PER_GAME_BEGIN
float calm = 0;          // seconds for which the player could have been shown something
float away = 0;          // seconds for which the autopilot has driven, and nobody touched the screen
double lastFrame = 0;    // in real seconds
bool hasDriven = false;  // with his last touch; who pressed a button may press the next
// Seconds that the car has driven since ...
float sinceVisit = 0;  // something came by itself
float sinceAd = 0;     // an ad, but for one that came soon after another
float sinceSight = 0;  // anything but the road showed
PER_GAME_END

/// The idle screen has panels of its own, which lie over the road.
bool IsCovered() { return Ui::Front(Input::ScreenSize() * 0.5f) != nullptr; }

constexpr float shortestDrive = 20;  // from one window to the next
constexpr float longAway = 60;

/// A window stops the car. So none comes between the taps of who buys, nor while the autopilot drives for
/// somebody who has put the phone down. The guide lets a reward land first, and the buttons answer till then.
bool MayCome(Visitor visitor) {
    constexpr float letGo = 0.4f, nextTap = 1.5f;
    if (visitor == Visitor::Expected) return calm >= letGo && away <= longAway && Hub::FlyingRewards == 0;
    const bool isOwned = visitor == Visitor::Owned;
    return calm >= (isOwned && hasDriven ? letGo : nextTap) && away <= 3 &&
           std::min(sinceVisit, isOwned ? sinceAd : sinceSight) >= shortestDrive;
}

class CalmWatch final : public Injectable, public IInitializable, public ITickable {
    void Initialize() override {
        Managers::IAdManager::OnInterstitialHidden.Add(&CalmWatch::OnAdHidden);
        Managers::IAdManager::OnRewardedHidden.Add(&CalmWatch::OnAdHidden);
    }
    /// Who watches one ad after the other gets what is his all the same.
    static void OnAdHidden() {
        calm = sinceSight = 0;
        if (sinceAd >= shortestDrive) sinceAd = 0;
    }
    void Tick() override {
        const bool isTouched = !Input::Presses().empty();
        const bool drivesHimself = carThrottleInput->Value() && !autoBot->Value();
        if (isTouched) hasDriven = drivesHimself;
        const bool isStill = Hub::GameStarted && !Hub::Transitioning && !Hub::IsLevelRewardsScreenActive &&
                             !Hub::ApplyingTuning && Hub::IsTuningCameraResetted;
        calm = IsRoadClear() && !isTouched && !drivesHimself && isStill ? calm + Clock::Delta() : 0;
        const bool isWoken = Clock::RealTime() - std::exchange(lastFrame, Clock::RealTime()) > 10;
        away = autoBot->Value() && !isTouched && !isWoken ? away + Clock::Delta() : 0;

        if (IsRoadClear() && (drivesHimself || autoBot->Value())) {
            for (float* drive : {&sinceVisit, &sinceAd, &sinceSight}) *drive += Clock::Delta();
        }
        constexpr int often = 16;  // frames from one look at the panels to the next
        const bool isAway = away > longAway;
        if (Hub::IsTutorialRunning || Hub::IsLevelRewardsScreenActive) sinceVisit = 0;
        // Who comes back gets what is his before he leaves again.
        if (isAway) sinceVisit = std::min(sinceVisit, shortestDrive / 2);
        if (isAway || !IsRoadClear() || (Clock::FrameCount() % often == 0 && IsCovered())) sinceSight = 0;
    }
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
INSTALLER(CalmWatchInstaller) { container.Bind<CalmWatch>().New<CalmWatch>().Eager(); }

}  // namespace

bool TakeFreeMoment(Visitor visitor) {
    if (!IsRoadClear() || !MayCome(visitor)) return false;
    if (IsCovered() || Hub::OffersPaused()) return false;  // or he may be reading an offer
    calm = sinceVisit = 0;
    return true;
}

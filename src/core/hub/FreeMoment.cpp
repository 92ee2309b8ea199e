#include "core/hub/FreeMoment.h"

#include <algorithm>
#include <utility>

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
float calm = 0;  // seconds for which the player could have been shown something
float away = 0;  // seconds for which the autopilot has driven, and nobody touched the screen
// Seconds that the car has driven since ...
float sinceVisit = 0;  // something came by itself
float sinceAd = 0;     // an ad, but for one that came soon after another
float sinceSight = 0;  // anything but the road showed
PER_GAME_END

/// The idle screen has panels of its own, which lie over the road.
bool IsCovered() { return Ui::Front(Input::ScreenSize() * 0.5f) != nullptr; }

constexpr float shortestDrive = 20;  // from one window to the next

bool HasDrivenOn(Visitor visitor) {
    return visitor == Visitor::Expected ||
           std::min(sinceVisit, visitor == Visitor::Owned ? sinceAd : sinceSight) >= shortestDrive;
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
        const bool isThumbUp = !Input::MouseHeld() && (!carThrottleInput->Value() || autoBot->Value());
        const bool isStill = Hub::GameStarted && !Hub::Transitioning && !Hub::IsLevelRewardsScreenActive &&
                             !Hub::ApplyingTuning && Hub::IsTuningCameraResetted;
        calm = IsRoadClear() && isThumbUp && isStill ? calm + Clock::Delta() : 0;
        away = autoBot->Value() && !Input::MouseHeld() ? away + Clock::Delta() : 0;

        if (IsRoadClear() && (carThrottleInput->Value() || autoBot->Value())) {
            for (float* drive : {&sinceVisit, &sinceAd, &sinceSight}) *drive += Clock::Delta();
        }
        constexpr float longestLook = 60;  // a window would stop the car of who has left it to the autopilot
        constexpr int often = 16;          // frames from one look at the panels to the next
        if (Hub::IsTutorialRunning || Hub::IsLevelRewardsScreenActive || away > longestLook) sinceVisit = 0;
        if (!IsRoadClear() || (Clock::FrameCount() % often == 0 && IsCovered())) sinceSight = 0;
    }
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
INSTALLER(CalmWatchInstaller) { container.Bind<CalmWatch>().New<CalmWatch>().Eager(); }

}  // namespace

bool TakeFreeMoment(Visitor visitor) {
    const float shortestCalm = visitor == Visitor::Expected ? 0.4f : 1.5f;  // who buys taps again before that
    if (calm < shortestCalm || !IsRoadClear() || !HasDrivenOn(visitor)) return false;
    if (IsCovered() || Hub::OffersPaused()) return false;  // or he may be reading an offer
    calm = sinceVisit = 0;
    return true;
}

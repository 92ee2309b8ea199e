#include "core/hub/FreeMoment.h"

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
float calm = 0;        // seconds for which the player could have been shown something
float away = 0;        // seconds for which the autopilot has driven, and nobody touched the screen
float sinceVisit = 0;  // seconds that the car has driven since an ad, or something that came by itself
float sinceSight = 0;  // the same since anything but the road showed
PER_GAME_END

/// The idle screen has panels of its own, which lie over the road.
bool IsCovered() { return Ui::Front(Input::ScreenSize() * 0.5f) != nullptr; }

void BeginAnew() { calm = sinceVisit = sinceSight = 0; }

class CalmWatch final : public Injectable, public IInitializable, public ITickable {
    void Initialize() override {
        Managers::IAdManager::OnInterstitialHidden.Add(&BeginAnew);
        Managers::IAdManager::OnRewardedHidden.Add(&BeginAnew);
    }
    void Tick() override {
        const bool isThumbUp = !Input::MouseHeld() && (!carThrottleInput->Value() || autoBot->Value());
        const bool isStill = Hub::GameStarted && !Hub::Transitioning && !Hub::IsLevelRewardsScreenActive &&
                             !Hub::ApplyingTuning && Hub::IsTuningCameraResetted;
        calm = IsRoadClear() && isThumbUp && isStill ? calm + Clock::Delta() : 0;
        away = autoBot->Value() && !Input::MouseHeld() ? away + Clock::Delta() : 0;

        if (IsRoadClear() && (carThrottleInput->Value() || autoBot->Value())) {
            sinceVisit += Clock::Delta();
            sinceSight += Clock::Delta();
        }
        constexpr float longestLook = 60;  // a window would stop the car of who has left it to the autopilot
        constexpr int often = 16;          // frames from one look at the panels to the next
        const bool isVisited =
            Hub::IsTutorialRunning || Hub::IsLevelRewardsScreenActive || away > longestLook;
        if (isVisited) sinceVisit = 0;
        if (isVisited || !IsRoadClear() || (Clock::FrameCount() % often == 0 && IsCovered())) sinceSight = 0;
    }
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
INSTALLER(CalmWatchInstaller) { container.Bind<CalmWatch>().New<CalmWatch>().Eager(); }

}  // namespace

bool TakeFreeMoment(Visitor visitor) {
    constexpr float shortestCalm = 0.4f, shortestDrive = 20;
    constexpr float shortestRest = 1.5f;  // who buys taps again before that
    if (calm < shortestCalm || !IsRoadClear()) return false;
    if (visitor != Visitor::Expected) {
        const float drive = visitor == Visitor::Owned ? sinceVisit : sinceSight;
        if (calm < shortestRest || drive < shortestDrive) return false;
    }
    if (IsCovered() || Hub::OffersPaused()) return false;  // or he may be reading an offer
    BeginAnew();
    return true;
}

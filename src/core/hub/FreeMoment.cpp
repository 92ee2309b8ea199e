#include "core/hub/FreeMoment.h"

#include <utility>

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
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
float calm = 0;   // seconds for which the player could have been shown something
float drive = 0;  // seconds on the road since something showed
float away = 0;   // seconds for which the autopilot has driven, and nobody touched the screen
PER_GAME_END

class CalmWatch final : public Injectable, public ITickable {
    void Tick() override {
        const bool isThumbUp = !Input::MouseHeld() && (!carThrottleInput->Value() || autoBot->Value());
        const bool isStill = Hub::GameStarted && !Hub::Transitioning && !Hub::IsLevelRewardsScreenActive &&
                             !Hub::ApplyingTuning && Hub::IsTuningCameraResetted;
        calm = IsRoadClear() && isThumbUp && isStill ? calm + Clock::Delta() : 0;
        away = autoBot->Value() && !Input::MouseHeld() ? away + Clock::Delta() : 0;
        constexpr float longestLook = 60;  // a window would stop the car of who has left it to the autopilot
        const bool isDriving = IsOnRoad() && !Hub::IsTutorialRunning && !Hub::DungeonModeActive;
        drive = isDriving && away < longestLook ? drive + Clock::Delta() : 0;
    }
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
INSTALLER(CalmWatchInstaller) { container.Bind<CalmWatch>().New<CalmWatch>().Eager(); }

}  // namespace

bool TakeFreeMoment(Visitor visitor) {
    constexpr float shortestCalm = 0.4f, shortestDrive = 20;
    if (calm < shortestCalm || !IsRoadClear()) return false;
    if (visitor == Visitor::Uninvited && drive < shortestDrive) return false;
    // The idle screen has panels of its own, which lie over the road, and offers that he may be reading.
    if (Ui::Front(Input::ScreenSize() * 0.5f) || Hub::OffersPaused()) return false;
    calm = 0;
    return true;
}

/*
 * Works the throttle in the player's place by switching the shared releaseInputRequest. Events
 * about screens, panels, pause, races and blocked input are folded into _inputAvailable, which
 * OnFrame checks along with conditions of its own. The request itself then picks the half of the
 * cycle: while it is off, WaitToPress looks for low stamina, and while it is on, HoldOn looks for
 * a reason to let go. Thresholds, delays and chances come from the behaviour that SetAutopilotTier
 * stores, and until that has been called nothing is pressed.
 */
#include "driving/input/IdleThrottle.h"

#include <algorithm>

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "driving/input/AutopilotTierConfig.h"
#include "driving/input/AutopilotUpgradeData.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Input {

REGISTER(IdleThrottle)

void IdleThrottle::OnCreated() {
    if (!tierConfig) Log::Warning("IdleThrottle: AutopilotTierConfig not injected! Using default behavior.");
}

// Brings the sub-tier into range before the lookup: 0 becomes 1, and 9 becomes 5 in a tier with
// five milestones. The inner max keeps the upper bound at 1 for a tier that has none.
void IdleThrottle::SetAutopilotTier(AutopilotTierType tier, int subTier) {
    subTier = std::max(subTier, 1);
    if (upgradeData) subTier = std::min(subTier, std::max(upgradeData->GetSubTierCount(tier), 1));
    _currentBehavior =
        tierConfig ? tierConfig->GetConfig(tier, subTier, upgradeData) : Autopilot::AutopilotBehaviorData{};
}

// When it may drive.

void IdleThrottle::OnEnabled() {
    Listen(Hub::ChangeScreen, &IdleThrottle::OnScreen);
    Listen(Hub::TutorialScreenClosed, &IdleThrottle::OnScreenClosed);
    Listen(Hub::HidePopupScreen, &IdleThrottle::OnScreenClosed);
    Listen(Hub::HideScreen, &IdleThrottle::OnScreenClosed);
    Listen(Hub::OnPanelChanged, &IdleThrottle::OnPanel);
    Listen(Hub::StartGame, &IdleThrottle::OnStart);
    Listen(Hub::PauseGame, &IdleThrottle::OnPause);
    Listen(Hub::ResumeGame, &IdleThrottle::OnResume);
    Listen(inputBlock->OnValueChanged, &IdleThrottle::UpdateAvailability);
    Listen(raceActive->OnValueChanged, &IdleThrottle::UpdateAvailability);
    Listen(autoBot->OnValueChanged, &IdleThrottle::OnAutopilot);
}

void IdleThrottle::OnScreen(ScreenType screen) {
    _currentScreen = screen;
    UpdateAvailability();
}
void IdleThrottle::OnScreenClosed() { OnScreen(Hub::RecentMainScreen); }
void IdleThrottle::OnPanel(PanelType panel) {
    _currentPanel = panel;
    UpdateAvailability();
}
void IdleThrottle::OnStart() {
    _gameStarted = true;
    UpdateAvailability();
}
void IdleThrottle::OnPause() {
    _gamePaused = true;
    UpdateAvailability();
}
void IdleThrottle::OnResume() {
    _gamePaused = false;
    UpdateAvailability();
}
// Switching off changes nothing here, so a throttle that is held at that moment stays held.
void IdleThrottle::OnAutopilot(bool on) {
    if (on) UpdateAvailability();
}

void IdleThrottle::UpdateAvailability() {
    const bool isOnRoad = _currentScreen == ScreenType::Idle && _currentPanel == PanelType::Upgrade &&
                          !inputBlock->Value() && !raceActive->Value() && _gameStarted && !_gamePaused;
    // A dungeon still counts as road: the autopilot stays out, but the request isn't cleared
    // below, since the player may be holding it.
    _inputAvailable = isOnRoad && !Hub::DungeonModeActive;  // there only the player drives
    if (!isOnRoad && releaseInputRequest->Value()) releaseInputRequest->SetValue(false);  // whoever holds it
}

// How it drives.

void IdleThrottle::OnFrame() {
    const bool isCovered = Hub::RecentPopupScreen != ScreenType::None;  // what closed may have lain on one
    if (!autoBot->Value() || !_inputAvailable || isCovered || !Hub::GameStarted || Hub::ApplyingTuning ||
        !_currentBehavior)
        return;
    // Read afresh each frame because others write the request too, such as the gauge when it is
    // full.
    releaseInputRequest->Value() ? HoldOn() : WaitToPress();
}

void IdleThrottle::WaitToPress() {
    // The throttle may have been let go without Release, which would leave an old check time
    // behind.
    _earlyReleaseNextCheckTime.reset();
    if (_reactionDelayEndTime) {
        if (Clock::Time() >= *_reactionDelayEndTime) Press();
    } else if (staminaValue->Value() <= _currentBehavior->minStaminaThreshold) {
        // The delay is drawn once, and stamina isn't looked at again until it is over. With 0.2
        // and 0.5 at time 10, the press falls between 10.2 and 10.5.
        const float min = _currentBehavior->minReactionDelay, max = _currentBehavior->maxReactionDelay;
        if (min > 0 || max > 0)
            _reactionDelayEndTime = Clock::Time() + random->Range(min, max);
        else
            Press();
    }
}

void IdleThrottle::Press() {
    _reactionDelayEndTime.reset();
    // Without a chance or an interval no check is set, and HoldOn ends only at the upper
    // threshold.
    if (_currentBehavior->earlyReleaseChance > 0 && _currentBehavior->earlyReleaseInterval > 0)
        _earlyReleaseNextCheckTime = Clock::Time() + _currentBehavior->earlyReleaseInterval;
    releaseInputRequest->SetValue(true);
}

void IdleThrottle::HoldOn() {
    if (_earlyReleaseNextCheckTime && Clock::Time() >= *_earlyReleaseNextCheckTime) {
        // One draw per interval, not per frame, so the frame rate doesn't change the odds. At a
        // chance of 0.1, about 73% of holds outlast three checks.
        if (random->Value() <= _currentBehavior->earlyReleaseChance) return Release();
        _earlyReleaseNextCheckTime = Clock::Time() + _currentBehavior->earlyReleaseInterval;
    }
    if (staminaValue->Value() >= _currentBehavior->maxStaminaThreshold) Release();
}

void IdleThrottle::Release() {
    _reactionDelayEndTime.reset();
    _earlyReleaseNextCheckTime.reset();
    releaseInputRequest->SetValue(false);
}

}  // namespace Mechanic::Input

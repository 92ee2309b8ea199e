/*
 * Runs the time limit of a dungeon run and decides its end. The start event sets the seconds and
 * launches CountDown, which lowers them frame by frame, then opens either the rewards or the fail
 * screen. The other listeners cancel that task when the run ends some other way. The remaining
 * seconds also tell the listeners whether the time is already up, so their value matters after the
 * countdown, too.
 */
#include <algorithm>

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/vocabulary/Screens.h"
#include "dungeon/DungeonRewards.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

/// The clock of a run through the dungeon: the car has to be complete before it is up.
class DungeonManager final : public Component {
public:
    // 1.5 minutes become 90 seconds. Zero or a negative number gives 0, so CountDown skips its
    // waiting loop and goes straight to the result. A pause left from an earlier run is lifted.
    void StartWithMinutes(float minutes) {
        _remainingSeconds = std::max(0.0f, minutes) * 60;
        _paused = false;
        _run.Renew();
        CountDown(_run.Token()).Forget();
    }
    void Pause(bool isPaused) { _paused = isPaused; }
    void Resume() { Pause(false); }

private:
    void OnEnabled() override {
        Listen(Hub::DungeonLevelStarted, [this] { StartWithMinutes(dungeonData->GetDungeonDuration()); });
        Listen(Hub::OnScreenChanged, [this](ScreenType screen) {
            // The fail screen ends the task only while time is left. At 0 it is CountDown itself
            // that opens this screen, and cancelling then would stop the loop that brings it back.
            const bool isEarly = screen == ScreenType::DungeonFail && _remainingSeconds > 0;
            if (isEarly || screen == ScreenType::DungeonRewards) _run.Cancel();
        });
        Listen(Hub::TuningActionCompleted, [this] {
            // A car completed in time stops the clock where it is. Once the time is up, completing
            // it no longer cancels anything, so a lost run is not turned into a won one.
            if (IsComplete() && _remainingSeconds > 0) _run.Cancel();
        });
        Listen(Hub::ExitDungeon, [this] { _run.Cancel(); });
        Listen(Hub::OpenDungeonRewards, [](const auto&, UI::Dungeon::GivenRewardType type) {
            // Rewards of a skipped level come with the other type and leave no mark, because their
            // key is already spent in the menu.
            if (type == UI::Dungeon::GivenRewardType::Dungeon) NoteRewardsGiven();
        });
        Listen(Hub::StartGame, [this] {  // after a game that ended before they were claimed
            // Skipped during a run, since completing the level here would change the level that is
            // being played.
            if (!Hub::DungeonModeActive) CompleteRewardedLevel(*dungeonData);
        });
        Listen(Hub::GetRemainingDungeonDuration, [this] { return _remainingSeconds; });
    }
    void OnDisabled() override { _run.Cancel(); }

    Task<> CountDown(CancelToken token) {
        while (_remainingSeconds > 0) {
            co_await NextFrame(token);
            // A pause keeps the task alive and merely leaves the seconds as they are. The lower
            // bound makes a long last frame end at exactly 0.
            if (!_paused) _remainingSeconds = std::max(0.0f, _remainingSeconds - Clock::Delta());
        }
        if (IsComplete()) co_return OpenDungeonRewards(*dungeonData, UI::Dungeon::GivenRewardType::Dungeon);
        // A lost run stays lost, also when a purchase or an ad that was open closes the message.
        for (;; co_await NextFrame(token))
            if (!Hub::IsScreenActive(ScreenType::DungeonFail)) Hub::ChangeScreen(ScreenType::DungeonFail);
    }
    bool IsComplete() const {
        const auto [total, completed] = carModification->GetTuningCounts();
        return completed >= total;
    }

    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    CancelSource _run;
    float _remainingSeconds = 0;
    bool _paused = false;
};
REGISTER(DungeonManager)
CALLABLE(DungeonManager, StartWithMinutes)  // spare
CALLABLE(DungeonManager, Pause)             // spare
CALLABLE(DungeonManager, Resume)            // spare

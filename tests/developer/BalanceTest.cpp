/*
 * The automatic balance test is driven through a purchase script, interrupted by a restart, and
 * finished with plenty of money. The number bought before the restart is kept in the test and
 * links both halves: the second run must take up the script at that step and buy just the rest.
 */
#include "GameTest.h"
#include "core/data/levels/TestUpgradeSO.h"
#include "core/data/settings/GameSetttingsSO.h"
#include "core/hub/DebugAction.h"
#include "core/hub/events/Currencies.h"
#include "core/parameters/GenericParameter.h"
#include "developer/TestManager.h"
#include "platform/log/Log.h"

namespace Hub = Managers::EventManager;

namespace {

struct BalanceTest : GameTest {
    /// The test needs a game that tells its prices.
    void Begin() {
        // The cast to a reference throws std::bad_cast if the settings come from another class.
        // The mode is set before play starts, and again after each restart.
        dynamic_cast<Scriptables::GameSetttingsSO&>(Get<Interfaces::IGameSettingsProvider>()).TestMode = true;
        PlayToTheRoad();
        Play(1);
    }
    static int Steps() { return static_cast<int>(Get<Scriptables::TestUpgradeSO>().UpgradeDatas.size()); }
};

}  // namespace

TEST_F(BalanceTest, DrivesAndBuysTheScriptAndGoesOnAfterAnInterruption) {
    Begin();
    auto& test = Get<TestManager>();
    LogCapture log;
    test.ActivateAutoBot(true);
    Play(60);  // of driving
    const int bought = static_cast<int>(test.Purchases().size());
    EXPECT_GT(bought, 2);
    EXPECT_GT(Get<GenericParameter<int>>("StaminaUpgradeLevel").Value(), 1);
    EXPECT_LT(bought, Steps());

    Restart();
    Begin();
    auto& again = Get<TestManager>();
    DebugAction("Debug AutoBot's Current UpgradeID", "TEST")();
    EXPECT_EQ(log.Count("TargetId => " + std::to_string(bought) + " => 00:"), 1);
    again.ActivateAutoBot(false);
    Hub::AddSoftCurrency(1e19);
    Play(10);
    EXPECT_FALSE(again.IsRunning());
    // The purchase list starts empty after the restart, but the position in the script and the
    // time do not: the last purchase lies beyond the first 60 s.
    EXPECT_EQ(static_cast<int>(again.Purchases().size()), Steps() - bought);
    EXPECT_GT(again.Purchases().back().seconds, 60);
    // The pattern fits 00:01:00 to 00:01:09, the minute before the restart plus less than 10 s
    // after it.
    EXPECT_EQ(log.Count("Finished => 00:01:0"), 1);

    again.ActivateAutoBot(true);
    Play(0.5);
    // Activating a finished script begins it again at step 1.
    EXPECT_EQ(again.Purchases().front().step, 1);
    again.DeActivateAutoBot();
    const size_t stopped = again.Purchases().size();
    Play(1);
    EXPECT_EQ(again.Purchases().size(), stopped);
}

/*
 * Checks what survives when the game is killed while it runs, when its stored values are damaged
 * and when a button is clicked twice in one frame. Live plays one life on a given folder and
 * reports through Seen, so that the next life can compare what it loads with what the last one
 * had.
 */
#include "GameTest.h"
#include "Lives.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "economy/Upgrades.h"
#include "platform/input/Input.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/Button.h"

namespace Hub = Managers::EventManager;

namespace {

constexpr int interval = 5;  // levels from gold to gold

/// What a player has after a frame, where the process that kills him can read it.
struct Seen {
    std::atomic<double> earned;  // in all, what was spent included
    std::atomic<bool> canDie;
    std::atomic<int> losses;
};

/// Starts where the last life ended, and earns and buys until somebody kills the process.
void Live(const std::string& folder, unsigned seed, Seen& seen) {
    Program game(Options{.seed = seed, .data = folder});
    while (!Hub::GameStarted) game.Play(1.0 / 60);

    auto& button = *World::FindObject("Idle/Panel/Upgrades/Stamina")->GetComponent<Button>();
    // Adds back the price of each level bought, so that a purchase leaves the sum unchanged: at
    // level 3 the prices of levels 1 and 2 count.
    const auto earned = [] {
        double money = Hub::GetSoftCurrency();
        for (int level = 1; level < StaminaLevel(); level++) money += StaminaPrice(level);
        return money;
    };
    if (earned() < seen.earned - 0.01) seen.losses++;
    // Whole division: level 12 has passed 5 and 10 and must come with 2 gold.
    if (Hub::GetHardCurrency() != StaminaLevel() / interval) seen.losses++;
    Input::TouchChanged(0, TouchPhase::Began, Input::ScreenSize() / 2.0f);
    for (int frame = 0;; frame++) {
        game.Play(1.0 / 60);
        seen.earned = earned();
        seen.canDie = true;
        // Given after the sum is taken, so it counts in seen.earned only once another frame has
        // run.
        if (frame % 7 == 3) Hub::AddSoftCurrency(1000);
        if (frame % 40 == 20) button.onClick();
    }
}

}  // namespace

TEST(Damage, AKilledGameLosesNothingAndPartsNoRewardFromItsMark) {
    Lives<Seen> player;
    for (int life = 1; life <= 4; life++) ASSERT_TRUE(player.Live(&Live, 100)) << "in life " << life;
    EXPECT_EQ(player.seen->losses, 0);
    EXPECT_GT(player.seen->earned, 1000);
}

TEST_F(GameTest, DamagedSavesCostOnlyWhatIsDamaged) {
    PlayToTheRoad();
    Hub::AddHardCurrency(7);
    Hub::AddSoftCurrency(500);
    // The game has to be gone before its saves are edited, or it could write over the damage.
    game.reset();
    Assets::ReleaseUnused();
    const std::string car = "1L001_Variant1";
    ASSERT_TRUE(Preferences::Open(folder));
    ASSERT_TRUE(Preferences::Has("SoftCurrency" + car));
    // The standard parsers accept this as a number, yet it must count as no money.
    Preferences::Set("SoftCurrency" + car, "nan");
    Preferences::Set("StaminaUpgradeLevel" + car, "\xff<html>");
    Preferences::Set("CarUpgradeQuestA_" + car, R"({"$type":"List","$values":[{"QuestID":-3,"Lev)");
    Preferences::Close();
    {
        const LogCapture expected;
        Start();
        PlayToTheRoad();
        EXPECT_EQ(Hub::GetSoftCurrency(), 0);
    }
    EXPECT_EQ(Hub::GetHardCurrency(), 7);
    EXPECT_EQ(StaminaLevel(), 1);
    Hub::AddSoftCurrency(StaminaPrice());
    EXPECT_TRUE(Taps::Press("Idle/Panel/Upgrades/Stamina"));
    EXPECT_EQ(StaminaLevel(), 2);
}

TEST_F(GameTest, TwoTapsInOneFrameBuyOnce) {
    PlayToTheRoad();
    // Enough for one purchase with 5 left over, so a second one would show in the level or the
    // balance.
    Hub::AddSoftCurrency(StaminaPrice() + 5 - Hub::GetSoftCurrency());
    auto& button = *Find("Idle/Panel/Upgrades/Stamina").GetComponent<Button>();
    button.onClick();
    button.onClick();
    EXPECT_EQ(StaminaLevel(), 2);
    EXPECT_EQ(Hub::GetSoftCurrency(), 5);
}

#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include "GameTest.h"
#include "economy/Upgrades.h"
#include "platform/input/Input.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/Button.h"

using Managers::EventManager;

namespace {

constexpr int interval = 5;  // levels from gold to gold

/// What a player has after a frame, where the process that kills him can read it.
struct Seen {
    std::atomic<double> earned;  // in all, what was spent included
    std::atomic<bool> isOnTheRoad;
    std::atomic<int> losses;
};

/// Starts where the last life ended, and earns and buys until somebody kills the process.
[[noreturn]] void Live(const std::string& folder, unsigned seed, Seen& seen) {
    Program game(Options{.seed = seed, .data = folder});
    while (!EventManager::GameStarted) game.Play(1.0 / 60);

    auto& button = *World::FindObject("Idle/Panel/Upgrades/Stamina")->GetComponent<Button>();
    const auto earned = [] {
        double money = EventManager::GetSoftCurrency();
        for (int level = 1; level < StaminaLevel(); level++) money += StaminaPrice(level);
        return money;
    };
    if (earned() < seen.earned - 0.01) seen.losses++;
    if (EventManager::GetHardCurrency() != StaminaLevel() / interval) seen.losses++;
    Input::TouchChanged(0, TouchPhase::Began, Input::ScreenSize() / 2.0f);
    for (int frame = 0;; frame++) {
        game.Play(1.0 / 60);
        seen.earned = earned();
        seen.isOnTheRoad = true;
        if (frame % 7 == 3) EventManager::AddSoftCurrency(1000);
        if (frame % 40 == 20) button.onClick();
    }
}

}  // namespace

TEST(Damage, AKilledGameLosesNothingAndPartsNoRewardFromItsMark) {
    const std::string folder =
        std::filesystem::temp_directory_path() / ("killed-game-" + std::to_string(getpid()));
    void* shared = mmap(nullptr, sizeof(Seen), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Seen& seen = *new (shared) Seen{};
    constexpr unsigned lives = 4;
    for (unsigned life = 1; life <= lives; life++) {
        seen.isOnTheRoad = false;
        const pid_t player = fork();
        if (player == 0) Live(folder, life, seen);
        while (!seen.isOnTheRoad && waitpid(player, nullptr, WNOHANG) == 0) usleep(1000);
        usleep(life * 7919 % 100 * 1000);  // anywhere in a frame
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        ASSERT_TRUE(seen.isOnTheRoad) << "in life " << life;
    }
    EXPECT_EQ(seen.losses, 0);
    EXPECT_GT(seen.earned, 1000);
    std::filesystem::remove_all(folder);
}

TEST_F(GameTest, DamagedSavesCostOnlyWhatIsDamaged) {
    PlayToTheRoad();
    EventManager::AddHardCurrency(7);
    EventManager::AddSoftCurrency(500);
    game.reset();
    Assets::ReleaseUnused();
    const std::string car = "1L001_Variant1";
    ASSERT_TRUE(Preferences::Open(folder));
    ASSERT_TRUE(Preferences::Has("SoftCurrency" + car));
    Preferences::Set("SoftCurrency" + car, "nan");
    Preferences::Set("StaminaUpgradeLevel" + car, "\xff<html>");
    Preferences::Set("CarUpgradeQuestA_" + car, R"({"$type":"List","$values":[{"QuestID":-3,"Lev)");
    Preferences::Close();
    {
        const LogCapture expected;
        Start();
        PlayToTheRoad();
        EXPECT_EQ(EventManager::GetSoftCurrency(), 0);
    }
    EXPECT_EQ(EventManager::GetHardCurrency(), 7);
    EXPECT_EQ(StaminaLevel(), 1);
    EventManager::AddSoftCurrency(StaminaPrice());
    EXPECT_TRUE(Taps::Press("Idle/Panel/Upgrades/Stamina"));
    EXPECT_EQ(StaminaLevel(), 2);
}

TEST_F(GameTest, TwoTapsInOneFrameBuyOnce) {
    PlayToTheRoad();
    EventManager::AddSoftCurrency(StaminaPrice() + 5 - EventManager::GetSoftCurrency());
    auto& button = *Find("Idle/Panel/Upgrades/Stamina").GetComponent<Button>();
    button.onClick();
    button.onClick();
    EXPECT_EQ(StaminaLevel(), 2);
    EXPECT_EQ(EventManager::GetSoftCurrency(), 5);
}

/*
 * Checks that a reward is neither lost nor paid twice when the game dies while its icons fly. Each
 * life opens the same saved data, compares all balances with the marks left by earlier lives,
 * takes one reward and plays on until it is ended from outside. The test repeats this until enough
 * lives have ended in flight, and then asks that no balance was ever wrong.
 */
#include <cmath>

#include "GameTest.h"
#include "Lives.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Rewards.h"
#include "economy/fly/FlyObjectFactory.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"
#include "platform/ui/Button.h"

namespace Hub = Managers::EventManager;

namespace {

struct Seen {
    // Set just before a reward is taken, so that a life is not over before it has done anything.
    std::atomic<bool> canDie;
    std::atomic<bool> isFlying;
    std::atomic<int> wrong;  // balances that were not what the player had been given
};
// NoteLanding is a plain function and can carry nothing along. So this must be set before the
// handler is added.
Seen* seenNow = nullptr;
void NoteLanding(RewardType) { seenNow->isFlying = false; }

constexpr RewardType kinds[] = {RewardType::Money, RewardType::Gold, RewardType::ChestRare,
                                RewardType::DriverToken, RewardType::UpgradeCurrency};

double Balance(RewardType type) {
    // Chests are opened meanwhile.
    if (type == RewardType::ChestRare)
        return Container::Root().Find<ChestSystem::IChestManager>()->TotalChestCount();
    return *Container::Root().Find<FlyObjectFactory>()->Balance(type);
}
std::string MarkOf(RewardType type) { return fmt::format("taken{}", NameOf(type)); }

/// Looks whether the lives before have left what they were given, takes a reward, and drives on.
void TakeOne(const std::string& folder, unsigned number, Seen& seen) {
    Program game(Options{.seed = number, .data = folder});
    while (!Hub::GameStarted || !StopwatchLib::Stopwatch::IsInitialized()) game.Play(1.0 / 60);
    // All kinds are compared, not just the last one taken, since a loss may show later.
    for (const RewardType type : kinds) {
        // No mark yet means 0. A mark that cannot be read becomes -1, which makes the limit below
        // negative, so it counts as wrong.
        const double given = Parse<double>(Preferences::GetText(MarkOf(type), "0")).value_or(-1);
        // The limit is a share of the sum: 10 for a million, and exactly nothing for 0.
        if (std::abs(Balance(type) - given) > given / 1e5) seen.wrong++;
    }
    seenNow = &seen;
    seen.isFlying = false;
    Hub::CurrencyFlyCompleted.Add(&NoteLanding);

    // Like any screen: what marks it as taken stands in the frame that pays it. Only then it is shown.
    const auto mark = [](RewardType type, double amount) {
        Preferences::Set(MarkOf(type), ToText(Balance(type) + amount));
    };
    // The kinds take turns: life 7 takes the third one, as 7 % 5 is 2.
    const RewardType type = kinds[number % std::size(kinds)];
    if (type == RewardType::Money) {
        Hub::TriggerOfflineEarningMaxTime();
        game.Play(0.5);
        seen.canDie = true;
        mark(type, Hub::GetOfflineEarningReward());
        // Called directly, so that no frame passes between the mark and the payment.
        World::FindObject("OfflineEarning/Panel/noButton")->GetComponent<Button>()->onClick();
        seen.isFlying = true;
    } else {
        // Any flying icon will do; this one is borrowed from the wrench and told what to carry.
        auto& fly = *World::FindObject("Idle/Panel/Upgrades/Stamina/Wrench")
                         ->GetComponent<ICurrencyFlyActionHandler>();
        fly.SetCurrencyType(type);
        seen.canDie = true;
        mark(type, 3);
        seen.isFlying = fly.QueueCurrencyFly(3, true, {.delay = 0.2f});
    }
    // There is no way out: the life lasts until it is killed.
    for (;;) {
        game.Play(1.0 / 60);
        // A real pause in each frame, so that the flight takes real time in which the end can
        // come.
        usleep(1000);
    }
}

}  // namespace

/// `LIVES=200` tries more.
TEST(KilledGame, EveryRewardArrivesOnceWhateverEndsTheGameWhileItFlies) {
    const char* wanted = std::getenv("LIVES");
    Lives<Seen> player;
    // Counts the lives that ended in flight, not all of them, so more may be played than were
    // asked for.
    for (int endedInFlight = 0; endedInFlight < (wanted ? std::atoi(wanted) : 4);) {
        ASSERT_TRUE(player.Live(&TakeOne, 100));
        endedInFlight += player.seen->isFlying;
    }
    EXPECT_EQ(player.seen->wrong, 0);
}

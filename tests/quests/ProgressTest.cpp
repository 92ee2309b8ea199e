/*
 * Checks how what happens in the game becomes progress for quests, the weekly event, the seven day
 * challenge and the daily missions. An event of the Hub is raised, its listeners pass the progress
 * on through QuestEventManager::UpdateProgress, and GetProgress reads it back by use, type and
 * key. The key is a car for quests, a day for the seven day challenge and -1 for the daily
 * missions. Some progress follows a parameter such as StaminaUpgradeLevel, so a test sets that
 * before it raises the event.
 */
#include <set>

#include "Tuning.h"
#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Tutorials.h"
#include "core/vocabulary/Upgrades.h"
#include "garage/catalogue/CustomizationItems.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;
using QuestSystem::QuestEventManager;
using Use = ProgressUseType;

namespace {

using enum ProgressType;

bool Yes() { return true; }
// With two days elapsed, days 1 and 2 receive progress and day 3 none, which the overtaking cases
// rely on.
int TwoDays() { return 2; }

struct ProgressTest : GameTest {
    ProgressTest() { PlayToTheRoad(); }
    static GenericParameter<int>& Number(const char* name) {
        return *Container::Root().Find<GenericParameter<int>>(name);
    }
    // The two challenges ask these events whether they may count and how many days have passed. A
    // test calls this first, before anything that has to be counted.
    static void CountForAll() {
        SevenDayChallenge::EventManager::CanCountProgress.Add(Yes);
        SevenDayChallenge::EventManager::GetElapsedDays.Add(TwoDays);
        DailyMission::EventManager::CanCountProgress.Add(Yes);
    }
};

TEST_F(ProgressTest, WhatThePlayerDoesCountsForWhomItShould) {
    CountForAll();
    // The lambdas capture nothing, so they fit in a plain function pointer. Some things are listed
    // twice to show where the sets or types differ: an epic chest counts as epic but not as
    // legendary.
    const struct {
        const char* what;
        void (*happens)();
        ProgressUseType use;
        ProgressType type;
        int key;
        double value;  // after it happened twice
    } cases[] = {
        {"gold", [] { Hub::AddHardCurrency(30); }, Use::Quest, EarnGold, 1, 60},
        {"gold", [] { Hub::AddHardCurrency(30); }, Use::SevenDayChallenge, EarnGold, 2, 60},
        {"bolts", [] { Hub::RemoveUpgradeCurrency(3); }, Use::DailyMission, SpendBolt, -1, 6},
        {"speed",
         [] {
             // The best speed is kept: 90, then 70, done twice, gives 90 and not the sum of 320.
             Hub::UpdateCarSpeedOnMouseUp(90);
             Hub::UpdateCarSpeedOnMouseUp(70);
         },
         Use::SevenDayChallenge, ReachSpeed, 1, 90},
        {"score", [] { Hub::MoneyRaceHighscoreBeaten(500); }, Use::DailyMission, MoneyRaceHighScore, -1, 500},
        {"chest", [] { Hub::OnChestOpeningCompleted(ChestType::EPIC); }, Use::SevenDayChallenge, EpicCarChest,
         2, 2},
        {"chest", [] { Hub::OnChestOpeningCompleted(ChestType::EPIC); }, Use::SevenDayChallenge,
         LegendaryCarChest, 2, 0},
        {"chest", [] { Hub::OnChestOpeningCompleted(ChestType::RARE); }, Use::Quest, Chest, 1, 2},
        {"card", [] { Hub::LevelUpCardUpgrade(CardUpgradeType::BoltBoost); }, Use::SevenDayChallenge,
         HighestCardLevel, 1, 3},
        {"upgrade", [] { Hub::OnUpgradedWithType(CarUpgradeCondition_A::STAMINA); }, Use::Quest,
         UpgradeStamina, 1, 1},
        {"upgrade", [] { Hub::OnUpgradedWithType(CarUpgradeCondition_A::STAMINA); }, Use::SevenDayChallenge,
         UpgradeStamina, 1, 2},
        {"ad", [] { Hub::RewardedWatched(); }, Use::DailyMission, WatchAd, -1, 2},
        {"overtake", [] { Hub::OnOvertake(nullptr); }, Use::SevenDayChallenge, OvertakeDTier, 2, 2},
        {"overtake", [] { Hub::OnOvertake(nullptr); }, Use::SevenDayChallenge, OvertakeDTier, 3, 0},
    };
    for (const auto& [what, happens, use, type, key, value] : cases) {
        // A quest's stamina is the level of the car itself, which these events do not raise, so it
        // is compared as it stands and gives 1. The seven day challenge counts the events and
        // grows by 2.
        const double before =
            type == UpgradeStamina && use == Use::Quest ? 0 : QuestEventManager::GetProgress(use, type, key);
        // Raised twice, so that sums such as 30 + 30 = 60 can be told from best values such as
        // 500, which stay.
        happens();
        happens();
        EXPECT_EQ(QuestEventManager::GetProgress(use, type, key) - before, value)
            << what << " for " << NameOf(use);
    }
}

/// Else the start would be silent about a quest that nobody can ever do, or complain of one that he can.
TEST_F(ProgressTest, WhatContentMayAskForIsJustWhatCounts) {
    CountForAll();
    // Static because the listener is a plain function pointer and can't capture; cleared in case
    // the test is repeated in one process.
    static std::set<std::pair<Use, ProgressType>> counted;
    counted.clear();
    QuestEventManager::UpdateProgress.Add(
        +[](Use use, ProgressType type, double, bool, std::optional<int>) { counted.emplace(use, type); });

    // All that the player can do.
    for (auto* money : {&Hub::AddHardCurrency, &Hub::AddUpgradeCurrency, &Hub::RemoveHardCurrency,
                        &Hub::RemoveUpgradeCurrency})
        (*money)(1);
    for (const auto part : {CarUpgradeCondition_A::STAMINA, CarUpgradeCondition_A::TOPSPEED,
                            CarUpgradeCondition_A::ACCELERATION})
        Hub::OnUpgradedWithType(part);
    Hub::OnUpgraded();
    for (UpgradeQuest_A& generator :
         Get<Interfaces::ICarUpgradeQuestHolderProvider>().GetCurrentLevelQuests()) {
        // The loop goes by reference, so the generator itself is unlocked before its level is
        // published.
        generator.IsUnlocked = true;
        Hub::PublishUpgradeQuestLevel(generator.QuestType, generator.Level);
    }
    for (const auto skill : {PlayerUpgradeType::BrakeDeceleration, PlayerUpgradeType::ShiftSpeed,
                             PlayerUpgradeType::StaminaReload})
        Hub::OnPlayerUpgradedWithType(skill);
    CompleteTuning();
    Hub::TuningSaved();
    SingleValueCustomizationItem part;
    part.CustomizationTierType = CustomizationTierType::Legendary;
    Hub::CustomizationAppliedQuest(&part);
    // NewCarUnlocked names no car, so the level reached is raised before it.
    Number("ReachedMaxLevelID").SetValue(2);
    Hub::NewCarUnlocked();
    Hub::NewGarageUnlocked();
    for (const auto chest : {ChestType::LEGENDARY, ChestType::EPIC}) Hub::OnChestOpeningCompleted(chest);
    Hub::TotalUnlockedCardCountChanged();
    Hub::LevelUpCardUpgrade(CardUpgradeType::BoltBoost);
    // Fills the inventory, since front() needs at least one item.
    InventoryEventManager::AddAllItems();
    const InventorySystem::OwnedItem thing = InventoryEventManager::GetPlayerInventory().front();
    InventoryEventManager::OnItemUpgraded(thing, *InventoryEventManager::GetBaseItem(thing));
    Hub::DailyDriverBagGranted();
    Hub::RewardedWatched();
    for (Event<>* race : {&Hub::TimeAgainstCompleted, &Hub::RivalRaceCompleted, &Hub::RivalRaceBossCompleted,
                          &Hub::MoneyRaceCompleted})
        (*race)();
    Hub::MoneyRaceHighscoreBeaten(500);
    Hub::UpdateCarSpeedOnMouseUp(90);
    for (const int car : {1, 9, 17}) {  // one of each tier
        auto& level = Get<Interfaces::ICurrentLevelProvider>();
        level.SetCurrentLevelData(
            *Get<Interfaces::ILevelDatabaseProvider>().GetLevelDataByIDFromMainFunnel(car), nullptr);
        // Passes no car; what differs between the rounds is the current level, so that must be set
        // first.
        Hub::OnOvertake(nullptr);
    }

    for (const Use use : {Use::Quest, Use::Event, Use::SevenDayChallenge, Use::DailyMission})
        for (const auto& [name, value] : EnumNamesOf(ProgressType{}).members) {
            const auto type = static_cast<ProgressType>(value);
            // Compared in both directions: a type that is declared but not counted fails, and so
            // does one that is counted but not declared.
            EXPECT_EQ(IsCounted(use, type), counted.contains({use, type})) << name << " for " << NameOf(use);
        }
}

TEST_F(ProgressTest, ANewCarCountsOnceWhereverItComesFrom) {
    CountForAll();
    const auto counted = [] { return QuestEventManager::GetProgress(Use::DailyMission, UnlockCar, -1); };
    const double before = counted();
    // Levels of the weekend event may go up to 3 and back to 1 without counting as a new car.
    Number("ReachedMaxEventLevelID").SetValue(3);
    Hub::StartGame();
    Number("ReachedMaxEventLevelID").SetValue(1);  // the next weekend has begun
    Number("CurrentLevelID").SetValue(2);
    Container::Root().Find<Interfaces::ICurrentLevelProvider>()->UnlockCurrentLevel();
    Hub::GarageSlotUnlocked(nullptr);  // its place in the hall
    // Unlocking the level and then its garage slot both tell of the same car, so the count grows
    // by 1 and not by 2.
    EXPECT_EQ(counted() - before, 1);
    auto& customers = *Container::Root().Find<Interfaces::ICustomerGarageDataProvider>();
    customers.JoinCustomerGarage();
    customers.UnlockCustomerGarage();
    EXPECT_EQ(counted() - before, 2);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UnlockCar, 1), 2);
    customers.ChangeToNextCustomerGarageLevel();
    EXPECT_EQ(counted() - before, 3);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UnlockCar, 1), 3);
}

TEST_F(ProgressTest, ProgressIsKeptAndTheSetsDoNotMix) {
    CountForAll();
    // Progress given with a car belongs to that car: after the restart car 2 has 7 and car 3 has
    // 0.
    QuestEventManager::UpdateProgress(Use::Quest, UpgradeTotal, 7, true, 2);
    QuestEventManager::UpdateProgress(Use::Quest, EarnBolt, 5, false, {});
    QuestEventManager::UpdateProgress(Use::DailyMission, EarnBolt, 2, false, {});
    QuestEventManager::UpdateProgress(Use::SevenDayChallenge, EarnBolt, 9, false, {});  // for no day
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UpgradeTotal, 2), 7);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UpgradeTotal, 3), 0);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, EarnBolt, 12), 5);  // the same for every car
    EXPECT_EQ(QuestEventManager::GetProgress(Use::DailyMission, EarnBolt, -1), 2);
    // Empties the daily missions' set and leaves the quests' 5 bolts.
    DailyMission::EventManager::ResetChallenge();
    EXPECT_EQ(QuestEventManager::GetProgress(Use::DailyMission, EarnBolt, -1), 0);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, EarnBolt, 1), 5);

    // While this is set a quest's progress is dropped: 5 stays 5 instead of becoming 10. It is put
    // back at the end because it lives outside the test.
    Hub::WeekendEventLoaded = true;  // quests wait at home
    QuestEventManager::UpdateProgress(Use::Quest, EarnBolt, 5, false, {});
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, EarnBolt, 1), 5);
    Hub::WeekendEventLoaded = false;
}

TEST_F(ProgressTest, AnotherCarsUpgradesCountOnlyForChallengesWhichNeverFallBack) {
    CountForAll();
    const auto upgrade = [](int level) {
        // The level is set first, as the event says which part was upgraded but not how far.
        Number("StaminaUpgradeLevel").SetValue(level);
        Hub::OnUpgradedWithType(CarUpgradeCondition_A::STAMINA);
    };
    upgrade(20);
    for (const int level : {2, 30}) {
        Hub::DungeonModeActive = true;
        upgrade(level);
        Hub::DungeonModeActive = false;
        EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UpgradeStamina, 1), 20);
        // The challenge keeps the highest level, and the rest of the car adds 2: after 2 it stays
        // at 20 + 2 = 22, after 30 it rises to 32, while the quest stays at 20.
        EXPECT_EQ(QuestEventManager::GetProgress(Use::SevenDayChallenge, UpgradeTotal, 2),
                  std::max(level, 20) + 2);
    }
}

/// It ends as every race does, and also reached its finish line.
TEST_F(ProgressTest, ARaceWonCountsOnceForTheEventOfTheWeek) {
    // A fixed date, set before the restart, keeps the result from depending on the day the test
    // runs.
    date = DateTime(2026, 3, 3, 12);
    Restart();
    PlayToTheRoad();
    Play(2);
    Container::Root().Find<Interfaces::IFeatureDataProvider>()->FeatureUnlocked(FeatureType::Events);
    Hub::TimeAgainstCompleted();
    Hub::MoneyRaceCompleted();
    // Two completions were announced, yet they belong to one race and give one win.
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Event, RaceWin, -1), 1);
}

TEST_F(ProgressTest, WhatBelongsToACarThatIsLeftBehindIsReached) {
    EXPECT_LT(QuestEventManager::GetProgress(Use::Quest, UpgradeStamina, 1), 100);
    // With car 2 reached, car 1 is left behind and its stamina reads above 100, far over its real
    // level, so that its quests pass as reached. Gold is not tied to a car and stays low.
    Number("ReachedMaxLevelID").SetValue(2);
    EXPECT_GT(QuestEventManager::GetProgress(Use::Quest, UpgradeStamina, 1), 100);
    EXPECT_LT(QuestEventManager::GetProgress(Use::Quest, UpgradeStamina, 2), 100);
    EXPECT_LT(QuestEventManager::GetProgress(Use::Quest, EarnGold, 1), 100);
}

TEST_F(ProgressTest, ANewCarBeginsWithWhatItHas) {
    Number("StaminaUpgradeLevel").SetValue(4);
    Number("CurrentLevelID").SetValue(3);
    // No upgrade is announced: choosing the car is enough to bring in its levels, 4 for stamina
    // and 4 + 2 = 6 in total.
    Hub::NewCarSelectedID(3);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UpgradeStamina, 3), 4);
    EXPECT_EQ(QuestEventManager::GetProgress(Use::Quest, UpgradeTotal, 3), 6);
}

}  // namespace

/*
 * Checks that the rewards for a new car and the chests from a race are handed out once, and that
 * the screens show what was given. StartWithTheNextCar stands in for the garage: it sets the
 * level, raises the rewards flag and starts the road, after which the rewards screen is up. Chests
 * listens to the inventory's queue event and keeps what passes through it, while the race test
 * asks the queue itself for its count.
 */
#include "GameTest.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;

namespace {

/// Sees what the driver gets.
struct Chests {
    void Add(InventorySystem::ChestType chest, InventorySystem::ChestDropType from, bool) {
        // Checked inside the event, so a chest from another source fails the test even when the
        // number of chests is right.
        EXPECT_EQ(from, InventorySystem::ChestDropType::DriverReward);
        got.push_back(chest);
    }
    std::vector<InventorySystem::ChestType> got;
};

struct LevelRewardsTest : GameTest {
    LevelRewardsTest() { PlayToTheRoad(); }
    /// As the garage does after it has unlocked the next car.
    void StartWithTheNextCar(int car = 2) {
        // Level and flag are set before the start is announced, so that whoever answers it finds
        // both in place.
        Container::Root().Find<GenericParameter<int>>("CurrentLevelID")->SetValue(car);
        Hub::GiveLevelRewards = true;
        Hub::StartIdleWithNewCar();
        Play(6);
    }
};

TEST_F(LevelRewardsTest, ACompleteCarGivesItsChestsOnceAndBeforeTheyFly) {
    Chests chests;
    // The event is static and holds a pointer to a local object, hence the Remove at the end of
    // the test.
    InventoryEventManager::AddChestToQueue.Add(&chests, &Chests::Add);
    StartWithTheNextCar();
    ASSERT_TRUE(World::FindObject("LevelRewards/Panel/Chests/Common"));
    SceneObject& claim = Find("LevelRewards/Panel/Claim");
    EXPECT_TRUE(Hub::IsLevelRewardsScreenActive);
    EXPECT_EQ(TextOf("LevelRewards/Panel/Header"), "NEW FEATURES UNLOCKED");
    Hub::CompleteSpesificTutorial(TutorialType::InventoryChestOpenButton);  // it would interrupt
    Taps::Press(claim);
    // No time is played between the tap and this check: the chest must be in the queue at once,
    // not when its animation ends.
    EXPECT_EQ(chests.got.size(), 1u);
    EXPECT_TRUE(Container::Root().Find<Interfaces::ILevelRewardsProvider>()->IsLevelCompleteRewardClaimed());
    Play(2);
    EXPECT_FALSE(Hub::IsLevelRewardsScreenActive);
    EXPECT_EQ(TextOf("Idle/Panel/DriverChests/Body/Count"), "x1");
    // The screen is brought up a second time and claimed again; the count has to stay at one.
    Hub::ChangeScreen(ScreenType::LevelRewards);
    Play(4);
    Taps::Press("LevelRewards/Panel/Claim");
    EXPECT_EQ(chests.got.size(), 1u);
    InventoryEventManager::AddChestToQueue.Remove(&chests, &Chests::Add);
}

TEST_F(LevelRewardsTest, ChestsOfARaceAreGivenOnceAndShownWhenTheRoadIsBack) {
    // The two chests are given here and also noted for the road to show. The queue must then hold
    // 2 and not 4, even after a second trip to the garage and back.
    RewardKind::Of(RewardType::DriverChestRare).GivePrize(2, ChestDropType::timeRace);
    Hub::RaceDriverChestRewards[InventorySystem::ChestType::RARE] = 2;
    Container::Root().Find<GenericParameter<bool>>("RaceDriverRewardsActive")->SetValue(true);
    Hub::ChangeScreen(ScreenType::Garage);
    Hub::ChangeScreen(ScreenType::Idle);
    EXPECT_EQ(InventoryEventManager::GetQueuedChestCount(), 2);
    Play(4);
    EXPECT_EQ(TextOf("Idle/Panel/DriverChests/Body/Count"), "x2");
    Hub::ChangeScreen(ScreenType::Garage);
    Hub::ChangeScreen(ScreenType::Idle);
    // Still 2 after the road has shown "x2": showing the chests takes none out of the queue.
    EXPECT_EQ(InventoryEventManager::GetQueuedChestCount(), 2);
}

TEST_F(LevelRewardsTest, AfterARestartTheyTellOfTheSameFeatures) {
    const auto count = [] { return Find("LevelRewards/Panel/Features").Children().size(); };
    for (const int car : {3, 10}) {
        // StartWithTheNextCar sets just CurrentLevelID, so these two are brought to the same car
        // first.
        for (const char* id : {"ReachedMaxLevelID", "LastSelectedActiveCarID"})
            Get<GenericParameter<int>>(id).SetValue(car);
        StartWithTheNextCar(car);
        const size_t features = count();
        // Without this, an empty list before and after the restart would pass as equal.
        EXPECT_GT(features, 0u);
        // Called before the restart and without a claim, so the screen that comes up afterwards
        // has to offer the same number of features.
        Get<Interfaces::ILevelRewardsProvider>().PromiseRewards();
        Restart();
        PlayToTheRoad();
        Play(2);
        EXPECT_EQ(count(), features);
    }
}

TEST_F(LevelRewardsTest, ACarThatBringsNothingNewIsCelebratedAllTheSame) {
    StartWithTheNextCar(9);
    EXPECT_EQ(TextOf("LevelRewards/Panel/Complete"), "YOUR REWARDS");
    EXPECT_FALSE(World::FindObject("LevelRewards/Panel/Contract"));
}

}  // namespace

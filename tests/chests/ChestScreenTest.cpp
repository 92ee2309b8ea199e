#include "chests/ChestTest.h"
#include "core/vocabulary/Cards.h"

namespace {

float doubleChance = 0, boltBoost = 0;
float CardValue(CardUpgradeType card) {
    return card == CardUpgradeType::DoubleChest ? doubleChance
           : card == CardUpgradeType::BoltBoost ? boltBoost
                                                : -1;
}

/// Opens chests that hold two bolts each.
struct ChestScreenTest : ChestTest {
    ChestScreenTest() {
        Hub::GetCardEffectValue.Add(CardValue);
        doubleChance = -1;
        boltBoost = 1;
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(3);
    }
    void Open(const std::vector<ChestType>& chests) {
        Queue().AddChests(chests, ChestDropType::idle, {});
        Hub::ChangeScreen(ScreenType::Chest);
        Play(0.05);
    }
    /// Taps as fast as it goes.
    void Collect() {
        for (int i = 0; i < 40 && !World::FindObject(claim); i++) {
            Taps::Press("Chest/Panel");
            Play(0.1);
        }
        EXPECT_TRUE(Taps::Press(claim));
        Play(0.1);
    }
    static double Bolts() { return Hub::GetUpgradeCurrency(); }
    static bool IsOpen() { return World::FindObject("Chest"); }

    static constexpr const char* claim = "Chest/Panel/Rewards/Claim";
};

}  // namespace

TEST_F(ChestScreenTest, AChestThatOpensTwiceMakesThreeClaimsOfTwoChests) {
    doubleChance = 100;
    Open({ChestType::COMMON, ChestType::RARE});
    EXPECT_EQ(Queue().GetChestCount(), 2);
    EXPECT_EQ(Bolts(), 2);
    doubleChance = -1;
    Collect();
    EXPECT_TRUE(World::FindObject("Chest/Panel/DoubleTriggered"));
    Play(4);
    EXPECT_EQ(Queue().GetChestCount(), 1);
    Collect();
    EXPECT_EQ(Queue().GetChestCount(), 0);
    EXPECT_EQ(Bolts(), 6);
    EXPECT_TRUE(IsOpen());
    Collect();
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Bolts(), 6);
    EXPECT_TRUE(Hub::FirstChestOpened());
}

TEST_F(ChestScreenTest, WhatWasInAChestIsKeptWheneverThePlayerLeavesOrTheGameEnds) {
    for (const double seconds : {0.02, 0.9, 2.4, 3.1, 6.0}) {
        const double before = Bolts();
        Open({ChestType::EPIC, ChestType::COMMON});
        Play(seconds);
        Hub::ChangeScreen(ScreenType::Idle);
        EXPECT_EQ(Bolts(), before + 4) << seconds;
        EXPECT_EQ(Queue().GetChestCount(), 1) << seconds;
        Queue().ClearChests();
        Play(0.1);
    }
    const double before = Bolts();
    Open({ChestType::MYTHICAL});
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Bolts(), before + 8);
    EXPECT_EQ(Queue().GetChestCount(), 0);
}

TEST_F(ChestScreenTest, OneThatOpensTwiceStillDoesAfterAVisitThatWasCutShort) {
    doubleChance = 100;
    Open({ChestType::COMMON});
    Hub::ChangeScreen(ScreenType::Idle);
    EXPECT_EQ(Queue().GetChestCount(), 1);
    Hub::ChangeScreen(ScreenType::Chest);
    EXPECT_EQ(Queue().GetChestCount(), 0);
    EXPECT_EQ(Bolts(), 4);
    Collect();
    EXPECT_FALSE(IsOpen());
}

TEST_F(ChestScreenTest, ItGoesOnWhenAPopupAboveItHasClosedAndLeavesAnEmptyQueue) {
    Open({ChestType::COMMON, ChestType::COMMON});
    Hub::ChangeScreen(ScreenType::Settings);
    Hub::HidePopupScreen(ScreenType::Settings);
    EXPECT_EQ(Queue().GetChestCount(), 1);
    Queue().ClearChests();
    Collect();
    EXPECT_FALSE(IsOpen());
    Hub::ChangeScreen(ScreenType::Chest);
    Play(0.1);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_F(ChestScreenTest, OverTheEndOfARaceItGivesWayToIt) {
    static int finished = 0;
    Hub::ChestQueueFinished.Add(+[] { finished++; });
    Hub::RecentMainScreen = ScreenType::RaceWinScreen;
    Open({ChestType::COMMON, ChestType::COMMON});
    Collect();
    EXPECT_EQ(finished, 0);
    Collect();
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(IsOpen());
}

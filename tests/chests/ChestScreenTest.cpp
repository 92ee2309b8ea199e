/*
 * Plays the chest screen from queue to garage: chests are added, the screen opens them, the
 * rewards are claimed and the cards fly off. A chest pays as it opens, before the claim, so the
 * tests use bolts and queue length to tell how many openings have happened. Chances and boosts
 * come from values at file level, which a test changes between steps to steer the next opening.
 * Later tests cover stacked chests, the marks for new parts and the popup with the chances.
 */
#include <glm/geometric.hpp>

#include "assets/ProjectBuilder.h"
#include "chests/ChestTest.h"
#include "chests/opening/ChestItemAnimationController.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Touches.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Customization.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/assets/Template.h"
#include "platform/objects/Copy.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/RectTransform.h"

namespace {

// A chance of 100 makes a chest open twice and -1 prevents it. The fixture sets both values again,
// since they outlive a test.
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
        // Bolts come from the third car on, so below 3 the chests would hold none.
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(3);
        arrived = 0;
        // The unary plus turns the lambda into a plain function pointer. It cannot capture the
        // fixture, so the counter is static.
        Hub::OnClaimAnimationCompleted.Add(+[](ChestContentType) { arrived++; });
    }
    void Open(const std::vector<ChestType>& chests) {
        Queue().AddChests(chests, ChestDropType::idle, {});
        Hub::ChangeScreen(ScreenType::Chest);
        Play(0.05);
    }
    /// Taps as fast as it goes.
    void Collect() {
        // Forty taps with 0.1 s after each allow 4 seconds for the claim button to appear; without
        // it the press below fails the test.
        for (int i = 0; i < 40 && !World::FindObject(claim); i++) {
            Taps::Press("Chest/Panel");
            Play(0.1);
        }
        EXPECT_TRUE(Taps::Press(claim));
        Play(0.1);
    }
    static double Bolts() { return Hub::GetUpgradeCurrency(); }
    static bool IsOpen() { return World::FindObject("Chest"); }

    inline static int arrived = 0;  // cards, from the start of the game on
    static constexpr const char* claim = "Chest/Panel/Rewards/Claim";
};

}  // namespace

TEST_F(ChestScreenTest, AChestThatOpensTwiceMakesThreeClaimsOfTwoChests) {
    doubleChance = 100;
    Open({ChestType::COMMON, ChestType::RARE});
    // The first opening has paid its 2 bolts, but the chest stays queued for its second one.
    EXPECT_EQ(Queue().GetChestCount(), 2);
    EXPECT_EQ(Bolts(), 2);
    // Lowered before the next opening, so that the second chest opens once: three openings of 2
    // bolts make 6.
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
    // Leaving falls at different points of the opening. At each of them EPIC's 4 bolts are paid
    // and COMMON is still queued.
    for (const double seconds : {0.02, 0.9, 2.4, 3.1, 6.0}) {
        const double before = Bolts();
        Open({ChestType::EPIC, ChestType::COMMON});
        Play(seconds);
        Hub::ChangeScreen(ScreenType::Idle);
        EXPECT_EQ(Bolts(), before + 4) << seconds;
        EXPECT_EQ(Queue().GetChestCount(), 1) << seconds;
        // Without this the COMMON left over would be counted in the next round.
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
    // With the chance still at 100, the second visit must give the opening that is due and not
    // start another pair: 2 + 2 bolts, then an empty queue.
    for (const bool isCollected : {false, true}) {
        const double before = Bolts();
        Open({ChestType::COMMON});
        if (isCollected) Collect();
        Hub::ChangeScreen(ScreenType::Idle);
        EXPECT_EQ(Queue().GetChestCount(), 1);
        Hub::ChangeScreen(ScreenType::Chest);
        EXPECT_EQ(Queue().GetChestCount(), 0);
        EXPECT_EQ(Bolts(), before + 4);
        Collect();
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(ChestScreenTest, ItGoesOnWhenAPopupAboveItHasClosedAndLeavesAnEmptyQueue) {
    Open({ChestType::COMMON, ChestType::COMMON});
    Hub::ChangeScreen(ScreenType::Settings);
    // Closing the popup brings back the chest that was showing. One chest still waits, so coming
    // back opened nothing new.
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

TEST_F(ChestScreenTest, ItsCardsFlyToTheGarageOneAfterAnotherOrAreThereWhenTheNextOnesCome) {
    Open({ChestType::COMMON, ChestType::COMMON});
    Collect();
    // Three cards leave one after another, and 0.9 s after the claim one has landed. The next
    // claim lands the other two at once, before its own three arrive.
    Play(0.8);
    EXPECT_EQ(arrived, 1);
    Collect();
    EXPECT_EQ(arrived, 3);
    Play(1.3);
    EXPECT_EQ(arrived, 6);
    // They serve again.
    Open({ChestType::COMMON});
    Collect();
    // One child besides six cards: the third chest reused landed cards instead of adding more.
    EXPECT_EQ(Find("Idle/ChestLoot").Children().size(), 1u + 6);
}

TEST_F(ChestScreenTest, CardsCanFlyElsewhereAndAreThereAtOnceWhenTheirFlightIsCancelled) {
    auto& flights = Find("Idle/ChestLoot").Need<ChestSystem::ChestItemAnimationController>();
    auto& target = Find("Idle/Panel/Settings").Need<RectTransform>();
    const auto fly = [&](CancelToken token) {
        SceneObject& card = ProjectBuilder::GetObjectFromPool("ItemCard", {.parent = &flights.Object()});
        // With no scatter and 2 s of travel, a card is near the target at 1.95 s and counted by
        // 2.05 s.
        flights
            .AnimateAsync({&card.Need<RectTransform>()},
                          {.target = &target, .scatterDuration = 0, .travelDuration = 2}, token)
            .Forget();
        return &card.transform;
    };
    const Transform* card = fly({});
    Play(1.95);
    EXPECT_LT(glm::distance(card->Position(), target.Place().Position()), 50);
    EXPECT_EQ(arrived, 0);
    Play(0.1);
    EXPECT_EQ(arrived, 1);

    CancelSource source;
    fly(source.Token());
    Play(0.5);
    source.Cancel();
    Play(0.05);
    EXPECT_EQ(arrived, 2);

    fly({});
    // Needs no play afterwards: the controller's own Cancel counts the card before it returns.
    flights.Cancel();
    EXPECT_EQ(arrived, 3);
}

TEST_F(ChestScreenTest, WhereChestsStackTheyOpenFromTheBestOnOrAllTogether) {
    LetChestsStack();
    using enum ChestType;
    // Returns what is left in the queue once the screen has opened. The queue is cleared first
    // because some modes leave chests behind.
    const auto open = [this](CustomizationChestOpenType how) {
        Get<GenericParameter<CustomizationChestOpenType>>("CustomizationChestOpenType").SetValue(how);
        Queue().ClearChests();
        Open({RARE, EPIC, COMMON});
        return Queue().GetNextChests();
    };
    // COMMON, added last, is the one opened, and the screen closes with two chests still waiting.
    EXPECT_EQ(open(CustomizationChestOpenType::SingleRewarded), (std::vector{RARE, EPIC}));
    Collect();
    EXPECT_FALSE(IsOpen());

    // EPIC goes first as the best and RARE follows after the claim, which leaves COMMON.
    EXPECT_EQ(open(CustomizationChestOpenType::OneByOne), (std::vector{RARE, COMMON}));
    Collect();
    EXPECT_EQ(Queue().GetNextChests(), std::vector{COMMON});
    Hub::ChangeScreen(ScreenType::Idle);

    const double before = Bolts();
    EXPECT_EQ(open(CustomizationChestOpenType::AllAtOnce), std::vector<ChestType>());
    EXPECT_EQ(Bolts(), before + 2 + 2 + 4);
    Collect();
    EXPECT_FALSE(IsOpen());
}

TEST_F(ChestScreenTest, TheGarageNamesTheChestThatOpensNext) {
    using enum ChestType;
    for (const bool stack : {false, true}) {
        LetChestsStack(stack);
        Get<GenericParameter<CustomizationChestOpenType>>("CustomizationChestOpenType")
            .SetValue(CustomizationChestOpenType::SingleRewarded);  // as a gift leaves it
        Queue().AddChests({COMMON, EPIC, RARE}, ChestDropType::quest, {});
        Hub::ChangeScreen(ScreenType::Garage);
        Play(1);
        // A stack opens its best chest and a plain queue its first, and the name shown must match
        // the chest that the button takes.
        EXPECT_EQ(TextOf("Garage/Panel/Chest/Name"), stack ? "EPIC" : "COMMON");
        EXPECT_TRUE(Taps::Press("Garage/Panel/Chest/Open"));
        Play(0.1);
        EXPECT_EQ(Queue().GetNextChests(), (std::vector{stack ? COMMON : EPIC, RARE}));
        Hub::ChangeScreen(ScreenType::Idle);
        Play(1);
    }
}

TEST_F(ChestScreenTest, NewPartsAreMarkedForMainCarsOnly) {
    const auto marked = [] {
        // Builds the preference key from the name of each part type and counts the keys whose
        // saved mark is 1.
        return std::ranges::count_if(EnumNamesOf(CustomizationType{}).members, [](const auto& type) {
            return Preferences::GetInt("NotifyTabArcade1" + std::string(type.name)) == 1;
        });
    };
    Get<Interfaces::ICustomerGarageDataProvider>().JoinCustomerGarage();
    Open({ChestType::LEGENDARY});
    EXPECT_EQ(marked(), 0);
    Collect();
    Get<Interfaces::ICustomerGarageDataProvider>().LeaveCustomerGarage();
    Open({ChestType::LEGENDARY});
    EXPECT_GT(marked(), 0);
}

/// His chest opens before the race is left.
TEST_F(ChestScreenTest, PartsFromABossOfTheCollectionBookAreMarked) {
    auto& cars = Get<Interfaces::ICarModificationProvider>();
    for (TuningItem& step : cars.GetSelectedCarTuningItems(*cars.GetCurrentLevelData())->TuningItemList)
        step.IsCompleted = true;
    Get<GenericParameter<bool>>("CollectionBookRaceActive").SetValue(true);
    Open({ChestType::LEGENDARY});
    EXPECT_EQ(Preferences::GetInt("TuningButtonNotify1"), 1);  // in the hall
    EXPECT_EQ(Preferences::GetInt("NotifyGarageButton1"), 1);
}

TEST_F(ChestScreenTest, ItsChancesShowBesideItUntilTheNextTap) {
    SceneObject& panel = Find("Idle/Panel");
    const auto chances = Assets::Load<Template>("chests/DropInfo");
    SceneObject& one = Copy(chances->Root(), &panel);
    // Both copies come from one template, so each gets its own name to make the paths below point
    // to one object.
    one.name = "One";
    one.transform.SetLocalPosition({0, 300, 0});
    SceneObject& other = Copy(chances->Root(), &panel);
    other.name = "Other";
    other.transform.SetLocalPosition({300, 300, 0});
    Play(0.1);
    EXPECT_TRUE(Taps::Press(one));
    EXPECT_TRUE(World::FindObject("Idle/Panel/One/Panel"));
    EXPECT_EQ(TextOf("Idle/Panel/One/Panel/Rare/Chance"), "25.00%");
    EXPECT_FALSE(World::FindObject("Idle/Panel/One/Panel/Legend"));
    EXPECT_FALSE(World::FindObject("Idle/Panel/One/Panel/Mythic"));
    Play(0.2);
    // One tap does both jobs: it opens this popup and closes the other.
    EXPECT_TRUE(Taps::Press(other));
    EXPECT_FALSE(World::FindObject("Idle/Panel/One/Panel"));
    Play(0.2);
    EXPECT_TRUE(Taps::Press("Idle/Panel/Other/Panel"));  // and not what it covers
    EXPECT_FALSE(World::FindObject("Idle/Panel/Other/Panel"));
}

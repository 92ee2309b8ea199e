/*
 * Checks when a chest is offered to a player on the road and what becomes of it once he takes it.
 * In some tests the offer comes after a time, in others after a way driven, and other screens,
 * tutorials and the garage hold it back. A chest that is taken goes into the queue and opens as a
 * popup, or joins a stack on the road where the test lets chests stack. The tests mostly move time
 * with Play, and wait for ads in bounded loops because their length isn't fixed here.
 */
#include "chests/ChestTest.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"

namespace {

// Starts a game in which the offer depends on the way driven. The upgrade levels are set before
// the garage is opened and the seconds pass, as the way is reckoned from them.
struct ByDistance : ChestTest {
    explicit ByDistance(const char* variant = "CHESTTIER_A", int upgrades = 1) : ChestTest(variant) {
        Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);
        DriveFor();  // so that something may come by itself
        for (const char* level : {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel", "AccelerationUpgradeLevel"})
            Get<GenericParameter<int>>(level).SetValue(upgrades);
        OpenGarage();
        Play(3);  // until the way is reckoned
    }
    // Moves the car along its path at once, without driving, and then gives the game 2 seconds to
    // notice.
    void Drive(double metres) {
        Get<Mechanic::Car::ICarContext>("Player").PathFollower->AddDeltaPosition(metres);
        Play(2);
    }
};
struct ByHalfAsFarAgain : ByDistance {
    ByHalfAsFarAgain() : ByDistance("CHESTTIER_C", 1000) {}
};

}  // namespace

TEST_F(ChestTest, AChestIsOfferedAfterTimeOnTheRoadButNeverWhileThePlayerIsBusy) {
    // Throws if the provider is of another type. The 90 seconds set here are what the waits below
    // are measured by.
    dynamic_cast<Scriptables::GameSetttingsSO&>(Get<Interfaces::IGameSettingsProvider>())
        .chestOfferPopupTimeAndroid = 90;
    Play(100);
    EXPECT_FALSE(IsOffered());  // without a garage there is nothing to put on
    OpenGarage();
    Play(60);
    Hub::ChangeScreen(ScreenType::Settings);
    Play(100);
    Hub::ChangeScreen(ScreenType::Idle);
    // With the 60 from before this makes 94 seconds on the road, more than the 90, and still there
    // is no offer. It comes after the DriveFor below.
    Play(34);
    EXPECT_FALSE(IsOffered());
    // Each of the two flags alone must hold the offer back for the 20 seconds it is set.
    Hub::IsTutorialRunning = true;
    Play(20);
    Hub::IsTutorialRunning = false;
    Hub::IsGarageOpened = true;
    Play(20);
    Hub::IsGarageOpened = false;
    DriveFor();
    Play(1);
    EXPECT_TRUE(IsOffered());

    // Who declines is asked again after the same time.
    EXPECT_TRUE(Taps::Press("ChestOfferPopup/Panel/Close"));
    const double declined = Clock::RealTime();
    DriveFor();
    // DriveFor takes time of its own, so only the rest of the 90 seconds since the refusal is
    // played.
    Play(declined + 90 - Clock::RealTime());
    EXPECT_FALSE(IsOffered());
    // Not while he holds on.
    auto& request = Get<GenericParameter<bool>>("ReleaseInputRequest");
    // While this is set the offer is put off and not lost: it comes within 2 seconds of its
    // release.
    request.SetValue(true);
    Play(6.5);
    EXPECT_FALSE(IsOffered());
    request.SetValue(false);
    Play(2);
    EXPECT_TRUE(IsOffered());
}

TEST_F(ChestTest, TheFreeChestIsGivenOnceAndOpensAtOnce) {
    Play(5);  // until ads are loaded
    Hub::ChangeScreen(ScreenType::ChestOfferPopup);
    Play(0.5);
    EXPECT_TRUE(Taps::Press("ChestOfferPopup/Panel/Offers/Free/Claim"));
    // Neither of these two taps is expected to succeed, so their results aren't checked. What
    // counts is that one chest is queued and not two or three.
    Taps::Press("ChestOfferPopup/Panel/Offers/Free/Claim");
    Taps::Press("ChestOfferPopup/Panel/Offers/Rewarded/Claim");  // the other thumb: one of them is his
    EXPECT_EQ(Queue().GetNextManipulations(), std::vector{true});
    // Too short for the popup to have gone, so the tap on Close falls between the claim and the
    // opening. It must not take the chest back.
    Play(0.15);
    Taps::Press("ChestOfferPopup/Panel/Close");  // too late
    Play(0.5);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Chest);
    EXPECT_EQ(Queue().TotalChestCount(), 1);
}

TEST_F(ChestTest, TheBetterChestIsThePlayersThoughHeHasClosedTheOfferDuringTheAd) {
    Play(5);  // until ads are loaded
    Hub::ChangeScreen(ScreenType::ChestOfferPopup);
    Play(0.5);
    EXPECT_TRUE(Taps::Press("ChestOfferPopup/Panel/Offers/Rewarded/Claim"));
    // Closes the offer while the ad is still to come or running. The chest must depend on the ad
    // alone.
    Hub::ChangeScreen(ScreenType::Idle);
    for (int i = 0; i < 60 && Queue().TotalChestCount() == 0; i++) Play(1);
    EXPECT_EQ(Queue().TotalChestCount(), 1);
}

TEST_F(ChestTest, ChestsThatWaitOpenWhenThePlayerComesBackToTheRoadOnce) {
    Queue().AddChest(ChestType::COMMON, ChestDropType::race, false);
    Hub::ChangeScreen(ScreenType::Settings);
    Play(2);
    Hub::ChangeScreen(ScreenType::Idle);
    // Time alone doesn't open the waiting chest. It opens after he has driven again.
    Play(20);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    Hub::ChangeScreen(ScreenType::RaceRivalPopup);  // doesn't put it off
    Hub::HidePopupScreen(ScreenType::RaceRivalPopup);
    DriveFor();
    Play(1);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Chest);
    Queue().AddChest(ChestType::COMMON, ChestDropType::race, false);
    // Closes the first chest. The second stays in the queue, though he drives on just as before.
    Hub::ChangeScreen(ScreenType::Idle);
    DriveFor();
    Play(2);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);  // it was just closed
}

// With each upgrade at 1 the offer comes somewhere between 2400 and 2800 metres.
TEST_F(ByDistance, AChestIsOfferedAfterTheWayThatTheCarsUpgradesMake) {
    Drive(2400);
    EXPECT_FALSE(IsOffered());
    Drive(400);
    EXPECT_TRUE(IsOffered());
    // The free upgrade may go to any of the three, so only their sum is compared. It rises by one
    // at the claim, before the chest is opened.
    const int level = Get<GenericParameter<int>>("StaminaUpgradeLevel").Value() +
                      Get<GenericParameter<int>>("TopSpeedUpgradeLevel").Value() +
                      Get<GenericParameter<int>>("AccelerationUpgradeLevel").Value();
    EXPECT_TRUE(Taps::Press("ChestOfferPopup/Panel/Offers/Free/Claim"));
    EXPECT_EQ(Get<GenericParameter<int>>("StaminaUpgradeLevel").Value() +
                  Get<GenericParameter<int>>("TopSpeedUpgradeLevel").Value() +
                  Get<GenericParameter<int>>("AccelerationUpgradeLevel").Value(),
              level + 1);
    Play(6);
    const auto landed = [] { return TextOf("Idle/Panel/FreeUpgrades/Landed"); };
    EXPECT_EQ(landed(), "") << "the chest still covers the road";
    EXPECT_TRUE(Taps::Press("Chest/Panel/Rewards/Claim"));
    // Looks after every frame, for 4 seconds at most, and stops at the first text that appears. A
    // wrong number shown for a single frame would be caught, which a longer wait would miss.
    for (int frame = 0; frame < 4 * 60 && landed().empty(); frame++) Play(1.0 / 60);
    EXPECT_EQ(landed(), "+1") << "from the first picture on";
}

TEST_F(ByHalfAsFarAgain, WithAllUpgradesItIs5400Metres) {
    // Four times 1300 makes 5200, just below the 5400. The next 300 bring it to 5500.
    for (int i = 0; i < 4; i++) Drive(1300);
    EXPECT_FALSE(IsOffered());
    Drive(300);
    EXPECT_TRUE(IsOffered());
}

TEST_F(ChestTest, WhereChestsStackTheFreeOneComesByItselfWhenTheTimeIsUp) {
    LetChestsStack();
    Hub::ChangeScreen(ScreenType::Idle);
    Play(0.1);
    Hub::ShowChestOffer();
    Play(2);
    Hub::ChangeScreen(ScreenType::Settings);  // it waits
    Play(10);
    EXPECT_EQ(Queue().GetChestCount(), 0);
    Hub::ChangeScreen(ScreenType::Idle);
    // The 10 seconds in the settings don't count. On the road it has been 2 + 2.5 = 4.5 seconds,
    // and one more brings the chest, so the time runs out between 4.5 and 5.5.
    Play(2.5);
    EXPECT_EQ(Queue().GetChestCount(), 0);
    Play(1);
    EXPECT_EQ(Queue().GetChestCount(), 1);
    Play(3);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    EXPECT_EQ(TextOf("Idle/Panel/ChestStack/Body/Count"), "x1");
}

TEST_F(ChestTest, WhereChestsStackTheBetterOneOpensAfterItsAd) {
    LetChestsStack();
    Play(5);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(0.1);
    Hub::ShowChestOffer();
    // An offer that is already showing must not be doubled: one chest is all there is at the end.
    Hub::ShowChestOffer();  // others, in the same time
    Play(1);
    EXPECT_TRUE(Taps::Press("Idle/Panel/ChestOffers/Rewarded/Body/Claim"));
    for (int i = 0; i < 60 && Hub::RecentPopupScreen != ScreenType::Chest; i++) Play(1);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Chest);
    Play(10);
    EXPECT_EQ(Queue().TotalChestCount(), 1);
}

TEST_F(ChestTest, WhereChestsStackTheNextIsOfferedThoughHeHasGoneElsewhereDuringTheAd) {
    LetChestsStack();
    dynamic_cast<Scriptables::GameSetttingsSO&>(Get<Interfaces::IGameSettingsProvider>())
        .chestOfferPopupTimeAndroid = 10;
    OpenGarage();
    const std::string claim = "Idle/Panel/ChestOffers/Rewarded/Body/Claim";
    Hub::ChangeScreen(ScreenType::Idle);
    for (int chests = 0; chests < 2; chests++) {
        // Waits until the offer can be seen, for 30 seconds at most. The second round shows two
        // things: the first chest has arrived though he was in the shop during the ad, and a new
        // offer has followed it.
        for (int second = 0; second < 30 && !World::FindObject(claim); second++) Play(1);
        EXPECT_EQ(Queue().TotalChestCount(), chests);
        // An ASSERT, since without the offer the rest of the round would mean nothing.
        ASSERT_TRUE(Taps::Press(claim));
        Hub::ChangeScreen(ScreenType::Shop);
        Play(10);
        Hub::ChangeScreen(ScreenType::Idle);
    }
}

TEST_F(ChestTest, AStackTellsWhatIsInItAndOpensAsThePlayerLikes) {
    LetChestsStack();
    Queue().AddChests({ChestType::COMMON, ChestType::LEGENDARY}, ChestDropType::race, {});
    Hub::ChangeScreen(ScreenType::Idle);
    Play(3);
    EXPECT_TRUE(Taps::Press("Idle/Panel/ChestStack"));
    Play(0.5);
    // Found before it is shown: the info button only fades it in and out, so the same object
    // serves for both checks of its alpha.
    const SceneObject& contents = Find("CustomizationChestPreOpen/Panel/Contents");
    EXPECT_TRUE(Taps::Press("CustomizationChestPreOpen/Panel/Picture/Info"));
    Play(0.5);
    EXPECT_EQ(contents.GetComponent<CanvasGroup>()->Alpha(), 1);
    EXPECT_FALSE(contents.Find("Common")->IsActive());
    EXPECT_EQ(TextOf("CustomizationChestPreOpen/Panel/Contents/Epic/Chance"), "40.00%");
    EXPECT_TRUE(Taps::Press("CustomizationChestPreOpen/Panel/Picture/Info"));
    Play(0.5);
    EXPECT_EQ(contents.GetComponent<CanvasGroup>()->Alpha(), 0);
    EXPECT_TRUE(Taps::Press("CustomizationChestPreOpen/Panel/Buttons/All"));
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Chest);
    // The button also stores how to open, and the chest popup is already the current one at this
    // point.
    EXPECT_EQ(Get<GenericParameter<CustomizationChestOpenType>>("CustomizationChestOpenType").Value(),
              CustomizationChestOpenType::AllAtOnce);
}

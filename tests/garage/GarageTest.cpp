/*
 * Plays the garage and the tuning of cars as a player would: objects of the scene are pressed by
 * their paths, events of Hub are raised, and Play lets game time pass. What came of it is read
 * from the catalogue, the flags of Hub, the texts on screen and the colour of the car itself.
 * Progress lies in named parameters, which a test may write to start at a later car, and in
 * Preferences, which outlive a Restart. Order counts: parameters are written before the press or
 * event that reads them, and Play comes where a camera, a screen or a new car needs time to
 * arrive.
 */
#include <set>

#include "SeasonedPlayer.h"
#include "Tuning.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/PerkStats.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/assets/Template.h"
#include "platform/drawing/ModelView.h"
#include "platform/injection/Container.h"
#include "platform/objects/Copy.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;

namespace {

// The helpers look everything up again on each call, so after a change of level they answer for
// the new car and not for the one the test began with.
struct GarageTest : SeasonedPlayerTest {
    static Interfaces::ICarModificationProvider& Cars() {
        return *Container::Root().Find<Interfaces::ICarModificationProvider>();
    }
    // This is the car being looked at, not always the one that drives: browsing in the garage
    // changes it before anything is unlocked or driven.
    static const LevelData& Level() { return *Cars().GetCurrentLevelData(); }
    static CarCustomizationSO& Catalogue() { return *Cars().GetSelectedCarCustomization(Level().CarType); }
    static CustomizationItemBase& Item(CustomizationType type, int id) {
        return *Catalogue().GetItem(type, id);
    }
    // The result of the lookup is used unchecked, so the kind asked for must have an item
    // equipped. A locked item that is only previewed counts as equipped here too.
    static int Equipped(CustomizationType type) { return Catalogue().GetEquippedItem(Level(), type)->ID; }
    /// Of tuning.
    static void EarnTwoSteps() {
        // The levels are written straight into their parameters, so the wrenches are added by hand
        // afterwards. Callers buy two steps with them.
        for (const char* upgrade :
             {"StaminaUpgradeLevel", "TopSpeedUpgradeLevel", "AccelerationUpgradeLevel"})
            Container::Root().Find<GenericParameter<int>>(upgrade)->SetValue(15);
        Hub::AddWrench(6);
    }
    // Reads the first material of the body, which is what can be seen. Rust may hide a chosen
    // paint, so this can differ from what Equipped tells.
    static Colour Paint() {
        SceneObject& car = *Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car;
        return car.Find("Body")->GetComponent<ModelView>()->Materials()[0].colour;
    }
};

}  // namespace

TEST_F(GarageTest, ABoughtStepIsThePlayersAtOnceAndShowsWhenTheCameraIsThere) {
    Container::Root().Find<GenericParameter<int>>("StaminaUpgradeLevel")->SetValue(5);
    Hub::AddWrench(1);  // as five upgrades pay
    Hub::OnPanelChanged(PanelType::Tuning);
    Play(0.1);
    // The row is kept by reference, so that after the tap its mark is read from the same step
    // whose button was pressed.
    SceneObject& first = *Find("Idle/Panel/Tuning/Steps").Children()[1];
    EXPECT_TRUE(Taps::Press(*first.Find("Buy")));
    // Payment and mark come with the tap itself, as no time is played in between. ApplyingTuning
    // is still true, so the part has yet to be shown.
    EXPECT_EQ(Hub::GetWrenchCount(), 0);
    EXPECT_TRUE(first.Find("Completed")->IsActive());
    EXPECT_TRUE(Hub::ApplyingTuning);

    Play(1.0 / 60);  // what a frame has saved stays, though the game is killed now
    // The restart falls into the showing of the part. What is found afterwards can come only from
    // the save: the wrench stays spent, step 1 completed and its paint 3 unlocked.
    Restart();
    PlayToTheRoad();
    Play(0.1);
    EXPECT_EQ(Hub::GetWrenchCount(), 0);
    EXPECT_TRUE(Cars().IsTuningCompleted(1));
    EXPECT_TRUE(Item(CustomizationType::BodyPaint, 3).IsUnlocked);

    // Each pass completes the first step that is left, so the next pass must find another: rust,
    // then wheels. The event is raised directly, which works here with no wrench left.
    for (const auto type : {CustomizationType::BodyRust, CustomizationType::Wheel}) {
        EXPECT_EQ(Cars().GetFirstAvailableTuningItem(Level())->Type, type);
        Hub::ApplyTuning(Cars().GetFirstAvailableTuningItem(Level()));
        Play(3);
        EXPECT_FALSE(Hub::ApplyingTuning);
    }
    EXPECT_EQ(Equipped(CustomizationType::Wheel), 3);
    // Leaving the tuning panel sends the camera back, and that takes time; the flag is read only
    // after five seconds.
    Hub::OnPanelChanged(PanelType::Upgrade);
    Play(5);
    EXPECT_TRUE(Hub::IsTuningCameraResetted);

    const Colour before = Paint();
    // No frame is played between this event and the next look at the body, so the colour has to
    // change within the call.
    Hub::ApplyCustomization(&Item(CustomizationType::BodyPaint, 2), false);
    EXPECT_NE(Paint(), before);
}

TEST_F(GarageTest, NoStepIsSoldForACarThatRests) {
    Press("Idle/Panel/TuningButton/Open");
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Tuning);
    Hub::FormulaActive = true;  // its ad has ended only now
    // Tuning is the open panel when this event comes. The event alone must lead back to the
    // upgrades, for no Play follows it.
    Hub::RewardedEffectActivated(OfferType::F1);
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Upgrade);
}

// Built on GameTest and not on GarageTest, so it goes to the road by itself and finishes the two
// lessons before it buys.
TEST_F(GameTest, TheRequestForARatingWaitsUntilTheFirstPaintWasSeen) {
    PlayToTheRoad();
    Play(0.1);
    for (const auto lesson : {TutorialType::FirstTuning, TutorialType::FirstUpgrade})
        Hub::CompleteTutorial(lesson);
    // The handler is a plain function pointer, made by the plus sign from a lambda without
    // captures, so the counter has to be static to be reached from it.
    static int requests = 0;
    PipwhistleAPI::ShowRateUsPopUp.Add(+[] { requests++; });
    Container::Root().Find<GenericParameter<int>>("StaminaUpgradeLevel")->SetValue(5);
    Hub::AddWrench(1);
    Hub::OnPanelChanged(PanelType::Tuning);
    Play(0.1);
    EXPECT_TRUE(Taps::Press(*Find("Idle/Panel/Tuning/Steps").Children()[1]->Find("Buy")));
    Play(3);
    // Three moments are told apart: the paint has been applied, the panel of upgrades is back, and
    // a drive is over. The count may rise only after the last, and then to exactly one.
    EXPECT_EQ(requests, 0);
    Hub::OnPanelChanged(PanelType::Upgrade);
    Play(4);
    EXPECT_EQ(requests, 0);
    DriveFor();
    Play(1);
    EXPECT_EQ(requests, 1);
}

TEST_F(GarageTest, ATunedCarUnlocksTheNextWhichThenDrives) {
    CompleteTuning();
    const auto isCovered = [] { return World::FindObject("Room/Cover") != nullptr; };
    // One child on the stand means one car: none is missing, and no earlier one was left there
    // beside it.
    const auto isOnStand = [] { return World::FindObject("Room/Stand")->Children().size() == 1; };
    Play(2);
    Press("Idle/Panel/GarageButton");
    Play(1);
    EXPECT_TRUE(isOnStand());
    EXPECT_FALSE(isCovered());

    Press("Garage/Panel/Previous");  // the eighth and last of the garage
    EXPECT_EQ(Level().LevelID, 8);
    EXPECT_TRUE(isCovered());
    EXPECT_FALSE(Find("Garage/Panel").Find("Unlock")->IsActive());
    // The row of cars is a ring: Previous went from 1 to 8, and Next goes from 8 to 1 again.
    Press("Garage/Panel/Next");
    EXPECT_EQ(Level().LevelID, 1);
    // Car 2 follows the completed car 1, so it can be unlocked, while car 8 was covered and had no
    // active button for it.
    Press("Garage/Panel/Cars/Content/2");
    EXPECT_TRUE(isCovered());
    Press("Garage/Panel/Unlock");
    EXPECT_FALSE(isCovered());
    EXPECT_EQ(Get<GenericParameter<int>>("carID").Value(), 2) << "as services are told";
    // The way from the garage to the road takes time. Afterwards the room must be gone altogether
    // and not just hidden, since the lookup has to find nothing.
    Play(6);
    EXPECT_EQ(Level().LevelID, 2);
    EXPECT_TRUE(Hub::GameStarted);
    EXPECT_FALSE(Hub::IsGarageOpened);
    EXPECT_FALSE(World::FindObject("Room"));
    EXPECT_TRUE(Find("Idle").IsActive());
    EXPECT_EQ(Hub::GetWrenchCount(), 0);  // the new car begins anew
}

TEST_F(GarageTest, ACompleteCarLeadsToTheNextAndTheLastOneToTheNextGarage) {
    CompleteTuning();
    Hub::OnPanelChanged(PanelType::Upgrade);
    Taps::Press("Idle/Panel/TuningButton/NextCar");
    // Goes frame by frame, for at most 60 frames or one second, and stops at the first in which
    // the panel exists. A single long Play would also pass if the name were filled in late.
    for (int frame = 0; !World::FindObject("Garage/Panel") && frame < 60; frame++) Play(1.0 / 60);
    EXPECT_EQ(TextOf("Garage/Panel/Card/Name"), "CAR 2");  // before it is there
    Play(1);
    EXPECT_FALSE(World::FindObject("Garage/Panel/Card/Locked"));  // "Complete Car 1" is done
    Press("Garage/Panel/Unlock");
    Play(9);
    EXPECT_EQ(Level().LevelID, 2);
    Press("LevelRewards/Panel/Claim");

    // Moves the player to the last car of the first garage. With its tuning complete, the way on
    // is the button NextGarage and no longer NextCar.
    for (const char* id : {"ReachedMaxLevelID", "CurrentLevelID"})
        Container::Root().Find<GenericParameter<int>>(id)->SetValue(8);
    CompleteTuning();
    Hub::OnPanelChanged(PanelType::Upgrade);
    Press("Idle/Panel/TuningButton/NextGarage");
    Play(1);
    Press("Garage/Panel/UnlockGarage");
    Play(10);
    // A garage holds eight cars, so after car 8 comes car 9, the first of garage 2.
    EXPECT_EQ(Level().LevelID, 9);
    EXPECT_EQ(Get<GenericParameter<int>>("garageID").Value(), 2);
    Press("LevelRewards/Panel/Claim");
    EXPECT_TRUE(Hub::GameStarted);
    EXPECT_TRUE(Find("Idle").IsActive());

    Press("Idle/Panel/GarageButton");
    Play(1);
    Press("Garage/Panel/Garages/Open");
    // The list begins with the first garage. Choosing it from garage 2 shows car 1, and Drive must
    // keep that car although the player has come as far as 9.
    EXPECT_TRUE(Taps::Press(*Find("Garage/Panel/Garages/List").Children()[0]));
    Play(2);
    EXPECT_EQ(Level().LevelID, 1);
    Press("Garage/Panel/Drive");
    Play(4);
    EXPECT_EQ(Level().LevelID, 1);
    EXPECT_TRUE(Find("Idle").IsActive());
}

/// By the button on the road, or by the list of garages.
struct FirstCustomerTest : GarageTest, testing::WithParamInterface<bool> {};

// With true the customers' garage is reached by the button that follows the last car, with false
// through the list while an older car drives. Both ways share the checks at the end.
TEST_P(FirstCustomerTest, ComesWithTheRewardOfTheLastMainCar) {
    // Car 24 is the last of the main cars, as three garages of eight make 24.
    for (const char* id : {"ReachedMaxLevelID", "CurrentLevelID", "LastSelectedActiveCarID"})
        Container::Root().Find<GenericParameter<int>>(id)->SetValue(24);
    CompleteTuning();
    Hub::OnPanelChanged(PanelType::Upgrade);
    if (GetParam()) {
        Press("Idle/Panel/TuningButton/CustomerGarage");
        Press("Garage/Panel/UnlockCustomerGarage");
    } else {
        // ReachedMaxLevelID stays at 24, so only the car in use goes back to 3 and the progress is
        // kept.
        for (const char* id : {"CurrentLevelID", "LastSelectedActiveCarID"})  // of the customer's model
            Container::Root().Find<GenericParameter<int>>(id)->SetValue(3);
        // Writing the parameters does not put another car on the road; this event follows them,
        // and Play gives the car its time.
        Hub::StartIdleWithNewCar();
        Play(4);
        Press("Idle/Panel/GarageButton");
        Press("Garage/Panel/Garages/Open");
        // Index 3 is the fourth entry, the customers' garage, which stands after the three garages
        // of the player.
        EXPECT_TRUE(Taps::Press(*Find("Garage/Panel/Garages/List").Children()[3]));
    }
    Play(12);  // the new car shows itself, and drives
    EXPECT_TRUE(
        Container::Root().Find<Interfaces::ICustomerGarageDataProvider>()->CustomerGarageIsUnlocked());
    EXPECT_EQ(Container::Root().Find<GenericParameter<int>>("carUnlockCount")->Value(), 2);
    EXPECT_EQ(TextOf("LevelRewards/Panel/Chests/Legend"), "2");
    Press("LevelRewards/Panel/Claim");
    EXPECT_TRUE(World::FindObject("Idle/Panel/TuningButton/Open"));
}
// Bool gives false and true, so the test runs once for each way.
INSTANTIATE_TEST_SUITE_P(Ways, FirstCustomerTest, testing::Bool());

TEST_F(GarageTest, TheGarageOpensOnceWhenTheCameraIsBackUnlessThePlayerGoesElsewhere) {
    static int visits;
    // The static counter would keep its value if the test ran again in the same process, so it is
    // set back here.
    visits = 0;
    Hub::OnGarageOpened.Add(+[] { visits++; });
    // Brings the camera to the car, taps the garage button twice, then does what the caller wants
    // and waits four seconds. Right after the taps no visit may be counted, for the camera has to
    // come back first.
    const auto press = [this](void (*turnElsewhere)()) {
        Hub::OnPanelChanged(PanelType::Tuning);
        Hub::ApplyTuning(Cars().GetFirstAvailableTuningItem(Level()));
        Play(3);  // the camera is at the car
        for (int tap = 0; tap < 2; tap++) EXPECT_TRUE(Taps::Press("Idle/Panel/GarageButton"));
        EXPECT_EQ(visits, 0);
        turnElsewhere();
        Play(4);
    };
    // Lambdas without captures turn into plain function pointers, so these different ones can
    // share an array.
    constexpr void (*elsewhere[])() = {[] { Hub::ChangeScreen(ScreenType::Settings); },
                                       [] { Hub::ChangeScreen(ScreenType::Shop); },
                                       [] { Get<Managers::IAdManager>().ShowReward([](bool) {}); }};
    // Each turn must cancel the visit that waits. The way back to Idle is made before the next
    // round, so that every round starts from the road.
    for (const auto turn : elsewhere) {
        press(turn);
        EXPECT_EQ(visits, 0);
        Hub::ChangeScreen(ScreenType::Idle);
        Play(0.5);
    }
    // With nothing in the way the visit takes place, and the two taps make one visit, not two.
    press([] {});
    EXPECT_EQ(visits, 1);
}

TEST_F(GarageTest, AListOfGaragesThatClosesAtOnceStaysClosed) {
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(24);
    Press("Idle/Panel/GarageButton");
    Play(1);
    // The second tap comes with no time played after the first, so the list is told to close
    // before it could finish opening.
    for (int tap = 0; tap < 2; tap++) EXPECT_TRUE(Taps::Press("Garage/Panel/Garages/Open"));
    Play(1);
    const auto& buttons = Find("Garage/Panel/Garages/List").Children();
    EXPECT_EQ(buttons.size(), 4u);
    // The four buttons may exist, three garages and the customers' one, but all must be invisible.
    // An opening that still ran on would leave some alpha above 0.
    for (const SceneObject* button : buttons) EXPECT_EQ(button->GetComponent<CanvasGroup>()->Alpha(), 0);
}

TEST_F(GarageTest, ALockedCarIsNoDeadEnd) {
    // Taken before the first visit, so that after each return it can be seen whether this very
    // object is still there and active.
    const Ref<SceneObject> own = Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car;
    for (const bool byKey : {false, true}) {
        Press("Idle/Panel/GarageButton");
        // Two locked cars are looked at in turn, and the current level follows to 5. It must be 1
        // again after leaving, or the player would be left with a car he does not own.
        Press("Garage/Panel/Cars/Content/4");
        Press("Garage/Panel/Cars/Content/5");
        EXPECT_EQ(Level().LevelID, 5);
        EXPECT_FALSE(Find("Garage/Panel/Drive").GetComponent<Button>()->IsInteractable());
        if (byKey) {
            // The key is held for a tenth of a second, so that the game sees it down in a frame
            // before it is released.
            Input::KeyChanged(Key::Back, true);
            Play(0.1);
            Input::KeyChanged(Key::Back, false);
        } else {
            Press("Garage/Panel/Leave");
        }
        Play(4);
        EXPECT_EQ(Level().LevelID, 1);
        EXPECT_FALSE(Hub::IsGarageOpened);
        EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle));
        EXPECT_TRUE(own && own->IsActive()) << "it need not be built again";
    }
}

TEST_F(GarageTest, WhoOnlyLooksAtOtherCarsKeepsHisOwn) {
    for (const char* id : {"ReachedMaxLevelID", "CurrentLevelID", "LastSelectedActiveCarID"})
        Container::Root().Find<GenericParameter<int>>(id)->SetValue(3);
    Hub::RestartGame();
    Play(5);
    const auto expectOwnCar = [] {
        EXPECT_EQ(Level().LevelID, 3);
        const SceneObject& car = *Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car;
        // Compares addresses, not numbers: the car on the road must hold the same level data that
        // is current, so a car of the wrong level is noticed even when the number is right.
        EXPECT_EQ(car.GetComponentInChildren<Interfaces::ICarModificationLoader>()->GetLevelData(), &Level());
    };
    for (const bool byHall : {false, true}) {
        Press("Idle/Panel/GarageButton");
        Press("Garage/Panel/Previous");
        if (!byHall) Press("Garage/Panel/Cars/Content/4");  // a locked one
        // From car 3, Previous leads to 2. The first round then goes on to the locked car 4, while
        // the second leaves for the hall with 2 still selected.
        EXPECT_EQ(Level().LevelID, byHall ? 2 : 4);
        Press(byHall ? "Garage/Panel/Hall" : "Garage/Panel/Leave");
        Play(5);
        if (byHall) {
            Press("HallWelcome/Panel/Claim");
            expectOwnCar();  // stands there
            Press("Hall/Panel/Road");
            Play(5);
        }
        expectOwnCar();
        EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle));
    }
}

TEST_F(GarageTest, WhoPicksAnOldCarOnHisWayToANewGarageDrivesIt) {
    // Both are static because the handlers below are plain function pointers and cannot capture
    // locals.
    static int builds = 0;
    static std::set<int> complete;
    Hub::StartIdleWithNewCar.Add(+[] { builds++; });
    Hub::UnlockCollectionLevel.Add(+[](CollectionBook::CollectionEntryPoint place, int car) {
        // Other places raise the event too, so only cars completed in the main funnel are
        // collected.
        if (place == CollectionBook::CollectionEntryPoint::MainFunnel) complete.insert(car);
    });
    Press("Idle/Panel/GarageButton");
    Play(1);
    // The player's own car already stands on the road, so driving it must neither build a car nor
    // report one as complete.
    Press("Garage/Panel/Drive");
    EXPECT_EQ(builds, 0);
    EXPECT_TRUE(complete.empty());

    for (const char* id : {"ReachedMaxLevelID", "CurrentLevelID"})
        Container::Root().Find<GenericParameter<int>>(id)->SetValue(8);
    CompleteTuning();
    Hub::OnPanelChanged(PanelType::Upgrade);
    EXPECT_EQ(complete, std::set{8});
    Press("Idle/Panel/TuningButton/NextGarage");
    Play(1);
    // Car 7 is picked although the button led here for the next garage. Exactly one build must
    // follow, the one for the old car.
    Press("Garage/Panel/Cars/Content/7");
    Press("Garage/Panel/Drive");
    EXPECT_EQ(builds, 1);
}

TEST_F(GarageTest, TheAutopilotKeepsNobodyFromIt) {
    Get<GenericParameter<bool>>("AutoBot").SetValue(true);
    Hub::OnPanelChanged(PanelType::Tuning);
    Hub::ApplyTuning(Cars().GetFirstAvailableTuningItem(Level()));
    Play(3);
    // The camera is away at the car when the button is pressed, so the visit has to wait, and the
    // autopilot must not cancel it meanwhile.
    Press("Idle/Panel/GarageButton");
    Play(5);
    EXPECT_TRUE(Hub::IsGarageOpened);
}

TEST_F(GarageTest, WhoSkipsTheCameraHasHisStepAtOnceAndCanBuyTheNext) {
    Hub::CompleteTutorial(TutorialType::FirstUpgrade);
    Container::Root().Find<GenericParameter<int>>("CurrentLevelID")->SetValue(2);
    Hub::RestartGame();
    Play(5);
    EarnTwoSteps();
    Get<GenericParameter<bool>>("AutoBot").SetValue(true);  // which closes the steps for a tap beside them
    Press("Idle/Panel/TuningButton/Open");
    Press("Idle/Panel/Tuning/Skip");
    const SceneObject& steps = Find("Idle/Panel/Tuning/Steps");
    // No time is played between the two taps. With the camera skipped, ApplyingTuning must be
    // false right after the first, and the list still open, or the second step could not be
    // bought.
    for (int i = 0; i < 2; i++) {
        EXPECT_TRUE(Taps::Press(*steps.Children()[i]->GetComponentInChildren<QXButton>()));
        EXPECT_FALSE(Hub::ApplyingTuning);
        EXPECT_TRUE(World::FindObject("Idle/Panel/TuningButton/Close"));
    }
    EXPECT_EQ(Cars().GetTuningCounts(Level()).second, 2);
    // This is the event of Hub, not the helper of the fixture with the same name. It completes
    // what the two bought steps have left.
    Hub::CompleteTuning();
    EXPECT_TRUE(Cars().IsAllTuningCompleted(Level()));
    EXPECT_EQ(Hub::GetWrenchCount(), 0);
}

TEST_F(GarageTest, TheStepsOfTuningCanHaveAPage) {
    EarnTwoSteps();
    Hub::ChangeScreen(ScreenType::Tuning);
    Play(1);
    const auto& rows = Find("Tuning/Panel/Content").Children();
    const size_t steps = Cars().GetSelectedCarTuningItems(Level())->TuningItemList.size();
    // One row for each step and one more at the end, which is the section for completing the
    // level.
    EXPECT_EQ(rows.size(), steps + 1);
    EXPECT_EQ(rows.back()->name, "CompleteLevelSection(Clone)");
    for (int i = 0; i < 2; i++) {
        EXPECT_TRUE(Taps::Press(*rows[i]->GetComponentInChildren<QXButton>()));
        Play(0.4);
    }
    EXPECT_EQ(Cars().GetTuningCounts(Level()).second, 2);
    EXPECT_TRUE(Taps::Press("Tuning/Panel/Close"));
    Play(1);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle));
    EXPECT_TRUE(Hub::IsTuningCameraResetted);
    // The page must not leave the skipping of the animation switched on for the tuning on the
    // road.
    EXPECT_FALSE(Hub::SkipTuningAnimation);
}

TEST_F(GarageTest, ANewCarsRewardsComeOnceThoughTheGameEndsInTheGarage) {
    const auto isShown = [] { return World::FindObject("LevelRewards") != nullptr; };
    CompleteTuning();
    Hub::OnPanelChanged(PanelType::Upgrade);
    Press("Idle/Panel/TuningButton/NextCar");
    Play(1);
    EXPECT_TRUE(Taps::Press("Garage/Panel/Unlock"));
    // A single frame is enough for the unlocking to be saved, but not for the new car to reach the
    // road. The game ends between the two.
    Play(1.0 / 60);
    Restart();
    PlayToTheRoad();
    Play(1);
    // Either outcome of the restart is accepted. If the old car is back, the new one is fetched
    // from the garage, and its rewards must still come then.
    if (!isShown()) {  // it went on with the old car
        Press("Idle/Panel/GarageButton");
        Play(1);
        Press("Garage/Panel/Cars/Content/2");
        Press("Garage/Panel/Drive");
        Play(6);
    }
    EXPECT_EQ(Level().LevelID, 2);
    EXPECT_TRUE(isShown());
    // The first round restarts without claiming, so the rewards must show again. The second claims
    // them first, and after that restart they must stay away.
    for (const bool isClaimed : {false, true}) {
        if (isClaimed) Press("LevelRewards/Panel/Claim");
        Restart();
        PlayToTheRoad();
        Play(2);
        EXPECT_EQ(isShown(), !isClaimed);
    }
}

TEST_F(GarageTest, TheNextCarIsShownWithoutThePerksThatGo) {
    const char* speed = "Garage/Panel/Card/Stats/TopSpeed/Value";
    CompleteTuning();
    // Gives the old car a perk that the next one will not have. If the card counted it in, the
    // speed told before the unlocking would not match the one read when the car is owned.
    PerkStats::Main(PerkSystem::EffectType::TopSpeed) = 2;
    Hub::OnPanelChanged(PanelType::Upgrade);
    Press("Idle/Panel/TuningButton/NextCar");
    Play(1);
    const std::string told = TextOf(speed);
    Press("Garage/Panel/Unlock");
    Play(9);
    Press("LevelRewards/Panel/Claim");
    Press("Idle/Panel/GarageButton");
    EXPECT_EQ(TextOf(speed), told);
}

TEST_F(GarageTest, AChestThatWaitsOpensBesideTheCar) {
    auto& chests = *Container::Root().Find<ChestSystem::IChestManager>();
    const auto isOffered = [] {
        // The object for the chest exists even when there is none, so it is judged by its alpha
        // and not by being found.
        return Find("Garage/Panel/Chest").GetComponent<CanvasGroup>()->Alpha() == 1;
    };
    Press("Idle/Panel/GarageButton");
    Play(1);
    EXPECT_FALSE(isOffered());
    chests.AddChest(ChestType::RARE, ChestDropType::quest, false);
    // The garage is already open when the chest is added; changing to its screen again makes it
    // look at the chests anew.
    Hub::ChangeScreen(ScreenType::Garage);
    Play(1);
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(Find("ChestArea/Point1").Children().size(), 1u);
    Press("Garage/Panel/Chest/Open");
    Play(4);
    Press("Chest/Panel/Rewards/Claim");
    Play(2);
    // The chest must be gone from the manager, from its place in the room and from the panel, and
    // the player must be back in the garage rather than on the road.
    EXPECT_EQ(chests.GetChestCount(), 0);
    EXPECT_TRUE(Find("ChestArea/Point1").Children().empty());
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Garage);
    EXPECT_FALSE(isOffered());
    Press("Garage/Panel/Drive");
    Play(5);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_F(GarageTest, AfterTheLastCarCustomersBringTheirs) {
    for (const char* id : {"ReachedMaxLevelID", "CurrentLevelID"})
        Container::Root().Find<GenericParameter<int>>(id)->SetValue(24);
    CompleteTuning();
    Hub::OnPanelChanged(PanelType::Upgrade);
    Press("Idle/Panel/TuningButton/CustomerGarage");
    Play(1);
    Press("Garage/Panel/UnlockCustomerGarage");
    Play(10);
    EXPECT_TRUE(Find("Idle").IsActive());
    EXPECT_EQ(TextOf("LevelRewards/Panel/Header"), "CONTRACT GARAGE UNLOCKED!");
    Press("LevelRewards/Panel/Claim");

    // This completes the first customer's car. From here the garage button opens CustomerGarage,
    // whose cars have names that count anew, so the next is CAR 2 although the player has come to
    // 24.
    CompleteTuning();
    Press("Idle/Panel/GarageButton");
    Play(1);
    EXPECT_EQ(TextOf("CustomerGarage/Panel/Card/Name"), "CAR 2");
    EXPECT_EQ(TextOf("CustomerGarage/Panel/Card/League"), "PLATINUM LEAGUE");
    Press("CustomerGarage/Panel/Unlock");
    Play(9);
    EXPECT_TRUE(Hub::GameStarted);

    // He can go back to his own, whenever he likes.
    Press("LevelRewards/Panel/Claim");
    // The text of the top speed serves as the mark of the customer's car, by which it is known
    // again after each visit to the other garages.
    const std::string speed = TextOf("Idle/Panel/Upgrades/TopSpeed/valueText");
    Press("Idle/Panel/GarageButton");
    Play(1);
    Press("CustomerGarage/Panel/Garages/Open");
    // Index 1 is the second garage of the player, so car 9 is shown. The last entry of that list
    // leads back to the customers.
    EXPECT_TRUE(Taps::Press(*Find("CustomerGarage/Panel/Garages/List").Children()[1]));
    Play(2);
    EXPECT_EQ(Level().LevelID, 9);
    EXPECT_EQ(TextOf("Garage/Panel/Card/Garage"), "Garage 2");

    Press("Garage/Panel/Garages/Open");
    EXPECT_TRUE(Taps::Press(*Find("Garage/Panel/Garages/List").Children().back()));
    Play(2);
    Press("CustomerGarage/Panel/Drive");
    Play(4);
    EXPECT_EQ(TextOf("Idle/Panel/Upgrades/TopSpeed/valueText"), speed);  // it is the same car
    // While a customer's car drives, these two parameters hold the last main car and its garage,
    // 24 and 3, and not the number of the customer.
    EXPECT_EQ(Get<GenericParameter<int>>("carID").Value(), 24) << "as services are told";
    EXPECT_EQ(Get<GenericParameter<int>>("garageID").Value(), 3);

    // Who only looks at others keeps the customer's car, or his own.
    const auto visit = [this](const std::string& from, size_t garage) {
        Press((from + "/Panel/Garages/Open").c_str());
        EXPECT_TRUE(Taps::Press(*Find(from + "/Panel/Garages/List").Children()[garage]));
        Play(2);
    };
    Press("Idle/Panel/GarageButton");
    // Looks at garage 2 and leaves without driving, so the customer's car must be back, with its
    // own speed.
    visit("CustomerGarage", 1);
    Press("Garage/Panel/Leave");
    Play(4);
    EXPECT_EQ(TextOf("Idle/Panel/Upgrades/TopSpeed/valueText"), speed);
    Press("Idle/Panel/GarageButton");
    visit("CustomerGarage", 1);
    // Now car 9 is really driven and becomes the car to return to. The next visit goes to the
    // customers and then to garage 1, and leaving from there must give 9, not 1.
    Press("Garage/Panel/Drive");
    Play(4);
    Press("Idle/Panel/GarageButton");
    visit("Garage", 3);
    visit("CustomerGarage", 0);
    Press("Garage/Panel/Leave");
    Play(4);
    EXPECT_EQ(Level().LevelID, 9);
}

TEST_F(GarageTest, CustomersCarsComeOneByOneThoughTheyNeedNoTuning) {
    auto& levels = *Container::Root().Find<Interfaces::ILevelDatabaseProvider>();
    auto& customers = *Container::Root().Find<Interfaces::ICustomerGarageDataProvider>();
    // With its list emptied a car has no step left to complete. Such a car must count as done at
    // once, or the next customer would never come.
    for (const LevelData& level : levels.GetMainFunnelLevelDataList())
        Cars().GetSelectedCarTuningItems(level)->TuningItemList.clear();
    customers.JoinCustomerGarage();
    Hub::RestartGame();
    Play(5);
    // Each round unlocks one car and claims its rewards, so the second round must offer the
    // following car and not the same one again.
    for (const char* car : {"CAR 2", "CAR 3"}) {
        Press("Idle/Panel/GarageButton");
        Play(2);
        EXPECT_EQ(TextOf("CustomerGarage/Panel/Card/Name"), car);
        Press("CustomerGarage/Panel/Unlock");
        Play(9);
        Press("LevelRewards/Panel/Claim");
    }
}

TEST_F(GarageTest, ALockedItemIsOnlyShownAndGoesAgain) {
    const Colour before = Paint();
    Hub::ApplyCustomization(&Item(CustomizationType::BodyPaint, 6), false);
    EXPECT_NE(Paint(), before);
    EXPECT_EQ(Equipped(CustomizationType::BodyPaint), 6);
    // Paint 6 was locked, so it was only a preview. Both the colour on the body and the entry in
    // the catalogue have to return to paint 1.
    Hub::ResetPreviews();
    EXPECT_EQ(Paint(), before);
    EXPECT_EQ(Equipped(CustomizationType::BodyPaint), 1);
}

TEST_F(GarageTest, WhatAChestGaveCanBePutOnThoughNoStepUnlocksItsKind) {
    Item(CustomizationType::Plate, 3).IsUnlocked = true;
    Press("Idle/Panel/GarageButton");
    Play(1);
    SceneObject& tabs = Find("Garage/Panel/Tabs/Content");
    // The tab of a kind shows only when there is something to choose. Plate has an unlocked item
    // by the line above, AirIntake has none.
    EXPECT_FALSE(tabs.Find("AirIntake")->IsActive());
    Press("Garage/Panel/Tabs/Content/Plate");
    Press("Garage/Panel/Items/List/Item(Clone)");  // the car has the first
    EXPECT_EQ(Equipped(CustomizationType::Plate), 1);
}

TEST_F(GarageTest, OfAKindOneItemIsOnTheCarAndItsKeyIsTheCarsOwn) {
    for (int id : {2, 3}) {
        Item(CustomizationType::WheelPaint, id).IsUnlocked = true;
        Hub::ApplyCustomization(&Item(CustomizationType::WheelPaint, id), false);
    }
    int equipped = 0;
    // IsEquipped adds 0 or 1 for each item, so the sum is 1 only if putting on item 3 took off
    // item 2.
    for (const CustomizationItemBase* item : Catalogue().GetItemsByType(CustomizationType::WheelPaint))
        equipped += item->IsEquipped;
    EXPECT_EQ(equipped, 1);
    EXPECT_NE(Preferences::GetText("1L001_Variant1_CustomizationEquipped").find("WheelPaint"),
              std::string_view::npos);
}

TEST_F(GarageTest, RustCoversNewPaintUntilTheBodyIsClean) {
    auto& rust = Item(CustomizationType::BodyRust, 2);
    rust.IsUnlocked = Item(CustomizationType::BodyPaint, 4).IsUnlocked = true;
    Hub::ApplyCustomization(&rust, false);
    const Colour rusted = Paint();
    // The paint is equipped in the catalogue while the rust still hides it, so the body keeps its
    // colour until item 1 of the rust, the clean body, is put on.
    Hub::ApplyCustomization(&Item(CustomizationType::BodyPaint, 4), false);
    EXPECT_EQ(Paint(), rusted);
    Hub::ApplyCustomization(&Item(CustomizationType::BodyRust, 1), false);
    EXPECT_NE(Paint(), rusted);  // the paint that was chosen meanwhile
    EXPECT_EQ(Equipped(CustomizationType::BodyPaint), 4);
}

TEST_F(GarageTest, AnItemThatASaveNamesWronglyStaysLocked) {
    for (int id : {4, 5}) Item(CustomizationType::BodyPaint, id).IsUnlocked = true;
    Cars().SaveCustomizationData(Level());
    const std::string key = "1L001_Variant1_CustomizationUnlocked";
    std::string saved(Preferences::GetText(key));
    const size_t wrong = saved.find("\"ID\":4");
    // Without the entry there would be nothing to spoil, and replace would throw at npos, so the
    // test stops here and prints the save.
    ASSERT_NE(wrong, std::string::npos) << saved;
    // Exchanges the six characters of the entry for one with a number that no item has.
    Preferences::Set(key, saved.replace(wrong, 6, "\"ID\":-4"));
    // Paint 4 is still unlocked in memory, so it can be locked afterwards only if loading sets the
    // flags by what the save names.
    Cars().LoadCustomizationData(Level());
    EXPECT_FALSE(Item(CustomizationType::BodyPaint, 4).IsUnlocked);
    EXPECT_TRUE(Item(CustomizationType::BodyPaint, 5).IsUnlocked);
    EXPECT_TRUE(Item(CustomizationType::BodyPaint, 1).IsDefaultItem);
}

TEST_F(GarageTest, WhoHasAPaintFromBeforeItChangedKeepsIt) {
    const std::string key = "1L001_Variant1_CustomizationUnlocked";
    // Saves, loads and puts paint 6 on again, so the colour it returns is one that has survived a
    // round through the save.
    const auto put = [&] {
        Cars().SaveCustomizationData(Level());
        Cars().LoadCustomizationData(Level());
        Hub::ApplyCustomization(&Item(CustomizationType::BodyPaint, 6), false);
        return Paint();
    };
    const auto& paint = dynamic_cast<PaintCustomizationBase&>(Item(CustomizationType::BodyPaint, 6));
    // The body is cleaned first, since rust would hide the paint and the colours could not be
    // compared.
    Hub::ApplyCustomization(&Item(CustomizationType::BodyRust, 1), false);
    Item(CustomizationType::BodyPaint, 6).IsUnlocked = true;
    EXPECT_EQ(put(), paint.Color);

    std::string saved(Preferences::GetText(key));
    // Paint 6 is saved as 106 now. Putting back a plain 6, eight characters for six, makes the
    // save one from before the change, which must bring the former colour.
    const size_t number = saved.find("\"ID\":106");
    ASSERT_NE(number, std::string::npos) << saved;
    Preferences::Set(key, saved.replace(number, 8, "\"ID\":6"));  // as it was saved then
    Cars().LoadCustomizationData(Level());
    // The second round loads what the first one saved, so the former colour must outlast being
    // written again and not just the first loading.
    for (int i = 0; i < 2; i++) EXPECT_EQ(put(), *paint.FormerColor);
    EXPECT_TRUE(paint.IsUnlocked);
}

TEST_F(GarageTest, WhatACompletedStepGivesByNowIsThePlayers) {
    CompleteTuning();  // when it gave nothing
    EXPECT_FALSE(Item(CustomizationType::Spoiler, 4).IsUnlocked);
    Restart();
    PlayToTheRoad();
    // Loading gives what completed steps unlock by now. The item is only unlocked, so spoiler 1
    // stays on the car, and spoiler 5, which no completed step gives, stays locked.
    EXPECT_TRUE(Item(CustomizationType::Spoiler, 4).IsUnlocked);
    EXPECT_EQ(Equipped(CustomizationType::Spoiler), 1);
    EXPECT_FALSE(Item(CustomizationType::Spoiler, 5).IsUnlocked);
}

/*
 * Plays the change from one garage to the next through the buttons on the screen: the old customer
 * fetches his cars, the garage is unlocked, the rewards are claimed and the next customer orders.
 * DeliverCars, TakeRewards and HearAboutTheFirstCar each cover one stage and kill the game within
 * it, so progress that was not on the disk shows up in the check that follows. They build on each
 * other and have to be called in the order of the story. The last test stands apart and counts
 * pauses around the map.
 */
#include "GameTest.h"
#include "Tuning.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;

namespace {

struct OrdersTest : GameTest {
    // Moves the current level, the highest level and the selected car together so that they agree,
    // and saves at once because a Kill may follow.
    static void SetLevel(int level) {
        for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            Container::Root().Find<GenericParameter<int>>(name)->SetValue(level);
        Managers::SaveSystem::SaveCommonParameterAssets();
    }
    static int Level() { return Container::Root().Find<GenericParameter<int>>("CurrentLevelID")->Value(); }
    /// The phone kills the game: only what is on the disk by now is left. Then the player is back on the
    /// road.
    void Kill() {
        // The copy is taken while the game still runs, so nothing written while it ends can count.
        // Swapping the copy in afterwards throws such writes away.
        const std::string left = folder + "-left";
        std::filesystem::copy(folder, left, std::filesystem::copy_options::recursive);
        End();
        std::filesystem::remove_all(folder);
        std::filesystem::rename(left, folder);
        Start();
        // Left out for a new player, whose introduction is what has to start again.
        if (!isNewPlayer) Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
        PlayToTheRoad();
        Play(1);
    }
    void Press(const std::string& button, double seconds = 2) {
        EXPECT_TRUE(Taps::Press(button)) << button;
        Play(seconds);
    }
    // One turn holds for 5 s and rests for 2 s, so Drive(4) takes 28 s of play.
    void Drive(int times) {
        for (int i = 0; i < times; i++) {
            Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * 0.5f);
            Play(5);
            Input::TouchChanged(1, TouchPhase::Ended, Input::ScreenSize() * 0.5f);
            Play(2);
        }
    }
    /// The customer takes his cars, once.
    void DeliverCars(const std::string& button, const char* customer) {
        // The kills fall before the tuning, after it, with the delivery open and after the
        // handover. After each of the last three the button is pressed: twice it must open the
        // delivery, and then no more.
        Play(0.1);
        Kill();
        CompleteTuning();
        Play(0.1);
        Kill();
        Press("Idle/Panel/TuningButton/" + button);
        EXPECT_EQ(TextOf("Delivery/Panel/Customer/Name"), customer);
        Kill();
        Press("Idle/Panel/TuningButton/" + button, 4);
        Press("Delivery/Panel/Skip");
        Press("Delivery/Panel/Deliver");
        EXPECT_FALSE(World::FindObject("Delivery"));
        Kill();
        Press("Idle/Panel/TuningButton/" + button);
        EXPECT_FALSE(World::FindObject("Delivery"));
    }
    void TakeRewards() {
        // The first round leaves the rewards unclaimed, and the second must show them again after
        // its kill. Press fails if the claim button is missing then. Once claimed, they must not
        // come back.
        for (int show = 0; show < 2; show++) {
            Kill();
            Play(3);
        }
        Press("LevelRewards/Panel/Claim", 3);
        Kill();
        Play(3);
        EXPECT_FALSE(World::FindObject("LevelRewards"));
    }
    /// Once for each customer; who leaves before the end hears it again.
    void HearAboutTheFirstCar(const char* customer) {
        Kill();
        Play(4);
        EXPECT_EQ(TextOf("CarComplete/Panel/Customer/Name"), customer);
        EXPECT_NE(TextOf("CarComplete/Panel/Message/Text"), "");
        Press("CarComplete/Panel/Start", 3);
    }
    void TalkAboutTheOrder(const char* customer) {
        Play(5);  // the truck comes
        EXPECT_EQ(TextOf("Order/Panel/Customer/Name"), customer);
        Press("Order/Panel/Skip");
    }
};

TEST_F(OrdersTest, ANewPlayerMeetsHisFirstCustomerBeforeHeDrives) {
    Container::Root().Find<Scriptables::GameLoopSettingsSO>()->SetIsLaunchedBefore(false);
    Play(0.1);
    isNewPlayer = true;
    for (int start = 0; start < 2; start++) {  // who leaves before the end sees it again
        Kill();
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Order);
        Play(2);
        EXPECT_EQ(TextOf("Order/Panel/Message/Text").substr(0, 7), "Welcome");
        Press("Order/Panel/Start", 5);
        EXPECT_EQ(TextOf("Order/Panel/Message/Text"), "Hey! I found eight old cars in my uncle's barn.");
        EXPECT_EQ(TextOf("Order/Panel/Customer/Title"), "\"Street Racer\"");
        Press("Order/Panel/Skip");
    }
    // The second round ended with Skip and without a kill, so the talk is over and the game goes
    // on from here.
    Press("Order/Panel/Play", 3);
    HearAboutTheFirstCar("Lena Ortiz");
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    // No tap on the way here has ended the hint to hold the screen.
    EXPECT_EQ(World::FindObject("Idle/Panel/TapToStart")->GetComponent<CanvasGroup>()->Alpha(), 1);
    Kill();
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    Drive(4);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_F(OrdersTest, FromOneCustomerToTheNextNothingIsLostWhereverTheGameIsKilled) {
    PlayToTheRoad();
    // The first number is the last car of a garage, so unlocking the next one must lead to level 9
    // and then to 17.
    for (const auto& [lastCar, customer, next] :
         {std::tuple(8, "Lena Ortiz", "Viktor Hale"), std::tuple(16, "Viktor Hale", "Yara Okafor")}) {
        SetLevel(lastCar);
        DeliverCars("NextGarage", customer);
        Press("Garage/Panel/UnlockGarage", 1.5);
        TakeRewards();  // of the new car, which shows itself meanwhile
        EXPECT_EQ(Level(), lastCar + 1);

        // Who wants it comes when it has been driven.
        Play(3);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
        Drive(1);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::OrderMap);
        Kill();
        Drive(1);
        EXPECT_TRUE(World::FindObject("OrderMap/Panel/Found"));
        EXPECT_FALSE(World::FindObject("OrderMap/Panel/Accept"));  // the plane still flies
        Play(4);
        Press("OrderMap/Panel/Accept");
        TalkAboutTheOrder(next);
        // The talk was skipped but Play was not pressed, so the order is still open: after the
        // kill the drive, the map and the talk must all come again.
        Kill();
        Drive(1);
        Play(4);
        Press("OrderMap/Panel/Accept");
        TalkAboutTheOrder(next);
        Press("Order/Panel/Play", 4);
        HearAboutTheFirstCar(next);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
        // With the order finished, three more drives must bring neither the map nor another level.
        Drive(3);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
        EXPECT_EQ(Level(), lastCar + 1);
    }
}

TEST_F(OrdersTest, AfterTheLastGarageNobodyOrdersAnyMore) {
    PlayToTheRoad();
    SetLevel(24);
    CompleteTuning(Get<Interfaces::ILevelDatabaseProvider>().GetMainFunnelLastCar());
    // SetLevel stored 24 here as well. With 3 in its place, the delivery has to follow from the
    // progress and not from the car in use.
    Get<GenericParameter<int>>("LastSelectedActiveCarID").SetValue(3);  // he goes there with an older car
    Managers::SaveSystem::SaveCommonParameterAssets();
    DeliverCars("CustomerGarage", "Yara Okafor");
    Press("Garage/Panel/UnlockCustomerGarage", 1.5);
    TakeRewards();
    Drive(5);  // customers bring their cars themselves now
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_F(OrdersTest, TheMapPausesTheGameOnlyWhileItIsLookedAt) {
    // Static because the methods of a local class can't use the automatic variables around it. It
    // is set to zero separately, since a static would keep its count if the test ran again in the
    // same process.
    static int pauses;
    pauses = 0;
    struct Counter {
        void Pause() { pauses++; }
        void Resume() { pauses--; }
    } counter;
    PlayToTheRoad();
    Play(1);
    Hub::PauseGame.Add(&counter, &Counter::Pause);
    Hub::ResumeGame.Add(&counter, &Counter::Resume);
    Hub::ChangeScreen(ScreenType::Projects);
    EXPECT_EQ(Find("Projects/Panel/Content").Children().size(), 8u);
    Press("Projects/Panel/Map", 0.5);
    EXPECT_EQ(pauses, 1);
    EXPECT_FALSE(World::FindObject("Projects/Map/Panel/Found"));
    EXPECT_TRUE(World::FindObject("Projects/Map/Panel/Garage1/Current"));
    EXPECT_TRUE(World::FindObject("Projects/Map/Panel/Garage2/Locked"));
    EXPECT_EQ(Find("Projects/Map/Panel/Plane").transform.Scale().x, 0);  // it flies with a new order only
    Press("Projects/Map/Panel/Back", 0.5);
    // More than one resume on the way out is accepted and takes the count below zero. What may not
    // remain is a pause without its resume.
    EXPECT_LE(pauses, 0);
    // The counter lives on this stack frame, so the events must let go of its address before the
    // test returns.
    Hub::PauseGame.Remove(&counter, &Counter::Pause);
    Hub::ResumeGame.Remove(&counter, &Counter::Resume);
}

}  // namespace

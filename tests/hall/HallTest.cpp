/*
 * Walks the driver through the hall by thumb, tap and jump, and checks how cars are chosen,
 * unlocked, delivered and driven off. A test usually enters with a number of reached cars, marks
 * some as tuned without buying the steps, moves the driver to a stand, door or gate and lets time
 * pass. Reached cars, opened areas and served customers are kept in shared parameters, so they are
 * set before the step that reads them. Many tests depend on time: standing somewhere too briefly
 * must do nothing, and standing there long enough must.
 */
#include <glm/geometric.hpp>

#include "SeasonedPlayer.h"
#include "Tuning.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "hall/HallDoor.h"
#include "hall/buttons/UnlockCarSlotArea.h"
#include "hall/walking/CharacterControllers.h"
#include "hall/walking/DriverController.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "hall/world/ArcadeGarageController.h"
#include "hall/world/CityDataHolderSO.h"
#include "hall/world/GarageDoors.h"
#include "inventory/figure/CharacterFigure.h"
#include "orders/ServedCustomers.h"
#include "platform/drawing/CameraView.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/random/Random.h"

namespace Hub = Managers::EventManager;

namespace {

struct HallTest : SeasonedPlayerTest {
    // Starts from the Idle screen, so a second call needs the player back on the road. It waits up
    // to 5 s for the hall and claims the welcome only if it is there, so it serves for the first
    // visit and for later ones.
    void EnterWith(int cars) {
        Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(cars);
        Press("Idle/Panel/GarageButton");
        Press("Garage/Panel/Hall");
        for (int i = 0; i < 50 && Hub::RecentMainScreen != ScreenType::Hall; i++) Play(0.1);
        ASSERT_EQ(Hub::RecentMainScreen, ScreenType::Hall);
        if (Hub::RecentPopupScreen == ScreenType::HallWelcome) Press("HallWelcome/Panel/Claim");
        // The hall's own screen can come later than the hall itself; up to 10 s are left for it,
        // and it isn't checked.
        for (int i = 0; i < 100 && !Hub::IsScreenActive(ScreenType::Hall); i++) Play(0.1);  // gates open
    }
    // Completes the steps directly, with no screen and no payment.
    static void Tune(int car) {
        CompleteTuning(Get<Interfaces::ICurrentLevelProvider>().GetLevelDataByID(car));
    }
    // The highest car reached, while Level() is the car chosen now. Looking at another card
    // changes only the latter.
    static int Reached() {
        return Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetReachedMaxLevelID();
    }
    static Transform& Driver() { return World::Find<DriverController>()->Place(); }
    // Throws for an unknown car, so that callers can use the result without a check. It searches
    // on each call and keeps no stand over a change of the hall.
    static ArcadeGarageCarPoint& Stand(int car) {
        for (ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>())
            if (stand->LevelID == car) return *stand;
        throw std::runtime_error("no such stand");
    }
    static int Level() {
        return Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetCurrentLevelID();
    }
    /// From the middle of the lower half, as a share of the screen's width.
    void Push(glm::vec2 way, double seconds) {
        // Both directions are measured by the width: on a screen 1000 wide, {0, 0.2f} pushes 200
        // up. The short waits let the start and the end each be noticed in frames of their own.
        const glm::vec2 screen = Input::ScreenSize(), thumb = screen * glm::vec2(0.5f, 0.2f);
        Input::TouchChanged(1, TouchPhase::Began, thumb);
        Play(0.05);
        Input::TouchChanged(1, TouchPhase::Moved, thumb + way * screen.x);
        Play(seconds);
        Input::TouchChanged(1, TouchPhase::Ended, thumb + way * screen.x);
        Play(0.05);
    }
};

}  // namespace

TEST_F(HallTest, APlayerWalksToAnotherCarAndDrivesOffInIt) {
    EnterWith(3);
    EXPECT_LT(glm::distance(Driver().Position(), Stand(1).Place().Position()), 4);
    const glm::vec3 start = Driver().Position();
    Push({0, 0.2f}, 1);
    // A second at full speed is about 4 units; a slow start would fall short.
    EXPECT_NEAR(Driver().Position().z - start.z, 4, 0.6);  // he runs at once
    const glm::vec3 stop = Driver().Position();
    Play(0.3);
    // Equal, not just near: once the thumb is lifted he must not slide.
    EXPECT_EQ(Driver().Position(), stop);

    Hub::OnCarSelectButtonClicked(&Stand(3));
    Play(0.5);
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 3");
    EXPECT_EQ(Level(), 3);
    Press("HallCar/Panel/Back");
    // Going back from the card gives up car 3 for the one with which he came.
    EXPECT_EQ(Level(), 1);
    Hub::OnCarSelectButtonClicked(&Stand(2));
    Press("HallCar/Panel/Drive");
    for (int i = 0; i < 100 && !Hub::GameStarted; i++) Play(0.1);
    Play(1);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    EXPECT_EQ(Level(), 2);
    Press("Idle/Panel/GarageButton");  // the usual one is back
    EXPECT_EQ(TextOf("Garage/Panel/Card/Name"), "CAR 2");
    Press("Garage/Panel/Hall");
    Play(2);
    // He now came in car 2, so going back has to lead there and not to car 1 of the first visit.
    Hub::OnCarSelectButtonClicked(&Stand(3));
    Press("HallCar/Panel/Back");
    EXPECT_EQ(Level(), 2) << "the car with which he came this time";
}

TEST_F(HallTest, ARandomWalkEndsOnTheFloor) {
    constexpr int walks = 1000;
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(3);
    EnterWith(20);
    // A fixed seed, so a walk that fails does so again with the same number.
    Random random(7);
    auto& walker = *World::Find<ClickCharacterController>();
    const glm::vec3 hall = World::Find<ArcadeGarageController>()->Place().Position();
    // Beyond any place in the hall, so the first position replaces both.
    glm::vec3 least(100), most(-100);
    for (int walk = 0; walk < walks; walk++) {
        // Every fourth walk goes to a chosen point, 250 of 1000; the others push the stick in one
        // random direction for up to a second.
        if (walk % 4 == 0) {  // to a place that may be under a car or behind a wall
            walker.MoveToPosition(hall + glm::vec3(random.Range(-10.f, 10.f), 0, random.Range(-3.f, 75.f)));
            Play(random.Range(0.5f, 6.f));
        } else {
            const float angle = random.Range(0.f, 6.28f);
            const int frames = random.Range(5, 60);
            for (int frame = 0; frame < frames; frame++) {
                walker.HandleJoystickMoved({std::sin(angle), std::cos(angle)});
                Play(1.0 / 60);
            }
        }
        const glm::vec3 at = walker.Place().Position() - hall;
        least = glm::min(least, at), most = glm::max(most, at);
        ASSERT_NEAR(at.y, 0, 0.1) << walk;
        for (const ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>()) {
            // Height is left out, so only the distance on the floor counts.
            const glm::vec3 way = walker.Place().Position() - stand->Place().Position();
            ASSERT_GT(glm::length(glm::vec2(way.x, way.z)), 2.5f) << "on stand " << stand->LevelID;
        }
    }
    EXPECT_GT(least.x, -8) << "he keeps from the walls";
    EXPECT_LT(most.x, 8);
    EXPECT_GT(least.z, 0);
    EXPECT_LT(most.z, 72);
    // Without these two a driver who is stuck at the entrance would pass all the other checks.
    EXPECT_LT(least.z, 12) << "he gets around";
    EXPECT_GT(most.z, 60);
}

TEST_F(HallTest, FromOneCarToTheNextByThumbAndByTap) {
    EnterWith(2);
    Push({0.2f, 0}, 1);  // across the way
    Press("Hall/Panel/Car");
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 2");
    Hub::AddSoftCurrency(1e15);
    Press("HallCar/Panel/Customize");
    Press("HallGarage/Panel/Tabs/Tuning");
    // Buys every step, which makes car 2 tuned; car 3 can't come before that.
    for (const SceneObject* step : Find("HallGarage/Panel/Tuning/Steps").Children()) {
        EXPECT_TRUE(Taps::Press(*step->Find("Buy")));
        Play(2);
    }
    EXPECT_GT(Hub::GetArcadeWrenchCount(), 10);
    Press("HallGarage/Panel/Back");
    Press("HallCar/Panel/Back");

    const glm::vec3 next = Stand(3).PlayerStandPoint->transform.Position();
    const auto floor = CameraView::Current()->AsCamera().ToScreen(next, Input::ScreenSize());
    // The point may lie out of view, and then there is nothing to tap.
    ASSERT_TRUE(floor);
    Taps::Tap(*floor);
    Play(5);
    EXPECT_LT(glm::distance(Driver().Position(), next), 1);
    // He stays where he is: standing on the spot is what unlocks the car, and it then has to drive
    // in before its card shows.
    Play(8);
    EXPECT_EQ(Reached(), 3);
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 3");
}

TEST_F(HallTest, WhoHasTunedACarGetsTheNextOneWhereItStands) {
    EnterWith(2);
    Driver().JumpTo(Stand(3).PlayerStandPoint->transform.Position());
    Play(3);
    EXPECT_FALSE(Stand(3).IsUnlocked()) << "car 2 isn't tuned";
    Tune(2);
    // Steps away and comes back, so that his arrival is noticed again now that car 2 is tuned.
    Driver().JumpTo(Stand(1).PlayerStandPoint->transform.Position());
    Play(0.5);
    Driver().JumpTo(Stand(3).PlayerStandPoint->transform.Position());
    Play(1.5);
    // After 1.5 s nothing yet, after 2.5 s it is his: the wait lies in between.
    EXPECT_EQ(Reached(), 2);
    Play(1);
    EXPECT_EQ(Reached(), 3);
    // He owns it while it is still on its way to the stand, so a restart in that moment must not
    // lose it.
    EXPECT_GT(glm::distance(Stand(3).CarPoint().transform.Position(), Stand(3).Place().Position()), 1)
        << "it drives in";
    Restart();  // and is the player's from that moment on
    PlayToTheRoad();
    EXPECT_EQ(Reached(), 3);
    EXPECT_EQ(Level(), 3);
    Play(2);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::LevelRewards)) << "with all that its level gives";
}

TEST_F(HallTest, TheNextCarComesForATapOnItsButtonToo) {
    Tune(1);
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(2);
    Tune(2);
    EnterWith(2);
    const auto button = Taps::MiddleOf(Stand(3).UnlockAreaUI->unlockButton->Object());
    ASSERT_TRUE(button);
    Taps::Tap(*button);
    Play(7);
    EXPECT_EQ(Level(), 3);
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 3") << "then he looks at it";
}

TEST_F(HallTest, ItAlsoComesForATapBesideTheCardOfAnother) {
    EnterWith(4);
    Tune(4);
    // Opens the card of car 3; the button of stand 5 has to answer beside it.
    Stand(3).Select();
    Play(2);
    const auto button = Taps::MiddleOf(Stand(5).UnlockAreaUI->unlockButton->Object());
    ASSERT_TRUE(button);
    Taps::Tap(*button);
    Play(7);
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 5");
    Press("HallCar/Panel/Back");
    EXPECT_EQ(Level(), 5) << "he goes on with it";
}

TEST_F(HallTest, QuestsAndCarsOpenTheNextArea) {
    // An open gate is one whose object can't be found any more.
    const auto gateIsOpen = [](int area) {
        return !World::FindObject("Hall/Ground/Gate" + std::to_string(area));
    };
    EnterWith(2);
    EXPECT_FALSE(gateIsOpen(2));
    EXPECT_FALSE(gateIsOpen(3));
    Press("Hall/Panel/Road");
    Play(4);
    // Set on the road, so the gate opens on the next visit. Two cars are far too few for it, so it
    // is the parameter that does it.
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(2);
    EnterWith(2);
    Play(4);
    EXPECT_TRUE(gateIsOpen(2));
    EXPECT_FALSE(gateIsOpen(3));
    auto& walker = *World::Find<ClickCharacterController>();
    walker.MoveToPosition(Stand(10).PlayerStandPoint->transform.Position());
    Play(12);
    // He could get there only through the gate.
    EXPECT_LT(glm::distance(Driver().Position(), Stand(10).PlayerStandPoint->transform.Position()), 1);
    Press("Hall/Panel/Road");
    Play(4);
    // The parameter still says 2; here it is the number of cars that opens gate 3.
    EnterWith(16);
    Play(4);
    EXPECT_TRUE(gateIsOpen(3));
}

TEST_F(HallTest, TheLastCarOfAnAreaOpensTheNextGateAtOnce) {
    EnterWith(7);
    Tune(7);
    // Car 8 is the last before gate 2, which has to open during the same visit, while gate 3
    // stays.
    Stand(8).Unlock();
    Play(12);
    EXPECT_FALSE(World::FindObject("Hall/Ground/Gate2"));
    EXPECT_TRUE(World::FindObject("Hall/Ground/Gate3"));
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 8");
}

TEST_F(HallTest, ACarThatOnlyWaitedForItsAreaComesWhenThePlayerSeesIt) {
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(12);
    Tune(12);
    Tune(13);  // which he doesn't have, so car 14 has to wait
    // Enters by the door itself, because EnterWith would claim the welcome before it could be
    // looked at.
    Get<HallDoor>().Enter();
    Play(5);
    EXPECT_EQ(Reached(), 12) << "while he is welcomed";
    Press("HallWelcome/Panel/Claim");
    // Right after the claim, and at the card's showing still 13: car 14 doesn't follow along.
    EXPECT_EQ(Reached(), 13);
    EXPECT_GT(glm::distance(Stand(13).CarPoint().transform.Position(), Stand(13).Place().Position()), 1);
    Play(7);
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 13");
    EXPECT_EQ(Reached(), 13);
}

TEST_F(HallTest, BehindAWindowTheDriverStandsStill) {
    EnterWith(2);
    const glm::vec2 thumb = Input::ScreenSize() * glm::vec2(0.5f, 0.2f);
    Input::TouchChanged(1, TouchPhase::Began, thumb);
    Play(0.05);
    // From 0.2 to 0.3 of the height, enough to make him run.
    Input::TouchChanged(1, TouchPhase::Moved, thumb * glm::vec2(1, 1.5f));
    Play(0.5);
    const auto& driver = World::Find<DriverController>()->Object();
    const auto& figure = *driver.GetComponentInChildren<InventorySystem::CharacterFigure>();
    EXPECT_GT(figure.Speed, 0);
    Hub::ChangeScreen(ScreenType::PlayerUpgrade);  // the other hand taps its button
    Play(0.1);
    // The finger is still down and sends nothing more, so the new screen itself has to stop him.
    EXPECT_EQ(figure.Speed, 0);
}

TEST_F(HallTest, DoorsLeadToTheOtherEnd) {
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(3);
    EnterWith(3);
    const SceneObject& hall = World::Find<ArcadeGarageController>()->Object();
    // The previous door brings him to the far end of the hall, the next one to the near end.
    for (const auto& [door, end] : {std::pair("Doors/Previous", 68.5f), std::pair("Doors/Next", 5.f)}) {
        Driver().JumpTo(hall.Find(door)->transform.Position());
        Play(4);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Hall);
        EXPECT_NEAR(Driver().Position().z, end, 0.1) << door;
        EXPECT_TRUE(Stand(1).CarObject()) << "the car is there again";
        EXPECT_TRUE(Stand(2).CarObject());
    }
}

TEST_F(HallTest, WhoWalksPastADoorStaysAtItsEnd) {
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(3);
    EnterWith(3);
    // Walks from stand 2 to 1 and back. Had a door taken him on the way, he would be at the other
    // end and not within 4 of the stand.
    Driver().JumpTo(Stand(2).PlayerStandPoint->transform.Position());
    for (const int car : {1, 2}) {  // across the way
        Hub::OnCarSelectButtonClicked(&Stand(car));
        Play(4);
        EXPECT_LT(glm::distance(Driver().Position(), Stand(car).Place().Position()), 4);
        Press("HallCar/Panel/Back");
    }
}

TEST_F(HallTest, NothingHappensWhereHeTurnsAwayInTime) {
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(3);
    EnterWith(2);
    Tune(2);
    Driver().JumpTo(Stand(3).PlayerStandPoint->transform.Position());
    // Just short of the wait that unlocks car 3. The second that follows would complete it if it
    // ran on after he left.
    Play(1.8);
    Stand(1).Select();
    Play(1);
    EXPECT_EQ(Reached(), 2);
    Press("HallCar/Panel/Back");
    Driver().JumpTo(
        World::Find<ArcadeGarage::Interactables::PreviousGarageTriggerArea>()->Place().Position());
    // The same with a door: he stands in it for 0.8 s, then takes the road, and the change of
    // halls must not come after him.
    Play(0.8);
    Press("Hall/Panel/Road");
    Play(4);
    EXPECT_TRUE(Get<Mechanic::Car::ICarContext>("Player").Car->Parent()) << "the car is on the road";
}

TEST_F(HallTest, ADoorWaitsWhileANewCarDrivesIn) {
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(3);
    EnterWith(2);
    Tune(2);
    const auto& door = *World::Find<ArcadeGarage::Interactables::PreviousGarageTriggerArea>();
    Driver().JumpTo(door.Place().Position());
    Play(0.5);
    Stand(3).Unlock();
    // In DoorsLeadToTheOtherEnd 4 s are enough to pass a door; here the arriving car has to hold
    // it back.
    Play(4);
    EXPECT_LT(glm::distance(Driver().Position(), door.Place().Position()), 1);
}

TEST_F(HallTest, ADoorTakesItsWrenchesOnce) {
    Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock")->SetValue(3);
    EnterWith(3);
    auto& door = *World::Find<ArcadeGarage::Interactables::NextGarageTriggerArea>();
    // Cost and destination are in place before Initialize is called on the door.
    Container::Root().Find<CityDataHolderSO>()->NextCityCosts[1] = 10;
    door.nextGarageID = 2;
    door.Initialize();
    auto& wrenches = *Container::Root().Find<GenericParameter<double>>("WrenchCount");
    wrenches.SetValue(9);
    // 9 is less than 10 and stays. 11 pays 10 and leaves 1, though the door is asked twice. In the
    // last round 1 stays 1.
    for (const int left : {9, 1, 1}) {
        door.InteractionAction({});
        door.InteractionAction({});  // he stands there while the way opens
        Play(3);
        EXPECT_EQ(wrenches.Value(), left);
        if (left == 9) wrenches.SetValue(11);
    }
}

TEST_F(HallTest, TheCustomerTakesHisCarsBeforeThoseOfTheNextOneCome) {
    for (const int last : {8, 16}) {
        // One customer for eight cars: none served before car 8, one before car 16.
        ServedCustomers::SetDelivered(last / 8 - 1);
        Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(last);
        Tune(last);  // while he drives his first
        Container::Root().Find<HallDoor>()->Enter();
        Play(5);
        // The welcome shows on the first visit only.
        if (last == 8) Press("HallWelcome/Panel/Claim");
        Play(5);
        EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Delivery);
        // The last car is tuned, yet the next one has to wait until the delivery is done.
        EXPECT_EQ(Reached(), last);
        Press("Delivery/Panel/Skip");
        Press("Delivery/Panel/Deliver");
        EXPECT_EQ(ServedCustomers::Delivered(), last / 8);
        Play(10);
        // Only the first round looks at the next car; it also has to end on the road, where the
        // second begins.
        if (last == 8) {
            EXPECT_EQ(Reached(), 9);
            EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 9");
            Press("HallCar/Panel/Back");
            Press("Hall/Panel/Road");
            Play(5);
        }
    }
}

TEST_F(HallTest, RewardsOfEachNewCarWaitUntilItDrives) {
    EnterWith(2);
    for (const int car : {3, 4}) {
        Tune(car - 1);
        Stand(car).Unlock();
        Play(7);
    }
    Press("HallCar/Panel/Back");
    // Drives off and tells whether the rewards are shown.
    const auto driveOffIn = [this](int car) {
        Hub::OnCarSelectButtonClicked(&Stand(car));
        Press("HallCar/Panel/Drive");
        Play(4);
        return Hub::IsScreenActive(ScreenType::LevelRewards);
    };
    EXPECT_FALSE(driveOffIn(1));
    // Car 4 goes before 3, so the rewards have to be kept for each car and not just for the
    // newest.
    for (const int car : {4, 3}) {
        EnterWith(4);
        EXPECT_TRUE(driveOffIn(car)) << car;
        Press("LevelRewards/Panel/Claim");
        Play(3);
    }
}

TEST_F(HallTest, DevelopersGetAllCarsAtOnce) {
    EnterWith(2);
    Hub::UnlockAllCars();
    Play(7);
    EXPECT_EQ(Reached(), 24);
}

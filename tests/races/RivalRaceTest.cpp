/*
 * Tests the rival race in its own scene, from the countdown to the way back to the road. Begin()
 * builds a race and waits until it has started; the tests then steer by touches or move cars along
 * z, the direction of the road, to reach the moment they are about. The outcome is read from the
 * flags of the race's event manager and from the ladder, whose next race changes only after a win.
 * Those flags are static and outlast a race, so tests with several passes call Begin() for each
 * one.
 */
#include "GameTest.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/device/Haptics.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/sound/Sound.h"
#include "platform/ui/CanvasGroup.h"
#include "races/rival/car/CarController.h"
#include "races/rival/flow/Lanes.h"
#include "races/rival/flow/RaceManager.h"
#include "races/rival/traffic/TrafficCar.h"
#include "races/rival/traffic/TrafficManager.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using RaceMechanics::Scripts::Finishlane;
using RaceMechanics::Scripts::Car::CarController;
using RaceMechanics::Scripts::Traffic::TrafficCar;

namespace {

struct RivalRaceTest : GameTest {
    RivalRaceTest() { PlayToTheRoad(); }

    /// Up to "GO!".
    void Begin() {
        Parameter<RaceMode>("RaceMode").SetValue(RaceMode::Rivalry);
        // Left over from an earlier race, the flag would end the wait before the new scene is
        // there.
        RaceHub::RaceStartedBool = false;
        Hub::BuildRace();
        // Waits ten seconds at most, so that a race which never starts fails the test instead of
        // hanging it.
        for (int i = 0; !RaceHub::RaceStartedBool && i < 100; i++) Play(0.1);
        ASSERT_TRUE(RaceHub::RaceStartedBool);
        // Taken anew for each race, since the cars of the one before went with its scene.
        for (auto* car : World::FindAll<CarController>()) (car->IsPlayer ? player : rival) = car;
        finish = World::Find<Finishlane>()->Place().Position().z;
    }
    template <class T>
    static GenericParameter<T>& Parameter(const char* name) {
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
    // Moves a car along the road only, so it keeps its lane and height.
    static void Put(const Ref<CarController>& car, float z) {
        const glm::vec3 at = car->Place().Position();
        car->Place().JumpTo({at.x, at.y, z});
    }
    static int Next() {
        return Container::Root()
            .Find<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>()
            ->GetRaceFunnelId();
    }

    Ref<CarController> player, rival;
    float finish = 0;
};

TEST_F(RivalRaceTest, WhoHoldsBeatsTheFirstRivalAndWhoRestsDoesNot) {
    // The loser goes first: his defeat leaves the same race open for the one who holds.
    for (const bool holds : {false, true}) {
        const int race = Next();
        Begin();
        EXPECT_NEAR(RaceHub::GetTrackLength(), 1700, 1);
        // A finger kept on the screen is the throttle. The position is given in parts of the
        // screen, so it fits any size.
        if (holds) Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * glm::vec2(0.5f, 0.3f));
        for (int second = 0; second < 200 && !RaceHub::RaceFinishedBool; second++) Play(1);
        EXPECT_TRUE(RaceHub::RaceFinishedBool);
        Play(4);
        EXPECT_FALSE(Parameter<bool>("RaceActive").Value());
        EXPECT_TRUE(RaceHub::StopCarMovement);
        // Another race is next exactly if this one was won.
        EXPECT_EQ(Next() != race, holds);
    }
}

TEST_F(RivalRaceTest, BehindTheFinishNobodyDrivesThroughTheTrafficAndNobodyIsChased) {
    Begin();
    Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * glm::vec2(0.5f, 0.3f));
    Play(5);
    Put(player, finish - 15);
    const std::vector<TrafficCar*> traffic = World::FindAll<TrafficCar>();
    // Held as Ref, since the plain pointers of the list wouldn't tell if a car went away.
    const Ref<TrafficCar> close = traffic[0], far = traffic[1];
    const auto put = [&](const Ref<TrafficCar>& car, float z) {
        // Straight ahead of the player, in his lane, so that only braking can keep him off it. The
        // car is then set going from its new place.
        car->Place().JumpTo({player->Place().Position().x, car->GetYPos(), z});
        car->MoveCar();
    };
    put(close, finish + 8);
    put(far, finish + 100);
    const auto z = [](const auto& car) { return car->Place().Position().z; };
    for (int i = 0; i < 50; i++) {
        const float before = z(far);
        Play(0.1);
        // Measured from centre to centre, so nine metres still leave about four between the cars.
        ASSERT_GT(z(close) - z(player), 9);  // cars are five metres long
        // Two metres in a tenth of a second would be 20 metres per second. A car that fled from
        // the player would be faster.
        ASSERT_LT(z(far) - before, 2);       // at its own pace
    }
    EXPECT_TRUE(RaceHub::StopCarMovement);
}

TEST_F(RivalRaceTest, TheFirstOneInTheFinishDecides) {
    for (const bool wins : {false, true}) {
        Begin();
        const int race = Next();
        Find("Traffic/Rivals").SetActive(false);  // nobody is in their way
        // Whoever is to win starts 10 metres before the line, the other 60.
        Put(player, finish - (wins ? 10 : 60));
        Put(rival, finish - (wins ? 60 : 10));
        Play(2);
        EXPECT_TRUE(RaceHub::RaceFinishedBool);
        Play(8);
        EXPECT_EQ(Next() != race, wins);
    }
}

TEST_F(RivalRaceTest, WhoLeavesIsBackOnTheRoadAndNobodyHasWon) {
    const int race = Next();
    Begin();
    Play(0.5);
    EXPECT_TRUE(Taps::Press("RaceScreenMechanics/Panel/Settings"));
    Play(0.5);
    EXPECT_TRUE(Taps::Press("Settings/Panel/ExitRace"));
    Put(player, finish - 1);  // and rolls over the line
    // Leaving takes a while, so each step on the way checks that the line he rolled over hasn't
    // made him the winner.
    for (int i = 0; !(Hub::GameStarted && Hub::IsScreenActive(ScreenType::Idle)) && i < 100; i++) {
        EXPECT_FALSE(Hub::IsScreenActive(ScreenType::RaceWinScreen));
        Play(0.1);
    }
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    EXPECT_FALSE(Parameter<bool>("RaceActive").Value());
    EXPECT_EQ(Next(), race);
    // A race can be started again after one that was left.
    Begin();
}

TEST_F(RivalRaceTest, WhoIsInTheSettingsSeesHowItEnds) {
    Begin();
    Play(0.5);
    EXPECT_TRUE(Taps::Press("RaceScreenMechanics/Panel/Settings"));
    Play(0.5);
    // The settings are still open when the rival comes in. The fail screen has to come up above
    // them, or its button couldn't be pressed.
    Put(rival, finish - 1);
    Play(4);
    EXPECT_TRUE(Taps::Press("RaceFailScreen/Panel/Back"));
}

TEST_F(RivalRaceTest, TheEndOfAWeekendDoesNotEndItsRaceWithoutAWord) {
    // Static, because the listener is a plain function pointer and can't capture it.
    static std::string told;
    Begin();
    Hub::ShowLockedButtonInfo.Add(+[](const std::string& words) { told = words; });
    const auto touch = [](TouchPhase phase) {
        Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(0.5f, 0.3f));
    };
    touch(TouchPhase::Began);
    Play(0.5);
    EXPECT_TRUE(Parameter<bool>("CarThrottleInput").Value());
    Hub::ExitWeekendEvent();
    // The reference turns false when the player's car is gone, which is the moment between the two
    // worlds that this test needs.
    for (int i = 0; player && i < 50; i++) Play(0.1);
    touch(TouchPhase::Ended);  // while the road home is built
    Play(6);
    EXPECT_EQ(told, "WEEKEND OVER: RACE ENDED");
    // The finger was lifted while there was no race to hear of it. The throttle must not stay
    // pressed on the road for that.
    EXPECT_FALSE(Parameter<bool>("CarThrottleInput").Value());
}

TEST_F(RivalRaceTest, TheThumbIsToldThatItSteersUntilItHas) {
    const auto isTold = [] {
        return Find("RaceScreenMechanics/Panel/Steering").GetComponent<CanvasGroup>()->Alpha() > 0;
    };
    // In the first pass the hint shows until the finger has moved aside by 0.12 of the screen's
    // width. In the second it is already known and must not show at all.
    for (const bool knows : {false, true}) {
        Begin();
        Play(0.1);
        EXPECT_EQ(isTold(), !knows);
        for (const auto& [phase, x] : {std::pair(TouchPhase::Began, 0.5f), {TouchPhase::Moved, 0.62f}}) {
            Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(x, 0.3f));
            Play(0.1);
        }
        EXPECT_FALSE(isTold());
        // Lifted before the next race, so that the next touch begins as a new one.
        Input::TouchChanged(1, TouchPhase::Ended, Input::ScreenSize() * glm::vec2(0.62f, 0.3f));
    }
}

TEST_F(RivalRaceTest, TrafficRollsEvenly) {
    Begin();
    Play(0.5);
    const TrafficCar& car = *World::Find<TrafficCar>();
    // Looks at the model, which is what the player sees, and not at the place of the car itself.
    const auto shown = [&] { return car.model->transform.Position().z; };
    const float start = shown();
    Play(0.5);
    // Half a second is 30 frames at 60 per second, which gives the mean step of one. Each single
    // frame must then come within a centimetre of it, whether physics has run in it or not.
    const float step = (shown() - start) / 30;
    EXPECT_GT(step, 0.1f);
    for (int frame = 0; frame < 12; frame++) {  // physics rests in every sixth
        const float last = shown();
        Play(1.0 / 60);
        EXPECT_NEAR(shown() - last, step, 0.01f) << frame;
    }
}

TEST_F(RivalRaceTest, WhereOneCarIsMissingTheOthersCome) {
    Begin();
    auto& traffic = *World::Find<RaceMechanics::Scripts::Traffic::TrafficManager>();
    // The second Initialize() adds its cars to those already there. With ten on the road and one
    // key that leads nowhere, nine more come, and 19 is 2 * 10 - 1.
    const size_t cars = World::FindAll<TrafficCar>().size();
    traffic.rivalRaceTrafficCarKeys.front().poolKey = "No such car";
    // Takes in what is logged about the missing car while the traffic is set up.
    const LogCapture log;
    traffic.Initialize();
    Play(1);
    EXPECT_EQ(World::FindAll<TrafficCar>().size(), 2 * cars - 1);
}

TEST_F(RivalRaceTest, VibrationCanBeSwitchedOnMeanwhile) {
    auto& vibration = Parameter<bool>("Vibration");
    vibration.SetValue(false);
    Begin();
    // Switched after the race has begun, so the setting has to be read at each pulse. The count
    // rises by one if it is on and by none if it is off.
    for (const bool isOn : {false, true}) {
        vibration.SetValue(isOn);
        const int before = Haptics::Count(Haptic::Medium);
        RaceHub::SendHapticPulse(RaceMechanics::Scripts::Extensions::HapticType::Medium);
        EXPECT_EQ(Haptics::Count(Haptic::Medium) - before, isOn);
    }
}

TEST_F(RivalRaceTest, WhoComesInLateDoesNotEndTheNextRace) {
    Begin();
    auto& race = *World::Find<RaceMechanics::Scripts::RaceManager>();
    // The rival's arrival decides the race. The player's comes only after the flag is cleared and
    // must not set it a second time.
    race.CarReachedFinishline(*rival);
    Play(0.5);
    RaceHub::RaceFinishedBool = false;  // he has pressed "Try again"
    race.CarReachedFinishline(*player);
    EXPECT_FALSE(RaceHub::RaceFinishedBool);
}

TEST_F(RivalRaceTest, WhoIsHitGoesAheadAndWhoIsJustMissedCounts) {
    const auto thumb = [](TouchPhase phase, float x) {
        Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(x, 0.3f));
    };
    Begin();
    // Out of the way, so that whatever the player runs into is traffic.
    rival->Object().SetActive(false);
    thumb(TouchPhase::Began, 0.5f);
    // Drives straight on with the finger still until he hits something, for 40 seconds at most.
    for (int i = 0; !player->IsCrashed && i < 400; i++) Play(0.1);
    const std::vector<TrafficCar*> cars = World::FindAll<TrafficCar>();
    const auto hit = std::ranges::find_if(cars, &TrafficCar::IsCrashed);
    ASSERT_NE(hit, cars.end());
    // A hit must not count as a near miss.
    EXPECT_FALSE(World::FindObject("RaceScreenMechanics/Panel/NearMiss/NearMiss(Clone)"));
    const auto crash =
        std::ranges::find(Sound::Voices(), "Crash", [](const Voice& voice) { return voice.clip->Name(); });
    ASSERT_NE(crash, Sound::Voices().end());
    EXPECT_GT(crash->volume, 0.5f) << "the engine drowns it";
    // After this both cars are free again, and the one that was hit has been set more than 100
    // metres ahead, where the player can't run into it at once.
    Play(1.6);
    EXPECT_FALSE(player->IsCrashed || (*hit)->IsCrashed());
    EXPECT_GT((*hit)->Place().Position().z, player->Place().Position().z + 100);

    // Out of its lane at the last moment.
    const auto way = [&] { return (*hit)->Place().Position().z - player->Place().Position().z; };
    // Back to 60 metres behind the same car, then frame by frame up to 20, so that the swerve
    // starts at the same distance each time.
    Put(player, (*hit)->Place().Position().z - 60);
    while (way() > 20) Play(1.0 / 60);
    for (int step = 1; step <= 9; step++) {
        // Nine small steps, one in each frame, move the finger by about 0.15 of the width to the
        // left. He steers as a thumb would and doesn't jump across.
        thumb(TouchPhase::Moved, 0.5f - 0.0167f * static_cast<float>(step));
        Play(1.0 / 60);
    }
    for (int i = 0; way() > 0 && i < 100; i++) Play(0.02);
    EXPECT_FALSE(World::FindObject("RaceScreenMechanics/Panel/NearMiss/NearMiss(Clone)"))
        << "he can still hit him";
    // Only when he is five metres past it, a car's length, is the near miss certain and shown.
    for (int i = 0; way() > -5 && i < 100; i++) Play(0.02);
    EXPECT_FALSE(player->IsCrashed);
    EXPECT_EQ(TextOf("RaceScreenMechanics/Panel/NearMiss/NearMiss(Clone)"), "NEAR MISS");
}

}  // namespace

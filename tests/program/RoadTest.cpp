/*
 * Drives the car with touches on the glass and measures what comes of it: speed, distance, camera,
 * shadows, overtakes. Hold puts a finger down or lifts it, and the other helpers look up the
 * player's car or its speed at each call, so they serve after a restart too. Two tests compare
 * whole drives, one between two games in a process and one between frame rates.
 */
#include <algorithm>
#include <cmath>
#include <tuple>

#include "GameTest.h"
#include "core/hub/events/Driving.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Presentation.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/NpcIdentifier.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/motion/Tween.h"
#include "platform/time/Clock.h"

namespace {

// The handlers are free functions without a fixture to write to, so what they note is kept here.
std::vector<float> releases;
void NoteRelease(float kmh) { releases.push_back(kmh); }

int overtakes = 0;
void CountOvertake(Mechanic::Traffic::TrafficSlot*) { overtakes++; }

struct RoadTest : GameTest {
    static double Distance() {
        return Container::Root()
            .Find<Mechanic::Car::ICarContext>("Player")
            ->PathFollower->GetTotalDistanceTravelled();
    }
    static glm::vec3 CarPosition() {
        return Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car->transform.Position();
    }
    static void Hold(bool held) {
        Input::TouchChanged(0, held ? TouchPhase::Began : TouchPhase::Ended, Input::ScreenSize() / 2.0f);
    }
    static int Speed() {
        // Rounded, so that a speed of 49.7 counts as the 50 which the tests expect.
        return static_cast<int>(
            std::lround(Container::Root().Find<GenericParameter<float>>("Speed")->Value()));
    }
};

}  // namespace

TEST_F(RoadTest, TheFirstPictureShowsTheCarOnTheRoad) {
    PlayToTheRoad();
    const glm::vec3 first = CarPosition();
    EXPECT_LT(glm::distance(CameraView::Current()->AsCamera().position, first), 12);
    Play(0.5);
    // Taking a unit as a metre, a car at 50 km/h covers about 7 in this time. So 10 allows for
    // driving, but not for being put elsewhere after the first picture.
    EXPECT_LT(glm::distance(first, CarPosition()), 10);
}

TEST_F(RoadTest, TheCarIsThatOfThePlayersLevel) {
    PlayToTheRoad();
    EXPECT_EQ(Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car->name, "PC_L001(Clone)");
    Container::Root().Find<GenericParameter<int>>("LastSelectedActiveCarID")->SetValue(12);
    // The chosen car has to be saved, as the restart builds the road from what is stored.
    Managers::SaveSystem::SaveCommonParameterAssets();
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car->name, "PC_M002(Clone)");
}

/// Whatever is new on the road, too.
TEST_F(RoadTest, WithoutTheSunsShadowsItIsDarkBelowEveryCar) {
    PlayToTheRoad();
    Container::Root().Find<Interfaces::IGameSettingsProvider>()->SetQualityLevel(
        Utilities::QualityLevel::Low);
    Managers::EventManager::StartGame();
    Play(1);
    Picture picture;
    Stage::Fill(picture);
    std::vector<glm::vec3> cars{CarPosition()};
    for (const auto* car : World::FindAll<Mechanic::Traffic::NpcIdentifier>())
        cars.push_back(car->Place().Position());
    // The list holds the player's car too, so at least five others must be there for the loop to
    // mean anything.
    EXPECT_GT(cars.size(), 5u);
    for (const glm::vec3& car : cars) {
        const auto isBelow = [&](const SoftQuads::Corner& corner) {
            // Close to the car and almost at its height, so that soft quads of other things don't
            // count.
            return glm::distance(corner.position, car) < 7 && std::abs(corner.position.y - car.y) < 0.3f;
        };
        // Four corners are those of one quad.
        EXPECT_GE(std::ranges::count_if(picture.soft.Corners(), isBelow), 4);
    }
}

TEST_F(RoadTest, HeldTheCarGathersSpeedAndLetGoItGlidesBack) {
    PlayToTheRoad();
    Play(1.5);
    EXPECT_EQ(Speed(), 50);
    Managers::EventManager::UpdateCarSpeedOnMouseUp.Add(NoteRelease);
    Hold(true);
    // A single frame: the throttle has to answer in the very step that sees the finger, not in a
    // later one.
    game->Step(1.0 / 60);
    EXPECT_TRUE(Container::Root().Find<GenericParameter<bool>>("CarThrottleInput")->Value()) << "too late";
    Play(4);
    EXPECT_GT(Speed(), 75);
    EXPECT_TRUE(releases.empty());
    Hold(false);
    Play(3);
    EXPECT_EQ(Speed(), 50);
    // Letting go is told once, and with the speed at that moment, not the 50 to which the car has
    // since slowed.
    ASSERT_EQ(releases.size(), 1);
    EXPECT_GT(releases[0], 75);
    EXPECT_LT(glm::distance(CameraView::Current()->AsCamera().position, CarPosition()), 12);
}

TEST_F(RoadTest, TheSecondGameInAProcessIsLikeTheFirst) {
    const auto drive = [this] {
        PlayToTheRoad();
        Hold(true);
        Play(10);
        // Compared exactly, distance included, so even a small thing left over from the first game
        // shows.
        return std::tuple(Distance(), Speed(), World::FindAll<Component>(true).size());
    };
    const auto first = drive();
    // It ends in the middle of everything, with a finger on the glass.
    const Tween inherited = Tween::After(1000);
    // Left at zero on purpose: the next game must set time going by itself, or its drive would get
    // nowhere.
    Clock::SetTimeScale(0);
    End();
    // Without his stored data the second player begins as new as the first.
    std::filesystem::remove_all(folder);
    Start();
    Hold(false);  // or it would drive off at once
    EXPECT_FALSE(inherited.IsRunning());
    EXPECT_EQ(drive(), first);
}

TEST_F(RoadTest, TenMinutesAreTheSameRoadAtAnyFrameRate) {
    int counts[2];
    for (const int rate : {30, 120}) {
        if (rate == 120) Restart();
        overtakes = 0;
        Managers::EventManager::OnOvertake.Add(CountOvertake);
        PlayToTheRoad();
        // So far below zero that ten minutes of driving can't fill it.
        Container::Root().Find<GenericParameter<double>>("Progress")->SetValue(-1e15);  // no perk interrupts
        double last = Distance();
        for (int second = 0; second < 600; second++) {
            // In a cycle of 8 seconds the finger is down for 5 and up for 3, 75 times over.
            if (second % 8 == 0) Hold(true);
            if (second % 8 == 5) Hold(false);
            // One second at either rate: 30 steps of 1/30 or 120 steps of 1/120.
            for (int frame = 0; frame < rate; frame++) game->Step(1.0 / rate);
            EXPECT_GT(Distance(), last + 8) << "stuck after " << second << " s";
            last = Distance();
        }
        // The comparison serves as index: 0 for 30 frames, 1 for 120.
        counts[rate == 120] = overtakes;
    }
    EXPECT_GT(counts[0], 100);
    // With 120 overtakes at the lower rate, 108 to 132 are accepted at the higher. The bound above
    // keeps this margin from resting on a handful of cars.
    EXPECT_NEAR(counts[0], counts[1], counts[0] * 0.1);
}

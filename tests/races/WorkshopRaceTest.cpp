/*
 * Plays workshop races by touch and passing time, then checks what they leave behind: money,
 * level, upgrades, time scale, sound, and the movement of traffic and obstacles. A typical race
 * puts a finger down, moves a car close to the finish, lets time pass and lifts the finger before
 * buttons are tapped. Other tests skip the driving and call managers or components directly.
 * Results are read from shared data singletons, which keep their values across a change of scene,
 * and from the texts on screen.
 */
#include <stdexcept>

#include "WorkshopGame.h"
#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Scenes.h"
#include "platform/input/Input.h"
#include "platform/sound/Sound.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarController.h"
#include "races/rival/flow/Lanes.h"
#include "races/rival/flow/RaceManager.h"
#include "races/rival/scene/SceneLoader.h"
#include "races/rival/traffic/TrafficCar.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/data/ItemProgressDataSO.h"
#include "races/workshop/data/LevelDataSO.h"
#include "races/workshop/hud/CurrencyTweener.h"
#include "races/workshop/road/Obstacle.h"
#include "races/workshop/road/PowerUpController.h"
#include "races/workshop/road/TrafficCreator.h"

using namespace RaceMechanics::Scripts;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using Scriptables::CurrencyDataSO;
using Scriptables::LevelDataSO;

namespace {

struct WorkshopRaceTest : WorkshopGame {
    static void Touch(TouchPhase phase) {
        Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(0.5f, 0.5f));
    }
    // The finger is still down on return, because the car stands until it is touched. A test that
    // goes on to tap buttons sends Ended first.
    void Race() {
        Touch(TouchPhase::Began);
        Play(1);
    }
    // Searches anew on each call, so it finds the car of the current scene after a reload, where a
    // kept reference would belong to the old one.
    static Car::CarController& Racer(bool isPlayer) {
        for (auto* car : World::FindAll<Car::CarController>())
            if (car->IsPlayer == isPlayer) return *car;
        throw std::runtime_error("He isn't in the race");
    }
    // Changes z alone and keeps the car's x and height. Races run towards larger z, so 20 means 20
    // units short of the finish.
    static void Put(Car::CarController& car, float beforeFinish) {
        const glm::vec3 at = car.Place().Position();
        car.Place().JumpTo({at.x, at.y, World::Find<Finishlane>()->Place().Position().z - beforeFinish});
    }
};

TEST_F(WorkshopRaceTest, AWonRacePaysAndLeadsToTheNext) {
    EXPECT_EQ(TextOf("Start/Touch/Level"), "LEVEL 1");
    const float start = Racer(true).Place().Position().z;
    Play(10);
    EXPECT_EQ(Racer(true).Place().Position().z, start);  // it waits
    Race();
    EXPECT_GT(Racer(true).GetForwardSpeed(), 60);
    Put(Racer(true), 20);
    Play(5);
    Touch(TouchPhase::Ended);
    EXPECT_EQ(TextOf("Win/Rank"), "1st");
    // The label counts from one and the stored level from zero: "LEVEL 1" stands for 0, and the
    // win has raised it to 1 before Continue is pressed.
    EXPECT_EQ(LevelDataSO::Instance().LevelID(), 1);
    EXPECT_TRUE(Taps::Press("Win/Continue"));
    // The result isn't checked; what counts is that the balance below is 100 and not 200.
    Taps::Press("Win/Continue");  // the second tap is too many
    Play(5);
    EXPECT_EQ(CurrencyDataSO::Instance().MoneyAmount(), 100);
    EXPECT_TRUE(Taps::Press("Garage/Upgrades/Continue"));
    Play(3);
    EXPECT_EQ(TextOf("Start/Touch/Level"), "LEVEL 2");
    Race();
    EXPECT_GT(Racer(true).GetForwardSpeed(), 60);
}

TEST_F(WorkshopRaceTest, UpgradesChangeHowTheCarDrives) {
    const auto drives = [] {
        return glm::vec2(Racer(true).GetTopSpeedLimit(), Racer(true).horizontalLerpSpeed);
    };
    const glm::vec2 before = drives();
    auto& car = *Scriptables::CarDataSO::Instance().GetCurrentEquipedCar();
    // The getters return references, so this changes the levels of the equipped car itself.
    car.GetCurrentTotalTopSpeedLevel() += 2;
    car.GetCurrentTotalHandlingLevel() += 2;
    EXPECT_TRUE(Taps::Press("Garage/Start/Upgrades"));
    Play(3);
    EXPECT_TRUE(Taps::Press("Garage/Upgrades/Continue"));
    Play(1);
    // Two levels of top speed are worth 12, that is 6 a level; for handling any rise will do.
    EXPECT_EQ(drives().x, before.x + 12);
    EXPECT_GT(drives().y, before.y);
}

// The rival wins while a full nos is being announced, which slows the time. The loss must still
// reach the Fail screen, pay nothing and keep the level.
TEST_F(WorkshopRaceTest, ALostRaceBeginsAgain) {
    Race();
    Put(Racer(false), 5);
    auto& nos = *World::Find<PowerUp::PowerUpController>();
    nos.nosFillAmount = nos.nosMaxFillValue;  // the player is just being told of it
    Play(6);
    Touch(TouchPhase::Ended);
    EXPECT_TRUE(Taps::Press("Fail/Again"));
    Play(3);
    EXPECT_EQ(TextOf("Start/Touch/Level"), "LEVEL 1");
    EXPECT_EQ(CurrencyDataSO::Instance().MoneyAmount(), 0);
}

// The first pass leaves the sound on, the second switches it off during the pause. After the
// restart time runs again in both, but the mute is lifted only in the first.
TEST_F(WorkshopRaceTest, TimeAndSoundComeBackWithTheNextScene) {
    for (const bool hasSound : {true, false}) {
        Race();
        Touch(TouchPhase::Ended);
        EXPECT_TRUE(Taps::Press("Pause/Button"));
        Play(1);
        EXPECT_EQ(Clock::TimeScale(), 0);
        EXPECT_TRUE(Sound::IsMuted());
        if (!hasSound) EXPECT_TRUE(Taps::Press("Settings/Panel/Sound/Track"));
        EXPECT_TRUE(Taps::Press("Settings/Panel/Restart"));
        Play(3);
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_EQ(Sound::IsMuted(), !hasSound);
    }
    // The second pass has left the game muted, and removing the race scene has to end that too.
    World::RemoveScene(*Scenes::Find(static_cast<int>(SceneType::WorkshopRace)));
    EXPECT_FALSE(Sound::IsMuted());
}

TEST_F(WorkshopRaceTest, TwoTapsBurnWhatDriftsHaveFilled) {
    auto& nos = *World::Find<PowerUp::PowerUpController>();
    Race();
    nos.nosFillAmount = nos.nosMaxFillValue / 2;
    Play(0.1);
    EXPECT_LT(Clock::TimeScale(), 1);  // the player is told
    const float topSpeed = Racer(true).GetTopSpeedLimit();
    // Race has left the finger down, so it must be lifted before two separate taps can follow.
    Touch(TouchPhase::Ended);
    for (int tap = 0; tap < 2; tap++) {
        Touch(TouchPhase::Began);
        Play(0.05);
        Touch(TouchPhase::Ended);
        Play(0.05);
    }
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_GT(Racer(true).GetTopSpeedLimit(), topSpeed);
    // Half a filling burns for half of nosDuration; the extra 0.1 gets past the end, where the
    // limit falls back.
    Play(nos.nosDuration / 2 + 0.1);
    EXPECT_EQ(Racer(true).GetTopSpeedLimit(), topSpeed);
    EXPECT_EQ(nos.nosFillAmount, 0);
}

TEST_F(WorkshopRaceTest, MoneyIsExactHoweverManyCoinsFly) {
    auto& coins = *UI::CurrencyTweener::Instance();
    const auto pay = [&](int amount, float money) { coins.Animate({0, 0, 0}, amount, money, {80, 80}); };
    CurrencyDataSO& balance = CurrencyDataSO::Instance();
    // Ten coins carry 95, which is 9.5 a coin, and nothing is credited while they fly. The sum
    // must still come out exactly.
    pay(10, 95);
    EXPECT_EQ(balance.MoneyAmount(), 0);
    pay(0, 5);
    EXPECT_EQ(balance.MoneyAmount(), 5);
    // At 2 a coin, the ten that can't fly credit their 20 at once: 5 + 20 = 25. The landings then
    // add 95 and 20, which makes 140.
    pay(20, 40);  // there are only 10 coins left
    EXPECT_EQ(balance.MoneyAmount(), 25);
    Play(3);
    EXPECT_EQ(balance.MoneyAmount(), 140);
    pay(10, 85);
    Play(0.3);
    UI::SceneLoader::LoadRace();  // they are still in the air
    Play(1);
    EXPECT_EQ(balance.MoneyAmount(), 225);
}

// The loop stops within 0.02 of the level being counted, before Continue is pressed. The first
// restart must show the reward, and the second must not add it again.
TEST_F(WorkshopRaceTest, AWonRacePaysWhenTheGameEndsBefore) {
    Race();
    Put(Racer(true), 5);
    while (!LevelDataSO::Instance().LevelID()) Play(0.02);
    for (int start = 0; start < 2; start++) {
        Open();
        EXPECT_EQ(CurrencyDataSO::Instance().MoneyAmount(), 100);
        EXPECT_EQ(Scriptables::ItemProgressDataSO::Instance().GetCurrentProgress(), 25);
    }
}

TEST_F(WorkshopRaceTest, EachPlaceHasItsMoneyAndChangesTheRivals) {
    const struct {
        int rank, before, after;
        const char *place, *money;
    } cases[] = {
        {1, 3, 3, "1st", "100"}, {2, 0, -1, "2nd", "95"}, {3, 1, 0, "3rd", "90"}, {4, -3, -3, "4th", "85"}};
    // The first and last rows start at 3 and -3 and stay there, while second and third place lower
    // the stored amount by one. The reward drops by 5 with each place.
    for (const auto& [rank, before, after, place, money] : cases) {
        RaceManager::Instance()->PlayerRank = rank;
        Preferences::Set("AIRollChangeAmount", before);
        RaceHub::OnChangeScreen(UIScreenType::WIN);
        EXPECT_EQ(TextOf("Win/Rank"), place);
        EXPECT_EQ(TextOf("Win/Reward/Amount"), money);
        EXPECT_EQ(Preferences::GetInt("AIRollChangeAmount"), after) << rank;
    }
}

TEST_F(WorkshopRaceTest, TrafficStandsByItsTable) {
    auto& pool = *Traffic::TrafficCarPool::Instance();
    pool.trafficCars.resize(3);
    const auto five = pool.GetTrafficCars(5);
    EXPECT_EQ(five[0], five[3]);
    EXPECT_NE(five[0], five[1]);

    SceneObject& stretch = SceneObject::New("Stretch");
    stretch.transform.SetPosition({0, 0, 5000});
    auto& creator = stretch.AddComponent<Traffic::TrafficCreator>();
    creator.carHolder = &stretch;
    // Equal minimum and maximum spacing take chance out of the distances: from 5000 the cars come
    // at 5010 and 5020, and 5030 would lie beyond 5000 + 25.
    creator.traffic = {.HasTraffic = true,
                       .RoadLanes = {{-2, 3}, {2, 3}},
                       .CarCreateDistance = 100,
                       .MinSpacing = 10,
                       .MaxSpacing = 10,
                       .CarMaxZPosition = 25};
    creator.CreateCars();
    const auto cars = stretch.GetComponentsInChildren<Traffic::TrafficCar>();
    ASSERT_EQ(cars.size(), 2);  // one lane stays empty, and the third car would be too far away
    EXPECT_EQ(cars[0]->Place().Position().z, 5010);
    EXPECT_EQ(cars[1]->Place().Position().z, 5020);
    RaceHub::PlayerCarCreated();
    Play(1);
    EXPECT_EQ(cars[0]->Place().Position().z, 5010);
    // This is 50 units before the stretch, within the CarCreateDistance of 100, so the cars that
    // stood still until now drive off.
    Racer(true).Place().JumpTo({0, 0, 4950});
    Play(1);
    EXPECT_GT(cars[0]->Place().Position().z, 5015);
    pool.trafficCars.clear();
    creator.RefreshCars();
    EXPECT_TRUE(pool.GetTrafficCars(5).empty());
}

TEST_F(WorkshopRaceTest, ObstaclesMoveAsTheyAreTold) {
    const auto make = [](const Scriptables::ObstacleMotion& motion) -> Roads::Obstacle& {
        auto& obstacle = SceneObject::New("Obstacle").AddComponent<Roads::Obstacle>();
        obstacle.Place().SetPosition({1, 2, 500});
        obstacle.motion = motion;
        obstacle.Initialize();
        return obstacle;
    };
    // With OnZ alone, the 9s for x and y must be ignored. One way takes about a second: z is near
    // 505 after 0.5 and again after 1.5.
    auto& slides =
        make({.Move = true, .OnZ = true, .StartPosition = {9, 9, 500}, .EndPosition = {9, 9, 510}});
    auto& waits = make({.ContinuousRotate = true,
                        .ContinuousRotateSpeed = 90,
                        .ActivateWithTrigger = true,
                        .ActivateDistance = 50});
    Play(0.5);
    EXPECT_NEAR(slides.Place().Position().z, 505, 1);
    EXPECT_EQ(glm::vec2(slides.Place().Position()), glm::vec2(1, 2));
    Play(1);
    EXPECT_NEAR(slides.Place().Position().z, 505, 1);  // on its way back
    EXPECT_EQ(waits.Place().Forward().z, 1);
    // The jump lands 100 beyond the obstacle, outside its distance of 50, and must trigger it all
    // the same. A second at 90 degrees then turns Forward from z to x.
    Racer(true).Place().JumpTo({0, 0, 600});  // past it
    Play(1);
    EXPECT_NEAR(waits.Place().Forward().x, 1, 0.1);
}

}  // namespace

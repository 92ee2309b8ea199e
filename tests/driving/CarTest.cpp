#include <cmath>
#include <set>

#include "core/data/settings/GearBox.h"
#include "core/data/settings/TrafficPattern.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/vocabulary/Races.h"
#include "driving/CarParameterSets.h"
#include "driving/DriftUtils.h"
#include "driving/DrivingTest.h"
#include "driving/camera/CameraController.h"
#include "driving/drift/LaneManager.h"
#include "driving/path/CameraPathFollower.h"
#include "driving/path/PlayerPathFollower.h"
#include "driving/traffic/DummyNpcController.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"
#include "driving/traffic/TrafficController.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/drawing/CameraView.h"
#include "platform/time/Clock.h"

using namespace InventorySystem;
using namespace Mechanic;
namespace Hub = Managers::EventManager;
using enum LaneType;

namespace {

/// The player's car, still without a model, in the traffic.
struct CarTest : DrivingTest {
    CarTest() {
        level = {.TrafficDensity = 5,
                 .IdleSpeed = 60,
                 .StaminaBase = 6,
                 .TopSpeedBase = 200,
                 .AccelerationBase = 15,
                 .CarTopSpeed = 210,
                 .CarGearCount = 5,
                 .GrowthRatio = 1,
                 .GearMinSpeedCoeff = 0.7f};

        SceneObject& rig = Copy(Assets::Load<Template>("driving/Player")->Root());
        auto& player = *rig.GetComponent<Path::PlayerPathFollower>();
        car = rig.GetComponentInChildren<Car::ICarParameterProvider>();
        car->CarContext->PathFollower = &player;
        car->CarContext->TargetPathFollower = rig.Find("Target")->GetComponent<Path::PathFollower>();
        car->CarContext->SpeedTargetPathFollower =
            rig.Find("SpeedTarget")->GetComponent<Path::PathFollower>();
        car->CarContext->Car = &SceneObject::New("Model", &rig);

        auto& camera = Make<Path::CameraPathFollower>("Camera");
        camera.Object().AddComponent<CameraView>();
        camera.cameraController = &camera.Object().AddComponent<Mechanic::Camera::CameraController>();

        builder = &SceneObject::New("Traffic").AddComponent<Traffic::TrafficController>();
        player.dummyNpcController = builder->dummyNpcController =
            &builder->Object().AddComponent<Traffic::DummyNpcController>();
    }

    void Start(const std::vector<LaneType>& lanes = {Lane1, Lane1, Lane2, Lane3}) {
        pattern = {.playerStartLane = Lane2};
        for (const LaneType lane : lanes) pattern.laneTypes.push_back({lane});
        Traffic().TrafficPattern = &pattern;
        Hub::SetInitialPlayerLane(pattern.playerStartLane);
        Hub::CalculateReachableSpeed();
        builder->SpawnFirstTrafficSlots().Forget();
        Play(0.5);
        Hub::GameStarted = true;
        Hub::StartGame();
    }
    void Hold(bool held) { Set("ReleaseInputRequest", held); }
    double Distance() { return car->CarContext->PathFollower->GetTotalDistanceTravelled(); }
    Interfaces::ITrafficSettingsProvider& Traffic() { return Get<Interfaces::ITrafficSettingsProvider>(); }

    Ref<Car::ICarParameterProvider> car;
    Ref<Traffic::TrafficController> builder;
    TrafficPattern pattern;
};

TEST(DriftUtilsTest, GivesSpacingsAndAngles) {
    using Drift::DriftUtils;
    for (const auto& [speed, metres] :
         {std::pair(50, 23.6), {100, 23.6}, {200, 75.5}, {300, 114.8}, {400, 114.8}})
        EXPECT_NEAR(DriftUtils::CalculateDistanceFromSpeed(speed), metres, 0.1) << speed;
    EXPECT_NEAR(DriftUtils::GetReachableMaxDriftAngle(10, 100), 48.8, 0.1);
    EXPECT_NEAR(DriftUtils::GetReachableMaxDriftAngle(30, 150), 30.8, 0.1);
    EXPECT_NEAR(DriftUtils::GetReachableMaxDriftAngle(50, 300), 35.4, 0.1);
}

TEST_F(CarTest, ChoosesALaneToPassEveryCar) {
    // Where the car is, where it came from, where the car ahead drives, and the lanes that it may take.
    const struct {
        LaneType lane, previous, taken;
        std::vector<LaneType> next;
    } cases[] = {
        // Out of the lane of the car ahead; from the middle to where it came from.
        {Lane1, Lane2, Lane1, {Lane2}},
        {Lane1, Lane1, Lane1, {Lane2}},
        {Lane3, Lane2, Lane3, {Lane2}},
        {Lane2, Lane1, Lane2, {Lane1}},
        {Lane2, Lane3, Lane2, {Lane3}},
        {Lane2, Lane2, Lane2, {Lane1, Lane3}},
        // Else to the third lane, across two if need be.
        {Lane1, Lane2, Lane2, {Lane3}},
        {Lane1, Lane1, Lane3, {Lane2}},
        {Lane2, Lane1, Lane1, {Lane3}},
        {Lane2, Lane3, Lane1, {Lane3}},
        {Lane2, Lane2, Lane3, {Lane1}},
        {Lane3, Lane1, Lane1, {Lane2}},
        {Lane3, Lane3, Lane2, {Lane1}},
        // From beside the road.
        {OutOfLaneLeft, OutOfLaneLeft, Lane1, {Lane3}},
        {OutOfLaneLeft, OutOfLaneLeft, Lane3, {Lane2}},
        {OutOfLaneRight, OutOfLaneRight, Lane1, {Lane2}},
    };
    auto& lanes = *car->GetComponent<Drift::LaneManager>();
    for (const auto& [lane, previous, taken, next] : cases) {
        std::set<LaneType> seen;
        for (int i = 0; i < 20; i++) seen.insert(lanes.GetProgressLane(taken, lane, previous));
        EXPECT_EQ(seen, std::set(next.begin(), next.end()))
            << NameOf(lane) << " from " << NameOf(previous) << ", " << NameOf(taken) << " is taken";
    }

    // And beside the road, when it is asked to.
    EXPECT_EQ(lanes.NpcPlayerSameLane(Lane3, false), Lane3);
    EXPECT_EQ(lanes.NpcPlayerSameLane(Lane3, false, true), OutOfLaneRight);
    EXPECT_EQ(lanes.NpcPlayerSameLane(Lane3, true, true, true), OutOfLaneLeft);
    EXPECT_EQ(lanes.GetEmptyLane(Lane2, Lane3, false), Lane1);
    EXPECT_EQ(lanes.GetEmptyLane(Lane2, Lane3, false, true), OutOfLaneRight);
    EXPECT_EQ(lanes.GetEmptyLane(Lane2, Lane3, true, true, true), OutOfLaneLeft);
    car->CarContext->PathFollower->Initialize();
    for (const auto& [place, side, direction] : {std::tuple(-1.0f, OutOfLaneLeft, DriftDirection::Right2Left),
                                                 {2.0f, OutOfLaneRight, DriftDirection::Left2Right}}) {
        car->CarContext->PathFollower->SetOffsetRadius(place);
        EXPECT_EQ(lanes.GetClosestLane(), side);
        EXPECT_EQ(car->DriftDirection->Value(), direction);
    }
}

TEST_F(CarTest, NeverDrivesThroughATrafficCar) {
    constexpr float carLength = 4.2f, carWidth = 1.8f;
    std::vector<LaneType> lanes;
    for (int i = 0; i < 47; i++) lanes.push_back(static_cast<LaneType>(random.Range(0, 3)));
    Start(lanes);
    int passed = 0;
    for (int press = 0; press < 150; press++) {
        Hold(press % 2 == 0);
        for (const double end = Clock::Time() + random.Range(0.05f, press % 2 ? 3.0f : 14.0f);
             Clock::Time() < end;) {
            Play(1.0 / 30, 1.0 / 30);
            for (const auto* group : {&Traffic().FrontGroup(), &Traffic().BackGroup()}) {
                const Traffic::TrafficSlot* slot = group->FirstSlot();
                if (!slot || std::abs(slot->GetTotalDistanceTravelled() - Distance()) > carLength) continue;
                const float lane =
                    Get<Interfaces::IGameSettingsProvider>().GetLanePosition(slot->GetLaneType());
                ASSERT_GT(std::abs(car->CarContext->PathFollower->GetOffsetRadius() - lane), carWidth)
                    << press;
                passed++;
            }
        }
    }
    EXPECT_GT(passed, 1000);
}

TEST_F(CarTest, GathersSpeedWhileTheThrottleIsHeld) {
    Start();
    Play(1);
    EXPECT_FLOAT_EQ(car->Speed->Value(), 60);
    EXPECT_FLOAT_EQ(car->TargetSpeed->Value(), 60 + 6 * 15);  // as far as the stamina reaches

    // A short tap is none.
    Hold(true);
    Play(0.08);
    Hold(false);
    Play(1);
    EXPECT_FLOAT_EQ(car->Speed->Value(), 60);

    Hold(true);
    Play(15);
    EXPECT_EQ(car->Speed->Value(), car->TargetSpeed->Value());
    Set("TopSpeedBoost", true);
    Play(8);
    EXPECT_GT(car->Speed->Value(), car->TargetSpeed->Value() * 1.05f);
    Set("TopSpeedBoost", false);
    Play(8);
    EXPECT_EQ(car->Speed->Value(), car->TargetSpeed->Value());

    Hold(false);
    Play(6);
    EXPECT_EQ(car->Speed->Value(), 60);
    EXPECT_EQ(car->DriftAngle->Value(), 0);
}

TEST_F(CarTest, DrivesWithoutAJump) {
    constexpr float frame = 1.0f / 60;
    constexpr glm::vec3 mostPerSecond(400, 180, 12);  // km/h, degrees and metres
    Start();
    const auto getState = [&] {
        return glm::vec3(car->Speed->Value(), car->DriftAngle->Value(),
                         car->CarContext->PathFollower->GetOffsetRadius());
    };
    glm::vec3 state = getState();
    for (int press = 0; press < 400; press++) {
        const bool held = press % 2 == 0;
        Hold(held);
        if (press % 7 == 0) Set("TopSpeedBoost", held);
        if (press % 5 == 0) {
            // The car gets better or worse while it drives.
            level.AccelerationBase = random.Range(15.0f, 30.0f);
            Hub::FormulaActive = press % 3 == 0;
            Hub::CalculateReachableSpeed();
        }
        for (const double end = Clock::Time() + random.Range(0.02f, 8.0f); Clock::Time() < end;) {
            const bool shifting = car->IsShifting->Value();
            Play(frame, frame);
            const glm::vec3 before = std::exchange(state, getState());
            if (shifting) ASSERT_EQ(state.x, before.x) << press;
            ASSERT_TRUE(glm::all(glm::lessThan(glm::abs(state - before), mostPerSecond * frame))) << press;
        }
    }
}

TEST_F(CarTest, ABetterCarShowsAtOnce) {
    Start();
    Hold(true);
    Play(15);
    const float before = car->Speed->Value();
    level.StaminaBase = 7;
    Hub::CalculateReachableSpeed();
    Play(0.1);
    EXPECT_GT(car->Speed->Value(), before);
    Play(6);
    EXPECT_NEAR(car->Speed->Value(), before + 15, 0.5);

    // What is bought during a boost lasts longer than that.
    Set("TopSpeedBoost", true);
    level.StaminaBase = 8;
    Hub::CalculateReachableSpeed();
    EXPECT_FLOAT_EQ(car->TargetSpeed->Value(), before + 30);
    Play(10);
    Set("TopSpeedBoost", false);
    Play(3);
    EXPECT_FLOAT_EQ(car->Speed->Value(), before + 30);
}

TEST_F(CarTest, NoBoostOutlastsAVisitToTheGarage) {
    Start();
    Hold(true);
    Play(15);
    const float own = car->Speed->Value();
    Hold(false);
    Set("TopSpeedBoost", true);
    level.StaminaBase = 7;  // as an offer does
    Hub::CalculateReachableSpeed();

    Hub::PauseGame();
    SceneObject& road = *car->Object().Parent();
    road.SetActive(false);
    Set("TopSpeedBoost", false);
    level.StaminaBase = 6;
    Hub::CalculateReachableSpeed();
    road.SetActive(true);
    Hub::ResumeGame();
    Hold(true);
    Play(15);
    EXPECT_FLOAT_EQ(car->Speed->Value(), own);
}

TEST_F(CarTest, GoesOnAfterAStop) {
    Start();
    for (const bool held : {false, true}) {
        Hold(held);
        Play(4);
        Hub::StopAllCars();
        Play(4);
        EXPECT_EQ(car->Speed->Value(), 0);
        Hub::ResumeGame();
        Play(0.1);
        EXPECT_LT(car->Speed->Value(), 10);
        Play(10);
        EXPECT_GT(car->Speed->Value(), held ? 100 : 59);
        const Traffic::TrafficSlot& other = *Traffic().FrontGroup().LeadSlot();
        const double before = other.GetTotalDistanceTravelled();
        Play(1);
        EXPECT_NEAR(other.GetTotalDistanceTravelled() - before, 60 / 3.6, 0.1);
    }
}

TEST_F(CarTest, SwingsFromBendToBend) {
    Start();
    Play(1);
    Hold(true);
    Play(1.5);
    // First its nose turns to where it goes.
    EXPECT_GT(car->DriftAngle->Value() * static_cast<float>(car->DriftDirection->Value()), 2);

    // At each target it looks back to where it came from, as far as the way there allowed.
    for (int targets = 0; targets < 6;) {
        const float linear = car->LinearDpn->Value(), yaw = car->DriftAngle->Value();
        const float largest = Drift::DriftUtils::GetReachableMaxDriftAngle(car->DeltaPosition->Value(),
                                                                           car->TargetSpeed->Value());
        const auto direction = static_cast<float>(car->DriftDirection->Value());
        Play(1.0 / 60);
        if (car->LinearDpn->Value() > linear) continue;
        if (targets++ > 0) EXPECT_NEAR(yaw, -direction * largest, 0.1);
    }
}

TEST_F(CarTest, KeepsToTheSidesOfItsLaneInARivalRace) {
    Set("RaceActive", true);
    Set("RaceMode", RaceMode::Rivalry);
    Start();
    for (const auto& [least, most] : {std::pair(1.78f, 2.0f), {1.3f, 1.5f}, {1.78f, 2.0f}}) {
        const float lane =
            Get<Interfaces::IGameSettingsProvider>().GetLanePosition(car->ProgressLane->Value());
        const float offset = std::abs(car->CarContext->TargetPathFollower->GetOffsetRadius() - lane);
        EXPECT_GE(offset, least - 1e-4f);
        EXPECT_LE(offset, most + 1e-4f);
        Hold(true);
        for (float linear = 0; linear <= car->LinearDpn->Value(); Play(1.0 / 60))
            linear = car->LinearDpn->Value();
    }
}

TEST_F(CarTest, NoPatternLeadsBesideTheCarAheadInARace) {
    // Rivals swing wide: into the middle they come from the side of the car ahead, or it isn't there.
    for (int i = 0; i < 12; i++) {
        pattern = *Get<Interfaces::IGameSettingsProvider>().GetRandomTrafficPattern();
        const Car::ICarParameterProvider& now = *car;
        std::vector<LaneType> lanes;
        for (const TrafficSlotData& slot : pattern.laneTypes) lanes.push_back(slot.laneType);
        Start(lanes);
        Hold(true);
        for (int frame = 0; frame < 60 * 60; frame++) {
            Play(1.0 / 60);
            const auto from = static_cast<int>(now.CurrentLane->Value());
            const auto to = static_cast<int>(now.ProgressLane->Value());
            const auto ahead = static_cast<int>(Traffic().FrontGroup().FirstSlot()->GetLaneType());
            ASSERT_LE((to - from) * (ahead - to), 0) << "pattern " << i << ", slot " << frame;
        }
        builder->ClearAsync().Forget();
    }
}

TEST_F(CarTest, SpreadsItsGearsFromIdleToTopSpeed) {
    const struct {
        float ratio;
        std::vector<float> tops;
    } cases[] = {{1, {90, 120, 150, 180, 210}}, {1.5f, {71.37f, 88.44f, 114.03f, 152.42f, 210}}};
    for (const auto& [ratio, tops] : cases) {
        level.GrowthRatio = ratio;
        Set("GrowthRatio", ratio);
        const std::vector<GearIdentifier>& gears =
            Get<Interfaces::IGearSettingsProvider>().GetGearBox().gears;
        ASSERT_EQ(gears.size(), tops.size());
        for (size_t i = 0; i < tops.size(); i++) EXPECT_NEAR(gears[i].maxSpeed, tops[i], 0.01) << ratio;
        EXPECT_NEAR(gears[2].minSpeed, tops[1] * 0.7f, 0.01);
    }
    EXPECT_EQ(Get<Interfaces::IGearSettingsProvider>().GetGearBox().DebugGearSet(),
              "Gears: 1 [0-71] 2 [50-88] 3 [62-114] 4 [80-152] 5 [107-210] ");
    // The gear is still that of the car before.
    for (const auto& [before, now] : {std::pair(0, 1), {4, 4}, {9, 5}}) {
        Set("Gear", before);
        Hub::StartGame();
        EXPECT_EQ(car->Gear->Value(), now);
    }
}

/// Writes down the shifts, and makes the second an instant one.
struct ShiftDiary : Component {
    std::vector<float> seconds;
    int ups = 0;

    void OnEnabled() override {
        Listen(Hub::OnGearShifting, &ShiftDiary::OnShifting);
        Listen(Hub::OnGearShiftUp, &ShiftDiary::OnUp);
        Listen(AttributesTriggerManager::TriggerAttribute, &ShiftDiary::Help);
    }
    void OnShifting(float /*rpm*/, float duration, bool instant) {
        EXPECT_EQ(instant, ups == 1);
        seconds.push_back(duration);
    }
    void OnUp() { ups++; }
    StaticAttributeTriggerResponse Help(StaticAttributeType type, StaticAttributeTriggerCondition) {
        return {ups == 1 ? type : StaticAttributeType::None};
    }
};

TEST_F(CarTest, ShiftsUpToTheGearOfItsTopSpeed) {
    auto& shifts = SceneObject::New("Diary").AddComponent<ShiftDiary>();
    Start();
    Hold(true);
    for (bool isShifting = false; Clock::Time() < 15;) {
        const float rpm = car->Rpm->Value();
        Play(1.0 / 60);
        if (std::exchange(isShifting, car->IsShifting->Value()) && !isShifting)
            EXPECT_NEAR(car->Rpm->Value(), rpm, 200) << "the needle jumps";
    }
    EXPECT_EQ(shifts.seconds, (std::vector{1, 0.05f}));
    EXPECT_EQ(shifts.ups, 2);
    EXPECT_EQ(car->Gear->Value(), 3);  // of 5: it comes no further than 150 km/h
    EXPECT_EQ(car->RpmNorm->Value(), 1);
    EXPECT_EQ(car->RpmLerpSpeed->Value(), 1);
    Hold(false);
    Play(0.1);
    EXPECT_EQ(car->RpmLerpSpeed->Value(), 10);
    Play(6);
    EXPECT_EQ(car->Gear->Value(), 1);
    EXPECT_EQ(shifts.ups, 2);
}

TEST_F(CarTest, DrivesOnWithWhateverNumbers) {
    // A not-a-number in a parameter would be logged, and the test fail.
    for (float LevelSettings::*number :
         {&LevelSettings::IdleSpeed, &LevelSettings::StaminaBase, &LevelSettings::TopSpeedBase,
          &LevelSettings::AccelerationBase, &LevelSettings::CarTopSpeed, &LevelSettings::GrowthRatio}) {
        const float usual = std::exchange(level.*number, 0);
        Start();
        for (const bool held : {true, false, true}) Hold(held), Play(3);
        level.*number = usual;
    }
}

TEST_F(CarTest, DrivesOnWhileTheRoadIsEmpty) {
    Start();
    Hold(true);
    Play(5);
    builder->ClearAsync().Forget();
    Play(10);
    const double before = Distance();
    Play(1);
    EXPECT_GT(Distance() - before, 20);
    builder->SpawnFirstTrafficSlots().Forget();
    Play(10);
    EXPECT_GT(car->LinearDpn->Value(), 0);
    EXPECT_LT(car->LinearDpn->Value(), 1);
}

}  // namespace

/*
 * Checks the traffic around a car that the tests drive: where slots stand, which of them hold
 * cars, and how both change as the player passes them or grows faster. Build sets the density,
 * starts the asynchronous spawning and plays a second so that it can finish. Drive then moves the
 * player, the slots and the cars between them frame by frame, and ChangeSpeed announces a new top
 * speed. Tests read places as total distance relative to the player, so the seam of the road does
 * not disturb them. ClearAsync must empty the road before another Build.
 */
#include "driving/traffic/TrafficController.h"

#include <algorithm>
#include <cmath>

#include "assets/ProjectBuilder.h"
#include "core/data/settings/NpcSpawnerSO.h"
#include "core/data/settings/TrafficPattern.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Races.h"
#include "driving/DrivingTest.h"
#include "driving/traffic/DummyNpcController.h"
#include "driving/traffic/ICarTrafficView.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"
#include "driving/traffic/NpcIdentifier.h"
#include "platform/random/Random.h"

using namespace Mechanic::Traffic;
namespace Hub = Managers::EventManager;
using Distances = std::vector<double>;
using Indices = std::vector<int>;

/// Traffic around a car that tests drive.
class TrafficTest : public DrivingTest {
protected:
    TrafficTest() {
        player = &Make<Mechanic::Path::PathFollower>("Player");
        player->Initialize();
        Get<Mechanic::Car::ICarContext>("Player").PathFollower = player;
        traffic.TrafficPattern = &pattern;
        Set("TargetSpeed", 200.0f);

        SceneObject& object = SceneObject::New("Traffic");
        dummies = &object.AddComponent<DummyNpcController>();
        controller = &object.AddComponent<TrafficController>();
        controller->dummyNpcController = dummies;
        Hub::OnOvertake.Add(this, &TrafficTest::Overtake);
    }
    // The event lives outside the fixture and would keep a pointer to it after the test.
    ~TrafficTest() override { Hub::OnOvertake.Remove(this, &TrafficTest::Overtake); }

    void Overtake(TrafficSlot* slot) { overtaken.push_back(slot); }

    void Build(int density) {
        level.TrafficDensity = density;
        controller->SpawnFirstTrafficSlots().Forget();
        Play(1);
        Hub::GameStarted = true;
    }
    /// Drives past so many metres of traffic, and to each target ahead as the car would.
    void Drive(double metres) {
        const double slotSpeed = level.IdleSpeed * player->metersPerSecond;
        // The end is counted in the player's own metres. The player does 20 m/s more than the
        // slots, so 20 / (slotSpeed + 20) of the stretch is gained on them.
        for (const double end = player->GetTotalDistanceTravelled() + metres;
             player->GetTotalDistanceTravelled() < end;) {
            player->AddDeltaPosition((slotSpeed + 20) / 60);
            traffic.PathUpdate();
            dummies->PathUpdate();
            // A slot counts as passed once it lies more than 2 m behind the player.
            if (view.GetFirstTrafficSlotDistance(WayType::Front) < -2) view.UpdateFrontGroup();
            Frame::Run(1.0 / 60);
        }
    }
    /// All traffic cars are of one model from now on.
    void SpawnOnly(const char* key) {
        auto& spawner = dynamic_cast<Scriptables::NpcSpawnerSO&>(Get<Interfaces::INpcSpawnerProvider>());
        for (auto& [place, model] : spawner.npcKeys) model = key;
    }
    void ChangeSpeed(float kmh) {
        // The parameter is set before the event, so that whoever handles the event can read the
        // new speed.
        Set("TargetSpeed", kmh);
        Hub::OnReachableTopSpeedChanged();
    }

    double Ahead(const TrafficSlot& slot) const {
        return slot.GetTotalDistanceTravelled() - player->GetTotalDistanceTravelled();
    }
    Distances DistancesOf(const NpcGroup& group) const {
        // Rounded to 0.1 m, so that whole lists can be compared exactly.
        Distances distances;
        for (const TrafficSlot* slot : group.AllSlots)
            distances.push_back(std::round(Ahead(*slot) * 10) / 10);
        return distances;
    }
    static Indices Cars(const NpcGroup& group) {
        Indices cars;
        for (size_t i = 0; i < group.AllSlots.size(); i++) {
            if (group.AllSlots[i]->IsNpcSlot()) cars.push_back(static_cast<int>(i));
        }
        return cars;
    }

    // A copy of one randomly drawn pattern, so that it stays the same for the whole test. The Get
    // calls here rely on the DrivingTest base being constructed before these members.
    const TrafficPattern pattern = *Get<Interfaces::IGameSettingsProvider>().GetRandomTrafficPattern();
    Interfaces::ITrafficSettingsProvider& traffic = Get<Interfaces::ITrafficSettingsProvider>();
    ICarTrafficView& view = Get<ICarTrafficView>("Player");
    Mechanic::Path::PathFollower* player = nullptr;
    DummyNpcController* dummies = nullptr;
    TrafficController* controller = nullptr;
    std::vector<TrafficSlot*> overtaken;
};

TEST_F(TrafficTest, SlotsStandAsFarApartAsTheCarIsFast) {
    // The counts equal the covered length over the distance, rounded, plus one: at 200 km/h 300 /
    // 75.5 gives 4 + 1 ahead, and 150 / 75.5 gives 2 + 1 behind.
    const struct {
        float speed, distance;
        size_t ahead, behind;  // cover 300 m and 150 m
    } cases[] = {{100, 23.6f, 14, 7}, {200, 75.5f, 5, 3}, {300, 114.8f, 4, 2}};
    // In the middle of the road, and with its seam ahead and behind.
    for (const double start : {1000.0, 1850.0, 50.0}) {
        for (const auto& [speed, distance, ahead, behind] : cases) {
            SCOPED_TRACE(testing::Message() << speed << " km/h, from " << start);
            player->SetAbsolutePosition(start);
            Set("TargetSpeed", speed);
            Build(5);
            for (const auto& [group, count, side] : {std::tuple(&traffic.FrontGroup(), ahead, 1),
                                                     std::tuple(&traffic.BackGroup(), behind, -1)}) {
                ASSERT_EQ(group->AllSlots.size(), count);
                // The first slot stands half a distance away and the others follow a whole one
                // apart: 37.8, 113.3, 188.8. The tolerance grows with i because the table's
                // distance is itself rounded.
                for (size_t i = 0; i < count; i++)
                    EXPECT_NEAR(Ahead(*group->AllSlots[i]) * side, distance * (i + 0.5), 0.1 * (i + 1));
            }
            controller->ClearAsync().Forget();
        }
    }
}

TEST_F(TrafficTest, LanesRunOnThroughThePattern) {
    Set("TargetSpeed", 150.0f);
    Build(5);
    const auto indices = [](const NpcGroup& group) {
        Indices found;
        for (const TrafficSlot* slot : group.AllSlots) found.push_back(slot->slotIndex);
        return found;
    };
    // The pattern's length depends on the draw, so the later indices wrap by it; the back group
    // counts down from its end.
    const int end = static_cast<int>(pattern.laneTypes.size());
    EXPECT_EQ(indices(traffic.FrontGroup()), (Indices{0, 1, 2, 3, 4 % end, 5 % end, 6 % end}));
    EXPECT_EQ(indices(traffic.BackGroup()), (Indices{end - 1, end - 2, end - 3, end - 4}));
    Drive(400);
    const Indices later = indices(traffic.FrontGroup());
    for (size_t i = 0; i < later.size(); i++) {
        EXPECT_EQ(later[i], (later[0] + i) % end);
        EXPECT_EQ(traffic.FrontGroup().AllSlots[i]->GetLaneType(), pattern.laneTypes[later[i]].laneType);
    }
}

TEST_F(TrafficTest, CarsSpreadByDensity) {
    Set("TargetSpeed", 170.0f);  // gives six slots
    const Indices all{0, 1, 2, 3, 4, 5};
    // Up to six cars stand in the slots, spread evenly; of eight, two must drive between the slots
    // as dummies.
    const struct {
        int density;
        Indices cars;
        size_t dummies;
    } cases[] = {{0, {}, 0}, {3, {1, 3, 5}, 0}, {6, all, 0}, {8, all, 2}};
    for (const auto& [density, cars, dummyCount] : cases) {
        SCOPED_TRACE(density);
        Build(density);
        EXPECT_EQ(Cars(traffic.FrontGroup()), cars);
        EXPECT_EQ(traffic.DummyGroup().AllSlots.size(), dummyCount);
        controller->ClearAsync().Forget();
    }

    Build(4);
    // Where the fourth car goes is left open. Cars returns ascending indices, which includes
    // needs, as it works on sorted ranges.
    const Indices four = Cars(traffic.FrontGroup());
    EXPECT_EQ(four.size(), 4);
    EXPECT_TRUE(std::ranges::includes(four, Indices{1, 3, 5}));
    level.TrafficDensity = 7;  // as an upgrade does while the car drives
    // The event tops the road up in place: of three missing cars, two go into the empty slots and
    // one becomes a dummy.
    Hub::AddNpcToTraffic();
    EXPECT_EQ(Cars(traffic.FrontGroup()), all);
    EXPECT_EQ(traffic.DummyGroup().AllSlots.size(), 1);
}

TEST_F(TrafficTest, EveryCarIsOvertakenOnce) {
    for (const int density : {0, 2, 5, 8}) {
        SCOPED_TRACE(density);
        Build(density);
        overtaken.clear();
        const double start = player->GetTotalDistanceTravelled();
        const double slotSpeed = level.IdleSpeed * player->metersPerSecond;
        Drive(3 * 2000);
        // The share of the player's metres that is gained on the traffic. Five slots span 75.5 * 5
        // = 377.5 m and have density cars among them. With slots at 16.62 m/s, 6000 m gain about
        // 3277, or 8.7 spans: 43 cars at density 5. At density 0 the tolerance is 0 too, so no
        // overtake may be told.
        const double gained = (player->GetTotalDistanceTravelled() - start) * 20 / (slotSpeed + 20);
        // The first cars stand before empty places, and those between the slots find theirs by chance.
        EXPECT_NEAR(static_cast<double>(overtaken.size()), gained / (75.5 * 5) * density, 1.5 * density);
        EXPECT_EQ(traffic.FrontGroup().AllSlots.size(), 5);
        EXPECT_EQ(traffic.FrontGroup().NpcCount(), std::min(density, 5));
        for (const TrafficSlot* slot : traffic.DummyGroup().AllSlots) EXPECT_FALSE(slot->IsLongVehicle());
        controller->ClearAsync().Forget();
    }
}

TEST_F(TrafficTest, ApproachIsToldFromTheLastCarToTheNext) {
    auto& approach = Get<GenericParameter<float>>("OvertakePositionNormalization");
    Build(5);
    Play(0.1);
    EXPECT_EQ(approach.Value(), 0);
    player->AddDeltaPosition(37.8 * 0.75);
    Play(0.1);
    EXPECT_NEAR(approach.Value(), 0.75, 0.01);
    // With slots at 16.62 m/s, about 21.8 of these 40 m are gained on them. The first slot lay 9.4
    // m ahead, so the car ends 12.4 m into the next 75.5, at about 0.16.
    Drive(40);
    EXPECT_EQ(overtaken.size(), 1);
    EXPECT_LT(approach.Value(), 0.2);
    controller->ClearAsync().Forget();
    EXPECT_EQ(approach.Value(), 0);
}

TEST_F(TrafficTest, RivalsRaceAmongShortCarsOnly) {
    Set("RaceActive", true);
    Set("RaceMode", RaceMode::Rivalry);
    // Twelve cars for seven slots would otherwise leave five dummies; in a rivalry there must be
    // none.
    Build(12);
    for (const NpcGroup* group : {&traffic.FrontGroup(), &traffic.BackGroup()}) {
        EXPECT_EQ(group->AllSlots.size(), 7);  // cover half as much again, on both sides
        for (const TrafficSlot* slot : group->AllSlots) EXPECT_FALSE(slot->IsLongVehicle());
    }
    EXPECT_TRUE(traffic.DummyGroup().AllSlots.empty());

    // The rival drives among the same slots, and passes them by itself.
    auto& rival = Get<ICarTrafficView>("Rival");
    TrafficSlot* first = traffic.FrontGroup().FirstSlot();
    EXPECT_EQ(rival.FrontGroup().FirstSlot(), first);
    // Only the rival's view moves on: the slot goes to its back group, while the shared traffic
    // keeps it in front and no overtake is told.
    rival.UpdateFrontGroup();
    EXPECT_EQ(rival.BackGroup().FirstSlot(), first);
    EXPECT_EQ(rival.FrontGroup().FirstSlot(), traffic.FrontGroup().AllSlots[1]);
    EXPECT_EQ(traffic.FrontGroup().FirstSlot(), first);
    EXPECT_TRUE(overtaken.empty());
    Drive(150);
    EXPECT_EQ(rival.FrontGroup().LeadSlot(), traffic.FrontGroup().LeadSlot());
}

TEST_F(TrafficTest, SlotsAheadMoveWhenTheCarGetsFaster) {
    for (const double start : {1000.0, 1800.0, 1990.0}) {  // the last two with the seam of the road ahead
        SCOPED_TRACE(start);
        player->SetAbsolutePosition(start);
        Set("TargetSpeed", 200.0f);
        Build(8);
        EXPECT_EQ(DistancesOf(traffic.FrontGroup()), (Distances{37.8, 113.3, 188.8, 264.4, 339.9}));

        // The first slot is to stay at 37.8 and the rest to follow 114.8 apart, so the second
        // comes to 152.6.
        ChangeSpeed(300);
        Play(1);
        // What is near stays: the car is on its way there.
        EXPECT_EQ(DistancesOf(traffic.FrontGroup()), (Distances{37.8, 152.6, 267.4, 382.3}));
        EXPECT_EQ(traffic.FrontGroup().NpcCount(), 4);

        // Three changes with no frame between them, so the last must win. The slot at 152.6 stays
        // as well, and seven more follow 23.6 apart: 2 + 7 = 9.
        for (const float speed : {200, 150, 100}) ChangeSpeed(speed);
        Play(1);
        const Distances close = DistancesOf(traffic.FrontGroup());
        ASSERT_EQ(close.size(), 9);
        EXPECT_EQ(close.front(), 37.8);
        EXPECT_NEAR(close.back(), 152.6 + 7 * 23.6, 1);
        EXPECT_EQ(traffic.FrontGroup().NpcCount(), 8);
        controller->ClearAsync().Forget();
    }
}

TEST_F(TrafficTest, SlotsBehindAndTheSpeedOfAllChangeOnlyWhenAsked) {
    Build(8);
    // Without the event nothing moves; ConfigureBackGroup then places the slots anew, the first at
    // half of 114.8 behind the car.
    Set("TargetSpeed", 300.0f);
    EXPECT_EQ(DistancesOf(traffic.BackGroup()), (Distances{-37.8, -113.3, -188.8}));
    traffic.ConfigureBackGroup();
    EXPECT_EQ(DistancesOf(traffic.BackGroup()), (Distances{-57.4, -172.2, -287.1}));
    EXPECT_NEAR(traffic.BackGroup().GetSecondSlotDistance(), -114.8, 0.1);

    traffic.FrontGroup().SetNpcGroupSpeed(100);
    const double ahead = view.GetPlayerToLeadSlotDistance(WayType::Front);
    // The player stands still for this second: slots ahead draw away by 100 * 0.277 = 27.7 m,
    // while those behind keep to 60 km/h and come 16.6 m nearer.
    for (int frame = 0; frame < 60; frame++) Play(1.0 / 60), traffic.PathUpdate();
    EXPECT_NEAR(view.GetPlayerToLeadSlotDistance(WayType::Front) - ahead, 27.7, 0.1);
    EXPECT_NEAR(view.GetFirstTrafficSlotDistance(WayType::Back), 57.4 - 60 * 0.277, 0.1);
}

TEST_F(TrafficTest, AnUpgradeMovesNoCarInView) {
    Build(8);
    // Speeds rise by 4 from 200 to 296. The list must be unchanged right after a step; the drive
    // that follows gives the slots the chance to spread.
    for (float speed = 200; speed < 300; speed += 4) {
        const Distances before = DistancesOf(traffic.FrontGroup());
        ChangeSpeed(speed);
        Play(0.2);
        EXPECT_EQ(DistancesOf(traffic.FrontGroup()), before) << speed;
        Drive(120);
    }
    // Meanwhile the slots have come to stand farther apart, and no more cars drive ahead than before.
    const Distances ahead = DistancesOf(traffic.FrontGroup());
    EXPECT_NEAR(ahead[1] - ahead[0], 112, 5);
    EXPECT_EQ(ahead.size(), 4);
    // Four slots hold at most four cars, so the others must by now be dummies.
    EXPECT_EQ(traffic.FrontGroup().NpcCount() + traffic.DummyGroup().NpcCount(), 8);
}

TEST_F(TrafficTest, AfterAMuchFasterCarTheRoadIsAsBefore) {
    // As when the race car comes for a minute, again and again.
    for (const float speed : {130, 170, 210, 240}) {
        SCOPED_TRACE(speed);
        Set("TargetSpeed", speed);
        Build(10);
        Drive(1000);
        const auto overtakes = [this] {
            overtaken.clear();
            Drive(3000);
            return static_cast<double>(overtaken.size());
        };
        const double before = overtakes();
        for (int use = 0; use < 4; use++) {
            // Begins the fast spells at different points relative to the slots: after 0, 30, 60
            // and 90 m more.
            Drive(use * 30);
            ChangeSpeed(320);
            Drive(2000);
            ChangeSpeed(speed);
            Drive(500);
            EXPECT_NEAR(overtakes() / before, 1, 0.1) << use;
        }
        controller->ClearAsync().Forget();
    }
}

TEST_F(TrafficTest, ClearEndsWhatStillRuns) {
    Build(8);
    const auto clearIsLast = [this] {
        // Three frames leave the work half done, so the clearing meets slots still being made; the
        // speed change after it must not bring them back.
        for (int i = 0; i < 3; i++) Frame::Run(1.0 / 60);
        controller->ClearAsync().Forget();
        ChangeSpeed(150);  // comes too late
        Play(1);
        EXPECT_TRUE(World::FindAll<TrafficSlot>().empty());
        EXPECT_TRUE(World::FindAll<NpcIdentifier>().empty());
        EXPECT_TRUE(traffic.FrontGroup().AllSlots.empty());
    };
    ChangeSpeed(100);  // makes new slots, one a frame
    clearIsLast();

    LogCapture log;
    controller->SpawnFirstTrafficSlots().Forget();
    clearIsLast();
    EXPECT_EQ(log.Count("SpawnFirstTrafficSlots was canceled.", LogLevel::Warning), 1);

    Build(5);
    ChangeSpeed(300);
    Play(1);
    // clearIsLast left the speed at 150, so the slots began 52.1 apart. This time the first two
    // are near enough to stay, and the others follow from 78.1 in steps of 114.8.
    EXPECT_EQ(DistancesOf(traffic.FrontGroup()), (Distances{26, 78.1, 193, 307.8}));

    World::DestroyNow(World::FindObject("Road"));  // a new one comes, and a boost ends meanwhile
    // With the road gone, the change must still bring slots beyond the present four and log no
    // error.
    ChangeSpeed(100);
    Play(1);
    EXPECT_EQ(log.Count("", LogLevel::Error), 0);
    EXPECT_GT(traffic.FrontGroup().AllSlots.size(), 4);
}

TEST_F(TrafficTest, MissingModelsLeaveTheSlotsEmpty) {
    LogCapture log;
    SpawnOnly("NpcNone");
    Build(5);
    EXPECT_EQ(traffic.FrontGroup().AllSlots.size(), 5);
    // A model that cannot be had costs the slot its car, not its place.
    EXPECT_EQ(traffic.FrontGroup().NpcCount(), 0);
    EXPECT_GE(log.Count("NpcNone", LogLevel::Error), 5);
    controller->ClearAsync().Forget();

    // Without the containers the spawning fails as a whole, which is logged once and not slot by
    // slot.
    Get<ProjectBuilder>().gameAssets->objectPoolContainers.clear();
    Build(5);
    EXPECT_EQ(log.Count("Unexpected error in SpawnFirstTrafficSlots: "), 1);
}

TEST_F(TrafficTest, CarsBetweenTheSlotsFindTheirPlaces) {
    Build(0);
    TrafficSlot& slot = *traffic.FrontGroup().FirstSlot();
    SpawnOnly("NpcHatchback");  // 3.9 m long
    slot.SpawnNpcAtSlot(false);
    const SafeSlotData step{.safeLaneType = LaneType::Lane3}, longStep{LaneType::Lane3, 0, 0, true};
    // Places beyond the car divide the stretch from its nose, 3.9 / 2 = 1.95 m, to the next slot
    // evenly: at spacing 100 a step is 98.05 / 4 = 24.5, giving 26.5, 51 and 75.5, and at 30 a
    // single place at 16 is left. The second and third places lie before and behind the car in its
    // own lane, and 30 m leaves no room for them. With longStep the even steps start about 35.4 m
    // out.
    const struct {
        float spacing;
        const SafeSlotData& step;
        Distances places;
    } cases[] = {{100, step, {26.5, 15.3, -15.3, 51, 75.5}},
                 {100, longStep, {51.5, 15.3, -15.3, 67.6, 83.8}},
                 {64, step, {22.6, 10.5, -10.5, 43.3}},
                 {38, step, {20, 7, -7}},
                 {30, step, {16}}};
    for (const auto& [spacing, way, places] : cases) {
        SCOPED_TRACE(spacing);
        DummySlotConfig config(slot, spacing, way);
        Distances found;
        while (const auto place = config.AddNpc()) {
            found.push_back(std::round((place->distance - slot.GetTotalDistanceTravelled()) * 10) / 10);
            const bool beside = found.size() == 2 || found.size() == 3;
            EXPECT_EQ(place->lane, beside ? slot.GetLaneType() : LaneType::Lane3);
        }
        EXPECT_EQ(found, places);
    }
}

TEST_F(TrafficTest, TargetsLieJustAheadOfTheCarToPass) {
    Build(0);
    TrafficSlot& slot = *traffic.FrontGroup().FirstSlot();
    const struct {
        const char* model;
        float least, most;
    } cases[] = {{"", 1.25f, 2.5f}, {"NpcHatchback", 0.97f, 1.95f}, {"NpcTruck", 1.8f, 2.7f}};
    for (const auto& [model, least, most] : cases) {
        SCOPED_TRACE(model);
        if (*model) {
            SpawnOnly(model);
            slot.SpawnNpcAtSlot(true);
        }
        // The offset varies between calls, so fifty results are held against the bounds. For the
        // hatchback these are about half and all of its half length, 1.95 m.
        for (int i = 0; i < 50; i++) {
            const auto target = view.GetFirstSlotPathProperties();
            EXPECT_EQ(target->absolutePosition, slot.GetAbsolutePosition());
            EXPECT_GE(target->absolutePositionOffset, least);
            EXPECT_LE(target->absolutePositionOffset, most);
        }
        slot.RemoveNpcFromSlot();
    }
    controller->ClearAsync().Forget();
    // Without a slot ahead there is no target, and callers must be ready for an empty result.
    EXPECT_FALSE(view.GetFirstSlotPathProperties());
}

/*
 * Asks the settings providers for lanes, traffic, experiment values, seen flags and gear timing,
 * and compares the answers with fixed numbers or with what the content answered before. The
 * fixture hooks one function into the remote value event, so a test plays the remote service by
 * writing a name and a value into two globals before it asks. Other inputs go in as named
 * parameters through Set or as a hub handler. Handlers are added and removed in pairs, because the
 * hub is global and outlives a test.
 */
#include "core/DataTest.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/data/settings/TrafficPattern.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Drivers.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Upgrades.h"

namespace Hub = Managers::EventManager;
using Scriptables::GameLoopSettingsSO;

namespace {

std::string remoteName, remoteValue;
// Only one name has a value at a time and all others get an empty text, so setting a new name also
// withdraws the one before.
std::string RemoteValue(std::string_view name) { return name == remoteName ? remoteValue : ""; }

struct GameSettings : DataTest {
    GameSettings() { PipwhistleAPI::GetRemoteValue.Add(RemoteValue); }
    ~GameSettings() override { PipwhistleAPI::GetRemoteValue.Remove(RemoteValue); }
    Interfaces::IGameSettingsProvider& settings = Get<Interfaces::IGameSettingsProvider>();
};

}  // namespace

TEST_F(GameSettings, ContentHasARoadToDriveOn) {
    // Lanes must run strictly from left to right. A lane without an entry answers 0, so two
    // missing ones would be equal and fail here.
    float last = -10;
    for (LaneType lane : {LaneType::OutOfLaneLeft, LaneType::Lane1, LaneType::Lane2, LaneType::Lane3,
                          LaneType::OutOfLaneRight}) {
        EXPECT_GT(settings.GetLanePosition(lane), last);
        last = settings.GetLanePosition(lane);
    }
    for (int i = 0; i < 10; i++) {
        const TrafficPattern& pattern = *settings.GetRandomTrafficPattern();
        EXPECT_EQ(pattern.safeLaneTypes.size(), pattern.laneTypes.size());
    }
    LogCapture log;
    EXPECT_EQ(settings.GetLanePosition(static_cast<LaneType>(9)), 0);
    EXPECT_EQ(log.Count("Lane Position not found for "), 1);
}

TEST_F(GameSettings, ExperimentsDecideAboutInvestorsAndTheIncomeBoost) {
    // Read before the experiment has a remote value, so these are the content's own numbers. The
    // unknown group DEF must fall back to them.
    const float authoredMultiplier = settings.GetInvestorMoneyMultiplier();
    const float authoredTime = settings.GetInvestorOfferTime();
    const struct {
        const char* group;
        float multiplier, seconds;
    } groups[] = {{"A", 26, 120}, {"B", 26, 60},  {"C", 13, 60},
                  {"D", 13, 120}, {"E", 26, 180}, {"DEF", authoredMultiplier, authoredTime}};
    remoteName = "investorMoneyAmountAb";
    for (const auto& [group, multiplier, seconds] : groups) {
        remoteValue = std::string("INVESTORMONEYAMOUNT_") + group;
        EXPECT_EQ(settings.GetInvestorMoneyMultiplier(), multiplier) << group;
        EXPECT_EQ(settings.GetInvestorOfferTime(), seconds) << group;
    }

    // The remote name is still that of the investors here, so the boost gives its default of 1.5;
    // "120" then raises the first number to 2 and leaves the second.
    EXPECT_EQ(settings.GetIncomeBoostData(), std::pair(1.5f, 2.0f));
    remoteName = "rwAdDurationTime", remoteValue = "120";
    EXPECT_EQ(settings.GetIncomeBoostData(), std::pair(2.0f, 2.0f));

    remoteName = "chestTierAb", remoteValue = "CHESTTIER_B";
    EXPECT_TRUE(settings.ChestTierB() && !settings.ChestTierA());
}

TEST_F(GameSettings, OnlyRacesAgainstARivalGoWithoutStamina) {
    for (RaceMode mode : {RaceMode::None, RaceMode::TimeAgainst, RaceMode::Rivalry}) {
        Set("RaceMode", mode);
        EXPECT_EQ(settings.RaceMechanicsWithoutStamina(), mode == RaceMode::Rivalry);
    }
}

TEST_F(GameSettings, WhatWasSeenOnceStaysSeen) {
    auto& loop = Get<GameLoopSettingsSO>();
    EXPECT_FALSE(loop.IsLaunchedBefore() || loop.GarageOpenedBefore() || loop.ArcadeGarageOpenedBefore());
    loop.SetGarageOpenedBefore(true);
    EXPECT_TRUE(loop.GarageOpenedBefore());
    EXPECT_FALSE(loop.IsLaunchedBefore() || loop.ArcadeGarageOpenedBefore());

    // The call flips the launched flag instead of just setting it: the first call turns it on, the
    // second off again.
    settings.DisableTutorial();
    EXPECT_TRUE(loop.IsLaunchedBefore());
    settings.DisableTutorial();
    EXPECT_FALSE(loop.IsLaunchedBefore());
    loop.SetIsLaunchedBefore(true);
    EXPECT_TRUE(loop.IsLaunchedBefore());
}

namespace {
float ShiftSpeed(DriverUpgradeType type) { return type == DriverUpgradeType::ShiftSpeed ? 0.7f : 1; }
}  // namespace

TEST_F(GameSettings, DriversLearnToShiftFaster) {
    auto& gears = Get<Interfaces::IGearSettingsProvider>();
    EXPECT_EQ(gears.GetGearShiftUpInterval(), 1);
    Hub::GetDriverUpgradeMultiplier.Add(ShiftSpeed);
    EXPECT_EQ(gears.GetGearShiftUpInterval(), 0.7f);
    Hub::GetDriverUpgradeMultiplier.Remove(ShiftSpeed);
}

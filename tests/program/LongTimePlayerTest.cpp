/*
 * Starts the game with the stored data of a player who has come far, and checks what it makes of
 * them: money, levels, tunings, lessons in the hall, a weekend event and tokens. The expected
 * numbers belong to that stored player and change with him. Where a test visits a place twice or
 * restarts, it shows that a gift isn't given again and that what was gained is kept.
 */
#include "LongTimePlayer.h"

#include "LiveEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "hall/HallDoor.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

/// A record that can't be read is a logged error, and so a failure.
TEST_F(LongTimePlayerTest, FindsAllThatHeHad) {
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetHardCurrency(), 2171);
    EXPECT_GE(Hub::GetSoftCurrency(), 33811);
    const auto& level = *Container::Root().Find<Interfaces::ICurrentLevelProvider>();
    EXPECT_EQ(level.GetCurrentLevelID(), 14);
    EXPECT_EQ(level.GetReachedMaxLevelID(), 24);
    EXPECT_GT(Container::Root().Find<Interfaces::ICarModificationProvider>()->CompletedTuningsCount(), 0);
    using enum ScreenType;
    // No expectation stands in this loop: to open a screen is the check, by the errors that it may
    // log.
    for (const ScreenType screen :
         {Garage, DriverScreen, CardUpgradeScreen, CollectionBookScreen, LearnedPerks, SevenDayChallenge,
          DailyMission, DungeonMenu, Shop, RaceRivalPopup, PlayerUpgrade, DriverUpgrade, Hall, Idle}) {
        Hub::ChangeScreen(screen);
        Play(1);
    }
}

TEST_F(LongTimePlayerTest, HasLessonsInTheHallForAllThatHeHasTuned) {
    PlayToTheRoad();
    // The reference stays on the parameter itself, so each expectation below reads its present
    // value.
    const auto& wrenches = *Container::Root().Find<GenericParameter<double>>("ArcadeWrenchCount");
    EXPECT_EQ(wrenches.Value(), 0);  // he has a customer's car before him
    // The second visit has to find the same 621: wrenches granted anew on top of the old ones
    // would make 1242.
    for (int visit = 0; visit < 2; visit++) {
        Container::Root().Find<HallDoor>()->Enter();
        Play(10);
        EXPECT_EQ(wrenches.Value(), 621);  // of all steps
        Container::Root().Find<HallDoor>()->Leave();
        Play(10);
    }
}

/// He left it with 173 of its money, under the number of his customer's car in those days. If that was an
/// earlier weekend, the cars that he has now stay.
TEST_F(LongTimePlayerTest, FindsHisWeekendAgain) {
    date = NextWeekendOf(EventTypes::TokyoStreets, date);
    for (const bool isEarlierOne : {false, true}) {
        // The folder is filled between End and Start, so no running game writes over it, and the
        // second round inherits nothing from the first.
        End();
        StoreLongTimePlayer(folder);
        Start();
        PlayToTheRoad();
        Play(2);
        // The key comes from the running event, so the game has to be started before the weekend's
        // record can be changed.
        const std::string key = Get<Events::CurrentEvent>().event->UniqueKey;
        // Loaded, changed and saved, so that the record's other fields stay as they were.
        auto weekend = SaveSystem::Load<WeekendEventSerializedData>(key);
        weekend.IsEventStartedBefore = true;
        SaveSystem::Save(key, weekend);
        if (isEarlierOne) {
            Preferences::Set("Progress1EC_J001_Variant1", 90);
            Preferences::Set("SoftCurrency1EC_J001_Variant1", 80);
        } else {
            Hub::WeekendEventLoaded = true;  // only there it counts
            QuestSystem::QuestEventManager::ResetProgress(ProgressUseType::Event,
                                                          ProgressType::UpgradeAcceleration, 3, true, 1);
            Hub::WeekendEventLoaded = false;
        }
        Get<GenericParameter<int>>("CustomerGarageLevelID").SetValue(15);  // he has delivered that car
        for (int visit = 0; visit < 2; visit++) {
            Hub::ChangeScreen(ScreenType::EventPopup);
            Play(1);
            EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
            Play(5);
            // The 100 added below must survive the restart: an earlier weekend shows 80 and then
            // 180, the same one 173.85 and then 273.85.
            EXPECT_NEAR(Hub::GetSoftCurrency(), (isEarlierOne ? 80 : 173.85) + visit * 100, 0.01);
            EXPECT_EQ(Get<GenericParameter<int>>("TopSpeedUpgradeLevel").Value(), isEarlierOne ? 1 : 5);
            EXPECT_GT(Get<Interfaces::ICarModificationProvider>().CompletedTuningsCount(), 0);
            Hub::AddSoftCurrency(100);
            Restart();
            PlayToTheRoad();
            Play(2);
        }
    }
}

TEST_F(LongTimePlayerTest, GetsTheTokensOfHisOldWinsOnce) {
    PlayToTheRoad();
    const double tokens = Hub::GetDriverToken();
    // Without this lower bound the equality below would hold for a player with no tokens at all.
    EXPECT_GT(tokens, 1000);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetDriverToken(), tokens);
}

}  // namespace

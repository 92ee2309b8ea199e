#include "LongTimePlayer.h"

#include "LiveEvent.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "hall/HallDoor.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;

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
    for (const ScreenType screen :
         {Garage, DriverScreen, CardUpgradeScreen, CollectionBookScreen, LearnedPerks, SevenDayChallenge,
          DailyMission, DungeonMenu, Shop, RaceRivalPopup, PlayerUpgrade, DriverUpgrade, Hall, Idle}) {
        Hub::ChangeScreen(screen);
        Play(1);
    }
}

TEST_F(LongTimePlayerTest, HasLessonsInTheHallForAllThatHeHasTuned) {
    PlayToTheRoad();
    const auto& wrenches = *Container::Root().Find<GenericParameter<double>>("ArcadeWrenchCount");
    EXPECT_EQ(wrenches.Value(), 0);  // he has a customer's car before him
    for (int visit = 0; visit < 2; visit++) {
        Container::Root().Find<HallDoor>()->Enter();
        Play(10);
        EXPECT_EQ(wrenches.Value(), 621);  // of all steps
        Container::Root().Find<HallDoor>()->Leave();
        Play(10);
    }
}

/// He left it with 173 of its money, under the number of his customer's car in those days.
TEST_F(LongTimePlayerTest, FindsHisWeekendAgain) {
    PlayToTheRoad();
    const ActiveEventInstance tokyo{.EventType = EventTypes::TokyoStreets};
    RunEvent(&tokyo);
    Container::Root().Find<GenericParameter<int>>("CurrentEventCarId")->SetValue(1);
    Hub::WeekendEventLoaded = true;
    Hub::BuildWeekendEvent();
    Play(5);
    EXPECT_EQ(Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetCurrentLevelID(), 1);
    EXPECT_NEAR(Hub::GetSoftCurrency(), 173.85, 0.01);
    EXPECT_EQ(Container::Root().Find<GenericParameter<int>>("TopSpeedUpgradeLevel")->Value(), 5);
}

TEST_F(LongTimePlayerTest, GetsTheTokensOfHisOldWinsOnce) {
    PlayToTheRoad();
    const double tokens = Hub::GetDriverToken();
    EXPECT_GT(tokens, 1000);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetDriverToken(), tokens);
}

}  // namespace

#include "GameTest.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/levels/RivalRaces.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"
#include "races/entry/RivalRaces.h"

namespace Hub = Managers::EventManager;

namespace {

template <class T>
T& Get(const char* id = "") {
    return *Container::Root().Find<T>(id);
}
auto& Rivals() { return Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>(); }
auto& Level() { return Get<GenericParameter<int>>("CurrentLevelID"); }

int built = 0;
void NoteBuilt() { built++; }

struct RivalLadderTest : GameTest {
    RivalLadderTest() {
        PlayToTheRoad();
        Hub::CompleteSpesificTutorial(TutorialType::RivalRaceButton);
        Play(0.5);
    }
    /// As won races do.
    static void Win(int races) {
        for (; races > 0; races--) {
            const RaceRivalData* race = Rivals().GetAvailableFunnelData();
            race->MarkAsCompleted(GarageOf(race->PlayerCarID) + 1, LevelMode::MainFunnel);
        }
    }
    void Press(const char* button) {
        EXPECT_TRUE(Taps::Press(Find(button))) << button;
        Play(0.5);
    }
};

TEST_F(RivalLadderTest, AStrongerRivalIsRacedAfterAWarning) {
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(24);
    Win(47);
    Hub::BuildRace.RemoveAll();  // the world stays as it is
    Hub::BuildRace.Add(NoteBuilt);
    built = 0;

    Press("Idle/Panel/RivalButton");
    EXPECT_EQ(Level().Value(), 1);
    const int power = Hub::GetCarRating();  // of the best car, which isn't the current one
    const int needed = Rivals().GetAvailableFunnelData()->RaceDifficulty;
    EXPECT_LT(power, needed);
    Press("RaceRivalPopup/Panel/Bottom/Race");
    EXPECT_EQ(built, 0);
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Own/Power"), std::to_string(power));
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Rival/Power"), std::to_string(needed));

    Press("RivalRaceRatingWarning/Panel/Race");
    EXPECT_EQ(built, 1);
    EXPECT_EQ(Level().Value(), 24);
    EXPECT_EQ(Get<GenericParameter<RaceMode>>("RaceMode").Value(), RaceMode::Rivalry);
    EXPECT_EQ(Get<Interfaces::ILevelSettingsProvider>().GetCarRating(), power);
    Get<Race::Rival::RivalRaces>().Leave();
    EXPECT_EQ(Level().Value(), 1);
}

TEST_F(RivalLadderTest, WhoHasBeatenARivalSeesTheNextOnce) {
    Win(1);
    Get<Race::Rival::RivalRaces>().Enter(*Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData());
    Play(6);
    Get<GenericParameter<bool>>("RivalRaceCompleteAnimation").SetValue(true);  // as the win screen does
    Get<Race::Rival::RivalRaces>().Leave();
    Play(6);
    EXPECT_EQ(TextOf("RaceRivalPopup/Panel/List/Content/Race2/Next/Race"), "RACE 2");
    Press("RaceRivalPopup/Panel/Close");
    Hub::StartIdleWithNewCar();
    Play(6);
    EXPECT_FALSE(World::FindObject("RaceRivalPopup"));
}

TEST_F(RivalLadderTest, TheRewardOfALadderIsPaidOnce) {
    Win(16);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(2);
    const double gold = Hub::GetHardCurrency();
    const SceneObject& claim = Find("RivalRaceLeagueRewardsPopup/Panel/Claim");
    EXPECT_EQ(TextOf("RivalRaceLeagueRewardsPopup/Panel/League"), "BRONZE GARAGE");
    claim.GetComponent<Button>()->onClick();
    claim.GetComponent<Button>()->onClick();
    Play(1.0 / 60);  // killed now, the game has it all the same
    Restart();
    PlayToTheRoad();
    Play(3);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 100);
    EXPECT_FALSE(World::FindObject("RivalRaceLeagueRewardsPopup"));
}

}  // namespace

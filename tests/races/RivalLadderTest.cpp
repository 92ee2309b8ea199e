/*
 * Tests the rival ladder as a player meets it: the button on the idle screen, the ladder in its
 * three layouts, the warning before a stronger rival, the race entry and the reward popup. Wins
 * are written straight into the ladder's data, after which a screen is opened and its objects are
 * looked up by path. Tests that only need to know whether a race would start replace the listeners
 * of the build event with a counter. The others let the race be built and then leave it or restart
 * the game.
 */
#include "GameTest.h"
#include "assets/ProjectBuilder.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/levels/RivalRaces.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/data/settings/ScreenDataSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/effects/CarAssembly.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "races/entry/RivalRaces.h"
#include "races/ladder/RivalFunnelSO.h"
#include "races/ladder/ScrollSnapCarousel.h"
#include "races/rival/car/CarPartReferenceHolder.h"

namespace Hub = Managers::EventManager;
using RaceMechanics::Scripts::Car::RivalOutfit;

namespace {

auto& Rivals() { return Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>(); }
auto& Level() { return Get<GenericParameter<int>>("CurrentLevelID"); }

// Counts the requests to build a race since the last CountRaces(). It is global because the
// listener is a plain function.
int built = 0;
void NoteBuilt() { built++; }

struct RivalLadderTest : GameTest {
    RivalLadderTest() {
        PlayToTheRoad();
        // The tutorial of the rival button counts as done, so that the tests can use the button at
        // once. The idle screen is then loaded afresh to take notice of it.
        Hub::CompleteSpesificTutorial(TutorialType::RivalRaceButton);
        Hub::CleanLoadedScreens();
        Hub::ChangeScreen(ScreenType::Idle);  // whose buttons ask only as it begins
        Play(0.5);
    }
    /// As won races do.
    static void Win(int races) {
        // Needs at least that many races left on the ladder, as the next one is used without a
        // check.
        for (; races > 0; races--) {
            const RaceRivalData* race = Rivals().GetAvailableFunnelData();
            race->MarkAsCompleted(GarageOf(race->PlayerCarID) + 1, LevelMode::MainFunnel);
        }
    }
    /// The ladder as designers can have it, too.
    void OpenAs(const char* screen) {
        // Puts another layout behind the same screen type. Loaded screens are dropped first, and
        // the way leads through Idle, so that the ladder is opened anew even if it was already
        // showing.
        Hub::CleanLoadedScreens();
        Assets::Load<Scriptables::ScreenDataSO>("GameSettings/Screens/Default")
            ->screenKeys[ScreenType::RaceRivalPopup] = screen;
        Hub::ChangeScreen(ScreenType::Idle);
        Hub::ChangeScreen(ScreenType::RaceRivalPopup);
        Play(1);
    }
    static void CountRaces() {
        // Takes away every listener, so this must come before the race is asked for. After it a
        // race never gets built in this test, and only the counter tells that one would have been.
        Hub::BuildRace.RemoveAll();  // the world stays as it is
        Hub::BuildRace.Add(NoteBuilt);
        built = 0;
    }
    void Press(const char* button) {
        // Fails with the button's path if it can't be pressed, then gives the screens half a
        // second to react.
        EXPECT_TRUE(Taps::Press(Find(button))) << button;
        Play(0.5);
    }
};

TEST_F(RivalLadderTest, AStrongerRivalIsRacedAfterAWarning) {
    // With 47 wins the last race of the main ladder is next. All levels are reached, yet the
    // current one is still 1, so the best car and the current car differ.
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(24);
    Win(47);
    CountRaces();
    Press("Idle/Panel/RivalButton");
    EXPECT_EQ(Level().Value(), 1);
    const int power = Hub::GetCarRating();  // of the best car, which isn't the current one
    const int needed = Rivals().GetAvailableFunnelData()->RaceDifficulty;
    EXPECT_LT(power, needed);
    Press("RaceRivalPopup/Panel/Bottom/Race");
    // The first press builds nothing. It opens the warning, which shows both ratings, and only the
    // button there starts the race.
    EXPECT_EQ(built, 0);
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Own/Power"), std::to_string(power));
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Rival/Power"), std::to_string(needed));

    Press("RivalRaceRatingWarning/Panel/Race");
    EXPECT_EQ(built, 1);
    // Entering the race switches to the level of the best car, and Leave() brings back level 1.
    EXPECT_EQ(Level().Value(), 24);
    EXPECT_EQ(Get<GenericParameter<RaceMode>>("RaceMode").Value(), RaceMode::Rivalry);
    EXPECT_EQ(Get<Interfaces::ILevelSettingsProvider>().GetCarRating(), power);
    Get<Race::Rival::RivalRaces>().Leave();
    EXPECT_EQ(Level().Value(), 1);
}

// In what his clan wears: it is the catalogue of that car which says what this is.
TEST_F(RivalLadderTest, ARivalComesInTheCarOfHisCardWithPaintAndRimsOfHisOwn) {
    const auto looks = Assets::Load<Scriptables::CarSpriteHolderSO>("GameSettings/CarSpriteHolder");
    // Goes through every rival that has a picture, so a new one is covered as soon as it is in the
    // holder. The icon must match both the model in the prefab and the car type named by the
    // outfit.
    for (const auto& [rival, sprite] : looks->rivalSprites) {
        const auto [container, asset] = Generated::PlayerCarKeysHolder::GetRivaKeys(rival);
        SceneObject& car = *ProjectBuilder::GetGameAsset(container, asset);
        const LevelData& worn = car.GetComponentInChildren<RivalOutfit>(true)->level;
        EXPECT_EQ(sprite.icon, car.GetComponentInChildren<CarAssembly>(true)->model->Key()) << asset;
        EXPECT_EQ(sprite.icon, "cars/" + std::string(NameOf(worn.CarType))) << asset;
        auto& catalogue =
            *Get<Interfaces::ICarModificationProvider>().GetSelectedCarCustomization(worn.CarType);
        // Both paints are looked up under the variant the rival wears. A variant unknown to that
        // car's catalogue would give nothing here.
        for (const auto kind : {CustomizationType::BodyPaint, CustomizationType::WheelPaint})
            EXPECT_TRUE(catalogue.GetCustomizationByType(kind)->GetRandomItem(worn.CarVariantType))
                << asset << NameOf(kind);
    }
}

TEST_F(RivalLadderTest, WithANewCarItStillWarnsForTheCarOfTheRace) {
    Win(5);  // the sixth is raced with the third car
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(4);
    Level().SetValue(3);
    // Taken before the ladder is opened, while the new car still counts. The rating read after the
    // press must differ from it, as by then the car of the race is the one that is compared.
    const int newCar = Get<Race::Rival::RivalRaces>().Power();
    EXPECT_LT(newCar, Rivals().GetAvailableFunnelData()->RaceDifficulty);
    CountRaces();
    Hub::ChangeScreen(ScreenType::RaceRivalPopup);
    Press("RaceRivalPopup/Panel/Bottom/Race");
    const int power = Get<Interfaces::ILevelSettingsProvider>().GetCarRating();
    EXPECT_NE(power, newCar);
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Own/Power"), std::to_string(power));

    // Upgrading instead of racing leaves the ladder. With top speed at 30 the car is strong
    // enough, so the next press builds the race without a warning.
    Press("RivalRaceRatingWarning/Panel/Upgrade");
    Get<GenericParameter<int>>("TopSpeedUpgradeLevel").SetValue(30);
    Hub::ChangeScreen(ScreenType::RaceRivalPopup);
    Press("RaceRivalPopup/Panel/Bottom/Race");
    EXPECT_EQ(built, 1);
}

TEST_F(RivalLadderTest, TheBadgeOnTheWayThereWaitsForTheNextCar) {
    const auto isMarked = [] {
        // The badge is brought up to date by the upgrade event, so it is sent before each look.
        Hub::OnUpgraded();
        return World::FindObject("Idle/Panel/RivalButton/Notification") != nullptr;
    };
    EXPECT_TRUE(isMarked());
    Win(2);
    // Two wins make the third race the next one, and that one needs a car he hasn't reached. Even
    // a large upgrade doesn't bring the badge back; reaching level 2 does.
    Get<GenericParameter<int>>("TopSpeedUpgradeLevel").SetValue(50);
    EXPECT_FALSE(isMarked());
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(2);
    EXPECT_TRUE(isMarked());
}

TEST_F(RivalLadderTest, OnlyTheGaragesRacesAskForACarOfTheirOwn) {
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(24);
    // Opens the ladder again on each call, because the rows are to be those of the mode set just
    // before.
    const auto namesCar = [] {
        Hub::ChangeScreen(ScreenType::RaceRivalPopup);
        return World::FindObject("RaceRivalPopup/Panel/List/Content/Race3/Lock/Car") != nullptr;
    };
    EXPECT_TRUE(namesCar());
    // The main ladder has to be won in full, or the customer mode would go on showing its races.
    Win(48);
    Get<GenericParameter<LevelMode>>("LevelMode").SetValue(LevelMode::CustomerGarage);
    EXPECT_FALSE(namesCar());
    // The row is still locked. Only the name of a car is missing from it.
    EXPECT_TRUE(World::FindObject("RaceRivalPopup/Panel/List/Content/Race3/Lock"));
}

TEST_F(RivalLadderTest, EachRaceOfALongLeagueCanBeDriven) {
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(24);
    Win(48);
    Get<GenericParameter<LevelMode>>("LevelMode").SetValue(LevelMode::CustomerGarage);
    // Makes the first customer league 24 races long, more than the sixteen of a main garage. The
    // interface has no way to set this, so the cast reaches for the class behind it.
    dynamic_cast<Race::RivalFunnel::RivalFunnelSO&>(Rivals()).contractGarageTier1RaceCount = 24;
    // Wins 23 races, which leaves the 24th as the one to enter.
    for (int race = 1; race < 24; race++) Rivals().MarkAsWon(Rivals().GetAvailableFunnelData());
    CountRaces();
    Hub::ChangeScreen(ScreenType::RaceRivalPopup);
    Play(0.5);
    Hub::EnterRivalRace();
    // Either answer will do: the race is built at once, or the warning comes first because the
    // rival is stronger.
    EXPECT_TRUE(built || World::FindObject("RivalRaceRatingWarning"));
}

TEST_F(RivalLadderTest, WhoHasBeatenARivalSeesTheNextOnce) {
    Win(1);
    // Really enters a race, so that Leave() has something to come back from. With the flag set in
    // between, the return to the road opens the ladder by itself.
    Get<Race::Rival::RivalRaces>().Enter(*Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData());
    Play(6);
    Get<GenericParameter<bool>>("RivalRaceCompleteAnimation").SetValue(true);  // as the win screen does
    Get<Race::Rival::RivalRaces>().Leave();
    Play(6);
    EXPECT_EQ(TextOf("RaceRivalPopup/Panel/List/Content/Race2/Next/Race"), "RACE 2");
    Press("RaceRivalPopup/Panel/Close");
    // Comes to the idle screen once more, now without a fresh win, and the ladder must stay
    // closed.
    Hub::StartIdleWithNewCar();
    Play(6);
    EXPECT_FALSE(World::FindObject("RaceRivalPopup"));
}

TEST_F(RivalLadderTest, AGameThatEndsInARaceGoesOnWhereThePlayerWas) {
    // Runs once for each mode, because entering a race puts level 5 in place of the player's own
    // and the restart has to bring back level and mode together.
    for (const LevelMode mode : {LevelMode::MainFunnel, LevelMode::CustomerGarage}) {
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(24);
        Get<GenericParameter<LevelMode>>("LevelMode").SetValue(mode);
        const int level = Level().Value();
        Get<Race::Rival::RivalRaces>().Enter(
            *Get<Interfaces::ILevelDatabaseProvider>().GetLevelDataByIDFromMainFunnel(5));
        Play(6);
        EXPECT_EQ(Level().Value(), 5);
        // The race is never left in the regular way, so what was there before it must come out of
        // the save.
        Restart();
        PlayToTheRoad();
        EXPECT_EQ(Level().Value(), level);
        EXPECT_EQ(Get<GenericParameter<LevelMode>>("LevelMode").Value(), mode);
    }
}

TEST_F(RivalLadderTest, AWeekendEventHasItsOwn) {
    // The game of the fixture runs on an ordinary date. It is ended and started again on a
    // weekend, and the tutorial is completed anew for this second game.
    End();
    date = DateTime(2026, 3, 7, 12);  // a Saturday
    Start();
    PlayToTheRoad();
    Hub::CompleteSpesificTutorial(TutorialType::RivalRaceButton);
    Play(1);
    Hub::ChangeScreen(ScreenType::EventPopup);  // which begins the event
    Play(1);
    Hub::WeekendEventLoaded = true;
    Hub::BuildWeekendEvent();
    Play(8);
    Press("Idle/Panel/RivalButton");
    EXPECT_EQ(TextOf("RaceRivalPopup/Panel/List/Content/Here/Garage"), "EVENT GARAGE");
    // Noted before the race, to see that leaving it leads back to the same level, with the event
    // still loaded.
    const int level = Level().Value();
    Press("RaceRivalPopup/Panel/Bottom/Race");
    Play(8);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::RaceScreenMechanics);
    Get<Race::Rival::RivalRaces>().Leave();
    Play(8);
    EXPECT_TRUE(Hub::WeekendEventLoaded);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    EXPECT_EQ(Level().Value(), level);
}

TEST_F(RivalLadderTest, ItCanBePagesWhichAskForTheCar) {
    CountRaces();
    OpenAs("RaceRivalPages");
    const Button& enter = *Find("RaceRivalPages/Panel/Race").GetComponent<Button>();
    // A page wants the player to choose the car first; until "Own" is pressed the race button is
    // dead.
    EXPECT_FALSE(enter.IsInteractable());
    Press("RaceRivalPages/Panel/Pages/Content/Race1/Own");
    EXPECT_TRUE(enter.IsInteractable());

    auto& pages = *Find("RaceRivalPages/Panel/Pages").GetComponent<ScrollSnapCarousel>();
    // Moves the content by hand between the two drag events and gives it a second to settle. A
    // negative way pulls the next page in. The result counts from 0, while the pages are named
    // from 1.
    const auto drag = [&](float way) {
        pages.OnBeginDrag({});
        pages.content->SetAnchoredPosition(pages.content->AnchoredPosition() + glm::vec2(way, 0));
        pages.OnEndDrag({});
        Play(1);
        return pages.SelectedItem();
    };
    // The border lies near 100: -99 falls back to page 0 and -101 goes on to page 1. At the first
    // page a drag of 300 the other way leads nowhere.
    EXPECT_EQ(drag(-99), 0);
    EXPECT_EQ(drag(300), 0);
    // The choice of the car outlives drags that end on the same page, but the next page starts
    // without one.
    EXPECT_TRUE(enter.IsInteractable());
    EXPECT_EQ(drag(-101), 1);
    EXPECT_FALSE(enter.IsInteractable());
    EXPECT_EQ(drag(900), 0);

    // Chosen again, since turning the page has undone the first choice.
    Press("RaceRivalPages/Panel/Pages/Content/Race1/Own");
    Press("RaceRivalPages/Panel/Race");
    EXPECT_EQ(built, 1);

    // Each page tells of its own race.
    const auto isShown = [](const char* view) {
        return World::FindObject(std::string("RaceRivalPages/Panel/Pages/Content/") + view) != nullptr;
    };
    Win(2);  // the third asks for a car that he doesn't have yet
    OpenAs("RaceRivalPages");
    EXPECT_TRUE(isShown("Race2/Done") && isShown("Race3/NoCar") && isShown("Race4/Lock"));
    // A missing car is named only for the race that is next. A finished page and a locked one say
    // nothing of it.
    EXPECT_FALSE(isShown("Race2/NoCar") || isShown("Race4/NoCar"));
    // 2 + 46 wins finish the main ladder. The last garage stays on show, so page 16 is race 48,
    // and the carousel opens there, at index 15.
    Win(46);
    OpenAs("RaceRivalPages");
    EXPECT_TRUE(isShown("Race16/Done"));
    EXPECT_FALSE(isShown("Race16/Own") || isShown("Race16/Lock"));
    EXPECT_EQ(Find("RaceRivalPages/Panel/Pages").GetComponent<ScrollSnapCarousel>()->SelectedItem(), 15);
}

TEST_F(RivalLadderTest, ItCanHaveAButtonForEachRaceAndMovesOnAfterAWonOne) {
    CountRaces();
    OpenAs("RaceRivalButtons");
    const std::string list = "RaceRivalButtons/Panel/List/Content/";
    const auto isShown = [&](const char* view) { return World::FindObject(list + view) != nullptr; };
    EXPECT_TRUE(isShown("Race1/Active") && isShown("Race2/Lock"));
    Press((list + "Race1/Active/Race").c_str());
    // The first race needs no warning; the press builds it right away.
    EXPECT_EQ(built, 1);

    Win(1);
    // The flag asks for the step from the won race to the next to be played. One second after
    // opening, race 1 isn't shown as done yet; five seconds later it is, and race 2 has become
    // active.
    Get<GenericParameter<bool>>("RivalRaceCompleteAnimation").SetValue(true);
    OpenAs("RaceRivalButtons");
    EXPECT_FALSE(isShown("Race1/Done"));
    Play(5);
    EXPECT_TRUE(isShown("Race1/Done") && isShown("Race2/Active"));
    EXPECT_FALSE(isShown("Race1/Active"));
    Press((list + "Race2/Active/Race").c_str());
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Own/Power"), "33");
    EXPECT_EQ(TextOf("RivalRaceRatingWarning/Panel/Powers/Rival/Power"), "34");
    Press("RivalRaceRatingWarning/Panel/Race");
    // One race from before and one from the warning, as nothing has reset the counter.
    EXPECT_EQ(built, 2);

    Win(1);  // the third asks for a car that he doesn't have yet
    OpenAs("RaceRivalButtons");
    EXPECT_TRUE(World::FindObject("RaceRivalButtons/Panel/NoCar"));
}

TEST_F(RivalLadderTest, WhoHasJustBeatenTheLastOneIsRewardedOnTheLadder) {
    Win(16);
    // No time passes between the two screens, so the reward has to come up over the ladder and not
    // over the idle screen.
    Hub::ChangeScreen(ScreenType::Idle);
    Hub::ChangeScreen(ScreenType::RaceRivalPopup);
    Play(1);
    EXPECT_TRUE(Taps::Press("RivalRaceLeagueRewardsPopup/Panel/Claim"));
}

TEST_F(RivalLadderTest, TheRewardOfALadderIsPaidOnce) {
    Win(16);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(2);
    // Read while the popup is open but not yet claimed, so that the sum at the end shows the
    // reward alone.
    const double gold = Hub::GetHardCurrency();
    const SceneObject& claim = Find("RivalRaceLeagueRewardsPopup/Panel/Claim");
    EXPECT_EQ(TextOf("RivalRaceLeagueRewardsPopup/Panel/League"), "BRONZE GARAGE");
    // Calls the handler directly and twice, as a quick double tap might. The second call must not
    // pay again, even though the popup is still there in the same frame.
    claim.GetComponent<Button>()->onClick();
    claim.GetComponent<Button>()->onClick();
    Play(1.0 / 60);  // killed now, the game has it all the same
    Restart();
    PlayToTheRoad();
    // Long enough for the popup to come up again if the reward still counted as owed.
    Play(3);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 100);
    EXPECT_FALSE(World::FindObject("RivalRaceLeagueRewardsPopup"));
}

}  // namespace

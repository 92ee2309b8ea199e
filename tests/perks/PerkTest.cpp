/*
 * Follows perks from the offer through learning to their effect in play. PerkManager teaches,
 * forgets, offers and collects money towards the next choice, while PerkStats tells the factor now
 * in force, where 1 changes nothing. Most tests learn a perk, bring about its condition by touch
 * or by a parameter, let time pass and read the factor again. The fixture's helpers look things up
 * at every call, so they can be used on both sides of a Restart.
 */
#include <set>
#include <stdexcept>

#include "GameTest.h"
#include "core/hub/PerkStats.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "perks/PerkManager.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/objects/World.h"
#include "platform/random/Random.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"

namespace Hub = Managers::EventManager;
using namespace PerkSystem;

namespace {

struct PerkTest : GameTest {
    PerkTest() {
        PlayToTheRoad();
        Play(3);
    }
    static PerkManager& Perks() { return *Container::Root().Find<PerkManager>(); }
    static PerkItem& Perk(PerkType type) {
        for (PerkItem* perk : Perks().All())
            if (perk->perkType == type) return *perk;
        throw std::runtime_error("There is no such perk");
    }
    static void Hold() { Touch(TouchPhase::Began); }
    static void LetGo() { Touch(TouchPhase::Ended); }
    static void Touch(TouchPhase phase) {
        Input::TouchChanged(0, phase, Input::ScreenSize() * glm::vec2(0.5f, 0.55f));
    }
    template <class T>
    static GenericParameter<T>& Parameter(const char* name) {
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
};

TEST_F(PerkTest, ALevelReplacesTheOneBeforeAndForgettingLeavesNothing) {
    const auto& car = *Container::Root().Find<Interfaces::ILevelSettingsProvider>();
    const float speed = car.GetTopSpeed();
    PerkItem& perk = Perk(PerkType::TopSpeed);
    Perks().Learn(perk);
    // A level counts from the original speed and takes the place of the one before: the second
    // gives 1.08, not 1.04 * 1.08 = 1.1232.
    EXPECT_NEAR(car.GetTopSpeed(), speed * 1.04, 0.01);
    Perks().Learn(perk);
    EXPECT_NEAR(car.GetTopSpeed(), speed * 1.08, 0.01);

    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Perk(PerkType::TopSpeed).level, 2);
    // Found anew, because car was taken from the game before the restart.
    EXPECT_NEAR(Container::Root().Find<Interfaces::ILevelSettingsProvider>()->GetTopSpeed(), speed * 1.08,
                0.01);

    while (Perk(PerkType::TopSpeed).IsLearned()) Perks().Forget(Perk(PerkType::TopSpeed));
    EXPECT_NEAR(PerkStats::Get(EffectType::TopSpeed), 1, 1e-5);
}

TEST_F(PerkTest, DevelopersTeachAndTakeThemLevelByLevel) {
    const PerkItem& perk = *Perks().All().front();
    const int levels = static_cast<int>(perk.perkLevels.size());
    // The removal starts from what the teaching left. With 3 levels the taps of the first pass
    // meet level 0, 1 and 2, those of the second 3, 2 and 1.
    for (const bool remove : {false, true}) {
        Hub::PerkTestModeRemoveState = remove;
        Hub::ChangeScreen(ScreenType::PerkTest);
        Play(0.5);
        const auto& rows = World::FindObject("PerkTest/Panel/List/Content")->Children();
        // The list may hold inactive rows, so the first active one is taken as the row of perk,
        // which is the front of All().
        const SceneObject& row = **std::ranges::find_if(rows, &SceneObject::IsActive);
        for (int i = 0; i < levels; i++) {
            EXPECT_TRUE(row.IsActive());
            EXPECT_EQ(perk.level, remove ? levels - i : i);
            Taps::Press(row);
            Play(0.1);
        }
        // Nothing is left to tap: the perk is complete after the first pass and forgotten after
        // the second, and either way its row goes.
        EXPECT_FALSE(row.IsActive());
        Hub::ChangeScreen(ScreenType::Idle);
        Play(0.5);
    }
    EXPECT_FALSE(perk.IsLearned());
}

TEST_F(PerkTest, AConditionSwitchesItOnAndOff) {
    Perks().Learn(Perk(PerkType::LivingOnTheEdge));  // works while he is almost out of stamina
    Hold();
    Play(5);
    EXPECT_EQ(PerkStats::Get(EffectType::OvertakeIncome), 1);
    // That makes 6.5 s of holding, so the effect has to set in after the check at 5 s and before
    // this one.
    Play(1.5);
    EXPECT_EQ(PerkStats::Get(EffectType::OvertakeIncome), 2);
    // Learned while the condition already holds, the higher level must count at once, without
    // letting go and holding again.
    Perks().Learn(Perk(PerkType::LivingOnTheEdge));
    Play(0.1);
    EXPECT_EQ(PerkStats::Get(EffectType::OvertakeIncome), 3);
    LetGo();
    Play(2);
    EXPECT_EQ(PerkStats::Get(EffectType::OvertakeIncome), 1);
}

TEST_F(PerkTest, WhoIsHalfTiredStopsTiringForAWhile) {
    Perks().Learn(Perk(PerkType::StaminaFreeze));
    const auto& tired = Parameter<float>("StaminaValue");
    Hold();
    // 600 frames are 10 s, a bound in case the half is never passed.
    for (int frame = 0; tired.Value() <= 0.5f && frame < 600; frame++) Play(1.0 / 60);
    const float before = tired.Value();
    // 0.9 s lies within the freeze of 1 s, and the next 0.5 s reach 0.4 s beyond it, so the value
    // first stands still and then grows.
    Play(0.9);
    EXPECT_NEAR(tired.Value(), before, 0.01);
    Play(0.5);
    EXPECT_GT(tired.Value(), before + 0.02f);
}

TEST_F(PerkTest, ALevelMayWorkLessOftenThanItsPerk) {
    PerkItem& freeze = Perk(PerkType::StaminaFreeze);  // each 2.5 s, for 1 s
    // Adds 3 s to the wait of 2.5 s, which makes the 5.5 s expected at the end.
    freeze.perkLevels[0].perkEffects.push_back({EffectType::Cooldown, OperationType::Add, 100, 3});
    Perks().Learn(freeze);
    const auto& isFrozen = Parameter<bool>("FreezeStamina");
    const auto secondsUntil = [&](bool frozen) {
        int frames = 0;
        for (; isFrozen.Value() != frozen && frames < 600; frames++) {
            // Set before each frame, so the stamina stays past the half and the timing of the perk
            // decides alone when it freezes.
            Parameter<float>("StaminaValue").SetValue(0.6f);
            Play(1.0 / 60);
        }
        return frames / 60.0;
    };
    // Runs up to the start of a freeze and drops the time. The next call then measures a whole
    // freeze and the one after it a whole wait.
    secondsUntil(true);
    EXPECT_NEAR(secondsUntil(false), 1, 0.05);
    EXPECT_NEAR(secondsUntil(true), 5.5, 0.05);
}

TEST_F(PerkTest, SomeWorkAtFullSpeedAndSomeWhileTheCarIsSlow) {
    Perks().Learn(Perk(PerkType::NitroGlide));
    Perks().Learn(Perk(PerkType::SneakyOvertake));
    Play(1);
    EXPECT_EQ(PerkStats::Get(EffectType::DriftIncome), 1);
    EXPECT_EQ(PerkStats::Get(EffectType::OvertakeIncome), 2);
    // Holding swaps the two: at rest overtaking pays double and drifting as usual, at full speed
    // drifting pays 1.5 and overtaking as usual.
    Hold();
    Play(5);
    EXPECT_EQ(PerkStats::Get(EffectType::DriftIncome), 1.5);
    EXPECT_EQ(PerkStats::Get(EffectType::OvertakeIncome), 1);
}

TEST_F(PerkTest, AFullBarLetsThePlayerChooseAndKeepsTheRest) {
    const double target = Perks().Target().value();
    DriveFor();
    Hub::AddSoftCurrency(target * 1.5);
    // The choice costs one target, so what was collected beyond it must still be there afterwards.
    const double rest = Perks().Collected() - target;
    Play(1);
    ASSERT_EQ(Hub::RecentPopupScreen, ScreenType::PerkSelection);
    // Static because a lambda that + turns into a function pointer can't capture a local variable.
    static bool isPaused;
    // The handlers join when the selection is already open and miss a pause raised on opening, so
    // the flag begins as true.
    isPaused = true;
    Hub::PauseGame.Add(+[] { isPaused = true; });
    Hub::ResumeGame.Add(+[] { isPaused = false; });
    const SceneObject& reel = *World::FindObject("PerkSelection/Panel/Reels/1");
    const auto& card = *reel.Find("Card")->GetComponent<CanvasGroup>();
    // Ends after three rounds that find the card showing, so taps also land once it has begun to
    // appear. They must not learn the perk yet.
    for (int seen = 0; seen != 3; seen += card.Alpha() > 0) {  // he taps to hurry the reels
        Taps::Press(reel);
        Play(0.15);
    }
    EXPECT_TRUE(Perks().Learned().empty());
    Play(1);
    EXPECT_TRUE(Taps::Press("PerkSelection/Panel/Learned"));
    Play(1);
    EXPECT_TRUE(Taps::Press("LearnedPerks/Panel/Close"));
    Play(1);
    for (const double seconds : {1.5, 0.5}) {  // he swaps them, and again just as the cards show
        EXPECT_TRUE(Taps::Press("PerkSelection/Panel/Refresh"));
        Play(seconds);
    }
    // The second swap was 0.5 s ago, so the card has to be hidden again and not left over from the
    // first.
    EXPECT_EQ(card.Alpha(), 0);
    Play(2);
    EXPECT_TRUE(isPaused);
    EXPECT_TRUE(Taps::Press("PerkSelection/Panel/Reels/1"));
    Play(1);
    EXPECT_FALSE(isPaused);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    EXPECT_EQ(Perks().Learned().size(), 1u);
    EXPECT_NEAR(Perks().Collected(), rest, 1);

    Hub::LevelIncreased();
    EXPECT_TRUE(Perks().Learned().empty());
    // The forgetting must have reached the save too, not just the running game.
    Restart();
    PlayToTheRoad();
    EXPECT_TRUE(Perks().Learned().empty());
}

TEST_F(PerkTest, TheBarBeginsEmptyAndStaysFullAfterTheLast) {
    const auto shown = [this] {
        Play(0.05);
        return World::FindObject("Idle/Panel/Perks/Filler")->Need<Image>().FillAmount();
    };
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(shown(), 0);
    // Each round fills the bar and learns one perk. Target has no value once nothing is left to
    // learn, and that ends the loop.
    while (const std::optional<double> target = Perks().Target()) {
        Hub::AddSoftCurrency(*target);
        Play(1);
        Perks().Learn(*Perks().Offer(1)[0]);
    }
    EXPECT_GT(shown(), 0.9f);
}

TEST_F(PerkTest, TheOfferHasOnlyWhatCanBeLearned) {
    // Each round learns a level, so the offers run dry at some point; 300 is the bound in case
    // they don't.
    for (int rolls = 0; rolls < 300; rolls++) {
        const PerkDatabaseSO::Perks offer = Perks().Offer(3);
        if (offer.empty()) break;
        for (PerkItem* perk : offer) {
            EXPECT_FALSE(perk->ReachedMaxLevel());
            if (perk->connectedPerkType != PerkType::None)
                EXPECT_TRUE(Perk(perk->connectedPerkType).IsLearned()) << perk->perkName;
        }
        // A set keeps equal pointers once: an offer of three with one perk twice would give 2
        // against 3.
        EXPECT_EQ(std::set(offer.begin(), offer.end()).size(), offer.size());
        Perks().Learn(*offer.front());
    }
    EXPECT_TRUE(Perks().Offer(3).empty());
    EXPECT_FALSE(Perks().Target());
}

TEST(PerkLevel, TellsSpeedsAsThePlayerReadsThem) {
    const PerkLevel level{.levelDescription = "Above |150 km/h| it |pays| more"};
    EXPECT_EQ(level.Description(false), "Above 150 km/h it pays more");
    // 150 km/h are about 93.2 mph, so the 95 is a rounded number and not the plain conversion. The
    // bars mark parts of the text and vanish in both units, also around a word without a speed.
    EXPECT_EQ(level.Description(true), "Above 95 mph it pays more");
}

}  // namespace

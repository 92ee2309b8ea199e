/*
 * Checks what a race against a rival leaves behind: the rewards, the win and fail screens, the
 * advice and the marker of a rival who has fallen back. The fixture brings the game to the road
 * and sets the rivalry mode, and then most tests go straight to the result, by WinAgainstRival or
 * by opening the fail screen. Only the test of the marker waits for a race that has started. What
 * happened is read from the hub's state and from the texts on the screens, while game time moves
 * on with Play.
 */
#include "GameTest.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "platform/drawing/Decal.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Texture.h"
#include "platform/ui/Ui.h"
#include "races/result/RaceResults.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {

/// How a race against a rival ends, without the race.
struct RivalResultTest : GameTest {
    RivalResultTest() {
        PlayToTheRoad();
        Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
        Hub::CachedLevelData = Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData();
    }
    // Asks the provider anew at each call, so once a rival is marked as completed it gives the
    // next one. A test that needs the beaten rival's values takes them before the win. There has
    // to be a rival left, as the pointer is dereferenced unchecked.
    static const RaceRivalData& Race() {
        return *Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>().GetAvailableFunnelData();
    }
    void Win() {
        Get<Race::RaceResults>().WinAgainstRival(&Race());
        Play(4);
    }
    // Opening the fail screen is all that losing takes here; no race has to be running.
    void Lose() {
        Hub::ChangeScreen(ScreenType::RaceFailScreen);
        Play(4);
    }
    void ExpectOpen(ScreenType screen) {
        // At most 200 steps of 0.1 s, so 20 s of game time; if the screen has not come by then,
        // the check below names the one that is open instead.
        for (int step = 0; Hub::RecentMainScreen != screen && step < 200; step++) Play(0.1);
        EXPECT_EQ(Hub::RecentMainScreen, screen);
    }
};

TEST_F(RivalResultTest, AnAdDoublesGoldAndTokensOnce) {
    const RaceRivalData& race = Race();
    Win();
    // The plain reward is there with the win itself, before any button is pressed.
    EXPECT_EQ(Hub::GetHardCurrency(), race.RewardAmount);
    EXPECT_EQ(Hub::GetDriverToken(), race.RewardAmount2);
    // A detour through the settings shows the win screen a second time. That must not pay again,
    // which the exact sums at the end would reveal.
    Hub::ChangeScreen(ScreenType::Settings);
    Play(1);
    EXPECT_TRUE(Taps::Press("Settings/Panel/Close"));  // which opens the win screen again
    Play(4);
    EXPECT_EQ(TextOf("RaceWinScreen/Panel/Counters/Gold"), "0");  // until it flies there
    EXPECT_TRUE(Taps::Press("RaceWinScreen/Panel/Multiply"));
    ExpectOpen(ScreenType::Idle);
    // Twice the reward in all: once for the win and once more for the ad.
    EXPECT_EQ(Hub::GetHardCurrency(), race.RewardAmount * 2);
    EXPECT_EQ(Hub::GetDriverToken(), race.RewardAmount2 * 2);
}

TEST_F(RivalResultTest, AThumbThatStillDrivesChoosesNothing) {
    // Static, because the callbacks are lambdas without captures, made plain function pointers by
    // the plus sign, and can reach no local variable.
    static int choices;
    choices = 0;
    Managers::IAdManager::OnBeforeRewardedDisplayed.Add(+[] { choices++; });
    Hub::BuildRace.Add(+[] { choices++; });
    const auto drive = [this](glm::vec2 place) {  // until he has had 0.4 s to see what came there
        const auto hasCome = [&] { return Ui::Front(place)->GetComponentInParent<Button>() != nullptr; };
        // Taps in turn on the place and 150 to the right of it. A button first found after one tap
        // raises seen to 1, and two more taps follow before it reaches 3, so one of them lands
        // right on the button. The loop ends only when a button has come.
        for (int tap = 0, seen = 0; seen < 3; tap++, seen += hasCome()) {
            Taps::Tap(place + glm::vec2(tap % 2 * 150, 0));
            Play(0.1);
        }
    };
    Get<Race::RaceResults>().WinAgainstRival(&Race());
    Play(0.1);
    drive(*Taps::MiddleOf(Find("RaceWinScreen/Panel/Multiply")));
    Hub::ChangeScreen(ScreenType::RaceFailScreen);
    Play(0.1);
    drive(*Taps::MiddleOf(Find("RaceFailScreen/Panel/TryAgain")));
    // Zero means that neither an ad was asked for nor a new race built, though both buttons were
    // tapped.
    EXPECT_EQ(choices, 0);
}

TEST_F(RivalResultTest, ABossLeavesAChestWhichOpensLast) {
    // Marks one rival after the other as completed until the one whose turn it is is a boss.
    while (Race().Boss == BossType::None)
        Race().MarkAsCompleted(GarageOf(Race().PlayerCarID) + 1, LevelMode::MainFunnel);
    static int bosses;
    bosses = 0;
    Hub::RivalRaceBossCompleted.Add(+[] { bosses++; });
    // Taken before the win, since afterwards Race() may already give the next rival.
    const Sprite& picture = Get<Scriptables::CarSpriteHolderSO>().GetBossSprite(Race().Boss);
    Win();
    EXPECT_EQ(bosses, 1);
    EXPECT_EQ(Find("RaceWinScreen/Panel/Rival/Face").GetComponent<Image>()->GetSprite(), picture);
    // The chest is the player's from the win on; its screen opens only after he has left the win
    // screen.
    EXPECT_EQ(Get<ChestSystem::IChestManager>().GetChestCount(), 1);
    EXPECT_TRUE(Taps::Press("RaceWinScreen/Panel/NoThanks"));
    Play(4);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Chest));
}

TEST_F(RivalResultTest, ALostRaceBeginsAgainOrLeadsBack) {
    Lose();
    EXPECT_EQ(TextOf("RaceFailScreen/Panel/Power/Asked/Text"), std::to_string(Race().RaceDifficulty));
    EXPECT_TRUE(Taps::Press("RaceFailScreen/Panel/TryAgain"));
    ExpectOpen(ScreenType::RaceScreenMechanics);
    // Loses a second time, now out of the race that the first button has begun, to try the other
    // way out.
    Lose();
    EXPECT_TRUE(Taps::Press("RaceFailScreen/Panel/Back"));
    ExpectOpen(ScreenType::Idle);
    EXPECT_EQ(Hub::GetHardCurrency(), 0);
}

TEST_F(RivalResultTest, WhoHasLostIsToldWhatHelps) {
    // Loses again and reads the advice. Where the label is missing it gives an empty text, so that
    // silence can be compared like any other answer.
    const auto advice = [this] {
        Lose();
        return World::FindObject("RaceFailScreen/Panel/Advice") ? TextOf("RaceFailScreen/Panel/Advice") : "";
    };
    EXPECT_EQ(advice(), "Slide past the traffic");  // the first rival is the weaker one
    Race().MarkAsCompleted(1, LevelMode::MainFunnel);
    EXPECT_EQ(advice(), "");  // he needs power, and sees how much
    // The same rival as before, but with the top speed at level 2 there is advice again, and
    // another one.
    Get<GenericParameter<int>>("TopSpeedUpgradeLevel").SetValue(2);
    EXPECT_EQ(advice(), "Slide past the traffic, or upgrade first");
}

TEST_F(RivalResultTest, ARivalBehindTheCameraIsTold) {
    Hub::BuildRace();
    for (int step = 0; !RaceHub::RaceStartedBool && step < 200; step++) Play(0.1);
    constexpr const char* marker = "RaceScreenMechanics/Panel/RivalBehind/Marker";
    EXPECT_FALSE(World::FindObject(marker));
    SceneObject& rival = *Get<Mechanic::Car::ICarContext>("Rival").Car;
    const SceneObject& player = *Get<Mechanic::Car::ICarContext>("Player").Car;
    // Without its parent it is no longer carried along by whatever moves that.
    rival.SetParent(nullptr);  // it stands still
    // Four to the left and 20 behind. The distance is then about 20.4, which the tolerance of 2
    // covers along with what the player drives in the short step that follows.
    rival.transform.SetPosition(player.transform.Position() - glm::vec3(4, 0, 20));
    Play(0.02);
    ASSERT_TRUE(World::FindObject(marker));
    EXPECT_EQ(TextOf(std::string(marker) + "/Name"), "Rust");
    const auto signs = rival.GetComponentsInChildren<Decal>(true);
    EXPECT_TRUE(std::ranges::any_of(
        signs, [](const Decal* sign) { return sign->texture && sign->texture->text == "RUST"; }));
    EXPECT_NEAR(std::stoi(TextOf(std::string(marker) + "/Meters")), 20, 2);
    // Left of its anchor, as the rival is on the left.
    EXPECT_LT(RectTransform::Of(Find(marker))->AnchoredPosition().x, 0);
}

}  // namespace

/*
 * Checks who may hold the car's throttle: fingers on the screen, the autopilot, and the stamina
 * gauge that forces a release. The wish to drive sits in the ReleaseInputRequest parameter,
 * HandOver copies it to CarThrottleInput when a frame finds them different, and IsHeld reads the
 * latter, so a test must play some time between a touch and its check. A finger holds nothing
 * until Start has run. The last test leaves the throttle and adds up autopilot milestones.
 */
#include "core/hub/events/Cards.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "driving/DrivingTest.h"
#include "driving/input/AutopilotTierConfig.h"
#include "driving/input/AutopilotUpgradeData.h"
#include "driving/input/CarThrottleInput.h"
#include "driving/input/IdleThrottle.h"
#include "driving/input/StaminaIndicator.h"
#include "platform/input/Input.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/RectTransform.h"

using namespace Autopilot;
using namespace Mechanic::Input;
namespace Hub = Managers::EventManager;
using UI::Screens::IdleScreen::StaminaIndicator;

namespace {

/// Hands the request over to the throttle, as the player's car does.
struct HandOver : Component {
    Inject<GenericParameter<bool>> request{this, "ReleaseInputRequest"};
    Inject<GenericParameter<bool>> throttle{this, "CarThrottleInput"};
    void OnFrame() override {
        if (request->Value() != throttle->Value()) throttle->SetValue(request->Value());
    }
};

struct ThrottleTest : DrivingTest {
    ThrottleTest() {
        ::Input::SetScreen({1080, 1920});
        SceneObject::New("Car").AddComponent<HandOver>();
    }
    void Start() {
        Hub::GameStarted = true;
        Hub::StartGame();
        Hub::ChangeScreen(ScreenType::Idle);
    }
    // Presses or lifts finger 0 at a fixed point, then plays 0.05 seconds, enough for the touch to
    // pass through the request to the throttle.
    void Finger(bool down) {
        ::Input::TouchChanged(0, down ? TouchPhase::Began : TouchPhase::Ended, {540, 900});
        Play(0.05);
    }
    bool IsHeld() { return Get<GenericParameter<bool>>("CarThrottleInput").Value(); }
    float Stamina() { return Get<GenericParameter<float>>("StaminaValue").Value(); }
    static SceneObject& MakeButton() {
        SceneObject& screen = SceneObject::New("Screen");
        screen.AddComponent<Canvas>();
        SceneObject& button = SceneObject::New("Button", &screen);
        button.AddComponent<RectTransform>().SetSizeDelta({200, 100});
        button.AddComponent<Button>();
        return button;
    }
    StaminaIndicator& MakeGauge() {
        SceneObject& object = SceneObject::New("Gauge");
        // The object sleeps until staminaFiller is set, so the gauge does not wake without its
        // picture.
        object.SetActive(false);
        auto& gauge = object.AddComponent<StaminaIndicator>();
        gauge.staminaFiller = &object.AddComponent<Image>();
        object.SetActive(true);
        return gauge;
    }
};

}  // namespace

TEST_F(ThrottleTest, AFingerOnTheRoadHoldsTheThrottle) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    Finger(true);
    EXPECT_FALSE(IsHeld()) << "before the game has started";
    Finger(false);
    Start();
    // The autopilot shuts out the finger except in a launched race or in the dungeon; a race not
    // yet launched and the input block shut it out as well. Conditions are set before the finger
    // comes down, and it lifts after each case so that the next begins with a fresh touch.
    const struct {
        const char* when;
        bool raceActive, raceLaunched, autopilot, dungeon, blocked, drives;
    } cases[] = {
        {"on the road", false, false, false, false, false, true},
        {"in a race", true, true, false, false, false, true},
        {"before a race is launched", true, false, false, false, false, false},
        {"with autopilot", false, false, true, false, false, false},
        {"with autopilot, in a race", true, true, true, false, false, true},
        {"with autopilot, in the dungeon", false, false, true, true, false, true},
        {"while input is blocked", false, false, false, false, true, false},
    };
    for (const auto& [when, raceActive, raceLaunched, autopilot, dungeon, blocked, drives] : cases) {
        Set("RaceActive", raceActive);
        Set("AutoBot", autopilot);
        Set("InputBlock", blocked);
        Hub::RaceLaunch = raceLaunched;
        Hub::DungeonModeActive = dungeon;
        Finger(true);
        EXPECT_EQ(IsHeld(), drives) << when;
        Finger(false);
        EXPECT_FALSE(IsHeld()) << when;
    }
}

TEST_F(ThrottleTest, AThumbDrivesAgainWhileAnotherFingerStillRests) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    Start();
    // Unlike Finger, this plays no time by itself, so several touches can fall into one frame.
    const auto touch = [](int finger, TouchPhase phase) { ::Input::TouchChanged(finger, phase, {540, 900}); };
    touch(1, TouchPhase::Began);
    touch(2, TouchPhase::Began);
    Play(0.05);
    touch(1, TouchPhase::Ended);
    Play(0.05);
    EXPECT_TRUE(IsHeld()) << "by the other thumb";
    Set("ReleaseInputRequest", false);  // the driver is out of breath
    touch(3, TouchPhase::Began);        // in the same frame
    Play(0.05);
    EXPECT_TRUE(IsHeld());
    // One finger lifts as another lands before a frame runs; the new touch must win over the
    // release.
    touch(3, TouchPhase::Ended);
    touch(4, TouchPhase::Began);
    Play(0.05);
    EXPECT_TRUE(IsHeld());
    touch(4, TouchPhase::Ended);
    touch(2, TouchPhase::Ended);
    Play(0.05);
    EXPECT_FALSE(IsHeld());
}

TEST_F(ThrottleTest, AThumbDrivesWhileTheOtherIsBusyWithAButton) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    MakeButton();
    Start();
    const auto touch = [](int finger, TouchPhase phase, glm::vec2 at) {
        ::Input::TouchChanged(finger, phase, at);
        Play(0.05);
    };
    constexpr glm::vec2 onButton{540, 960}, onRoad{540, 400};
    touch(1, TouchPhase::Began, onButton);
    EXPECT_FALSE(IsHeld());
    touch(2, TouchPhase::Began, onRoad);
    EXPECT_TRUE(IsHeld());
    touch(1, TouchPhase::Ended, onButton);
    EXPECT_TRUE(IsHeld());
    // Finger 1 is down again but belongs to the button, so lifting the one on the road must
    // release.
    touch(1, TouchPhase::Began, onButton);
    touch(2, TouchPhase::Ended, onRoad);
    EXPECT_FALSE(IsHeld());
    touch(1, TouchPhase::Ended, onButton);
}

TEST_F(ThrottleTest, ATapThatTurnsTheAutopilotOffStopsTheCar) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    Start();
    // There is no IdleThrottle here: the test itself writes the request an autopilot would make.
    // The switch later goes off with the tapping finger still down, and lifting that finger must
    // clear the request left behind, or the car would drive on with nobody holding it.
    Set("AutoBot", true);
    Set("ReleaseInputRequest", true);
    Finger(true);
    ::Input::TouchChanged(1, TouchPhase::Began, {540, 900});  // the tap, by the other thumb
    Finger(false);
    EXPECT_TRUE(IsHeld());
    Set("AutoBot", false);
    ::Input::TouchChanged(1, TouchPhase::Ended, {540, 900});
    Play(0.05);
    EXPECT_FALSE(IsHeld());
}

TEST_F(ThrottleTest, AfterAPauseOnlyAFingerThatIsStillThereHoldsOn) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    Start();
    Finger(true);
    // Both rounds share one touch. In the first the finger outlasts the pause and holds again,
    // which is the state the second round starts from; there it lifts during the pause.
    for (const bool stays : {true, false}) {
        Hub::PauseGame();
        Play(0.1);
        EXPECT_FALSE(IsHeld());
        if (!stays) Finger(false);
        Hub::ResumeGame();
        Play(0.1);
        EXPECT_EQ(IsHeld(), stays);
    }
}

TEST_F(ThrottleTest, AFingerOnWhatCoversTheRoadDrivesOffOnceThatIsGone) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    SceneObject& cover = MakeButton();
    // In both rounds the finger lands while the button is still active. In the second the button
    // vanishes under the resting finger, which must then drive without being set down anew.
    for (const bool isGone : {false, true}) {
        Finger(true);
        cover.SetActive(!isGone);
        Start();
        Play(0.05);
        EXPECT_EQ(IsHeld(), isGone);
        Finger(false);
        EXPECT_FALSE(IsHeld());
    }
}

TEST_F(ThrottleTest, OfTheFingersBehindTheCoverOfADungeonOnlyThoseThatStayDriveOn) {
    SceneObject::New("Throttle").AddComponent<CarThrottleInput>();
    SceneObject::New("Autopilot").AddComponent<IdleThrottle>();
    Hub::DungeonModeActive = true;
    Start();
    Finger(true);
    for (const bool stays : {true, false}) {
        EXPECT_TRUE(IsHeld());
        // The throttle must come free even with the finger still resting. The first round ends
        // held again, so the second can begin with the same touch.
        Hub::ChangeScreen(ScreenType::Transition);
        Hub::GameStarted = false;
        Play(0.05);
        EXPECT_FALSE(IsHeld());
        if (!stays) Finger(false);
        Start();
        Play(0.05);
        Hub::OnPanelChanged(PanelType::Upgrade);  // as the idle screen tells when it has come
        Play(0.05);
        EXPECT_EQ(IsHeld(), stays);
    }
}

TEST_F(ThrottleTest, StaminaFillsWhileTheThrottleIsHeldAndThenForcesRelease) {
    StaminaIndicator& gauge = MakeGauge();
    // With an effect value of 4, the checks below expect a full gauge after 6 seconds of holding,
    // 3 / 6 = 0.5, and an empty one after 4 seconds of release, as 2 seconds take it from 1 back
    // to 0.5.
    Hub::GetCardEffectValue.Add(+[](CardUpgradeType) { return 4.0f; });
    Set("ReleaseInputRequest", true);
    Play(3);
    EXPECT_NEAR(Stamina(), 0.5f, 0.01f);
    EXPECT_NEAR(gauge.staminaFiller->FillAmount(), 0.5f, 0.01f);
    // 5.9 seconds in all is just short of full; the next 0.2 cross the 6 second mark.
    Play(2.9);
    EXPECT_TRUE(IsHeld());
    Play(0.2);
    EXPECT_FALSE(IsHeld());
    Play(2);
    EXPECT_NEAR(Stamina(), 0.5f, 0.02f);

    // Others may write it, too.
    Set("StaminaValue", 0.8f);
    Play(0.4);
    EXPECT_NEAR(Stamina(), 0.7f, 0.02f);
    Set("StaminaValue", 0.5f);

    // An item of the driver stops the gauge while he holds on.
    Set("FreezeStamina", true);
    const float frozen = Stamina();
    Set("ReleaseInputRequest", true);
    Play(1);
    EXPECT_EQ(Stamina(), frozen);
    Set("FreezeStamina", false);
    Play(0.6);
    EXPECT_NEAR(Stamina(), frozen + 0.1f, 0.01f);
    Set("FreezeStamina", true);
    // The freeze holds back filling but not draining: 0.4 seconds of release take off 0.1. It also
    // ends with the release, since holding again fills the gauge though the test has not cleared
    // FreezeStamina.
    Set("ReleaseInputRequest", false);
    Play(0.4);
    EXPECT_NEAR(Stamina(), frozen, 0.02f);
    Set("ReleaseInputRequest", true);
    Play(0.4);
    EXPECT_GT(Stamina(), frozen + 0.05f);

    // Another takes a third off, and the gauge fills on, with pictures that show it and without.
    for (const bool hasPictures : {false, true}) {
        if (hasPictures)
            gauge.instantStaminaIndicators = {&SceneObject::New("Picture").AddComponent<Image>()};
        const float before = Stamina();
        Set("InstantStamina", true);
        EXPECT_NEAR(Stamina(), before * 0.67f, 1e-4f);
        // Filling 0.1 takes 0.6 seconds; with pictures the gauge first waits about 0.3 seconds,
        // hence 0.9.
        Play(hasPictures ? 0.9 : 0.6);
        EXPECT_NEAR(Stamina(), before * 0.67f + 0.1f, 0.01f);
    }
}

TEST_F(ThrottleTest, TheAutopilotDrivesByTheStaminaGauge) {
    auto& autopilot = SceneObject::New("Autopilot").AddComponent<IdleThrottle>();
    Start();
    autopilot.SetAutopilotTier(AutopilotTierType::MYTHIC, 99);  // no delay, no slips
    Set("AutoBot", true);
    // This test makes no gauge, so StaminaValue stays where it is set.
    Set("StaminaValue", 0.5f);
    Play(0.1);
    EXPECT_FALSE(IsHeld());
    Set("StaminaValue", 0.05f);
    Play(0.05);
    EXPECT_TRUE(IsHeld());
    // Between its two limits the autopilot keeps what it was doing: 0.5 left it released, 0.9
    // leaves it pressed, and 0.99 makes it let go.
    Set("StaminaValue", 0.9f);
    Play(0.05);
    EXPECT_TRUE(IsHeld());
    Set("StaminaValue", 0.99f);
    Play(0.05);
    EXPECT_FALSE(IsHeld());

    // Whatever takes the player off the road makes it let go at once.
    Set("StaminaValue", 0.05f);
    // Pairs of leaving and coming back. Stamina stays at 0.05, so a return makes the autopilot
    // press again, and the next round checks that before it leaves in its own way.
    const std::pair<void (*)(), void (*)()> leavings[] = {
        {[] { Hub::ChangeScreen(ScreenType::Shop); }, [] { Hub::ChangeScreen(ScreenType::Idle); }},
        {[] { Hub::OnPanelChanged(PanelType::Tuning); }, [] { Hub::OnPanelChanged(PanelType::Upgrade); }},
        {[] { Hub::PauseGame(); }, [] { Hub::ResumeGame(); }},
        {[] {
             Hub::ChangeScreen(ScreenType::EventBuyPass);
             Hub::RecentPopupScreen = ScreenType::EventPopup;  // lies below
             // Closing the pass must not count as a return to the road, as RecentPopupScreen
             // already names the popup beneath.
             Hub::HideScreen(nullptr, false);
         },
         [] {
             Hub::RecentPopupScreen = ScreenType::None;
             Hub::ChangeScreen(ScreenType::Idle);
         }},
    };
    for (const auto& [leave, comeBack] : leavings) {
        Play(0.05);
        EXPECT_TRUE(IsHeld());
        leave();
        Play(0.05);
        EXPECT_FALSE(IsHeld());
        comeBack();
    }

    // A beginner hesitates before he presses, and often lets go too early.
    autopilot.SetAutopilotTier(AutopilotTierType::COMMON, 1);
    Set("ReleaseInputRequest", false);
    Set("StaminaValue", 0.0f);
    Play(0.6);
    EXPECT_FALSE(IsHeld());
    Play(2);
    EXPECT_TRUE(IsHeld());
    bool hasSlipped = false;
    // Stamina stays at 0, so a full gauge cannot be the cause of a release; one seen at a sample,
    // taken once a second, is a slip.
    for (int second = 0; second < 30; second++) {
        Play(1);
        hasSlipped |= !IsHeld();
    }
    EXPECT_TRUE(hasSlipped);
}

TEST_F(DrivingTest, MilestonesOfTheAutopilotAddUp) {
    const auto& config = Get<AutopilotTierConfig>();
    AutopilotUpgradeData data;
    data.baseMaxReactionDelay = 1;
    data.milestones = {
        {.Tier = AutopilotTierType::COMMON, .SubTier = 1, .XpRequired = 0, .IncomeBonus = 2},
        {.Tier = AutopilotTierType::COMMON,
         .SubTier = 3,
         .XpRequired = 10,
         .IncomeBonus = 3,
         .MaxReactionDelayLevel = 4},
        {.Tier = AutopilotTierType::RARE,
         .SubTier = 1,
         .XpRequired = 30,
         .MinStaminaThresholdLevel = 2,
         .MaxReactionDelayLevel = 40},
    };
    // Levels add up over the milestones reached, each taking 0.05 off the delay: 1 - 4 * 0.05 =
    // 0.8. RARE comes to 44 levels, which would give -1.2, hence the limit at 0. Threshold levels
    // add 0.1 each.
    EXPECT_FLOAT_EQ(config.GetConfig(AutopilotTierType::COMMON, 3, &data).maxReactionDelay, 0.8f);
    const AutopilotBehaviorData rare = config.GetConfig(AutopilotTierType::RARE, 1, &data);
    EXPECT_FLOAT_EQ(rare.maxReactionDelay, 0) << "never below 0";
    EXPECT_FLOAT_EQ(rare.minStaminaThreshold, 0.2f);

    EXPECT_EQ(data.GetIncomeBonusCurrent(AutopilotTierType::COMMON, 3), 5);
    // XP sums the milestones up to the tier asked for, 0 + 10 + 30, though MYTHIC has none of its
    // own; the upgrade from COMMON counts the 30 of RARE alone.
    EXPECT_EQ(data.GetCumulativeXpRequirement(AutopilotTierType::MYTHIC, 1), 40);
    EXPECT_EQ(data.GetTierUpgradeXpRequirement(AutopilotTierType::COMMON), 30);
    EXPECT_EQ(data.GetTierUpgradeXpRequirement(AutopilotTierType::MYTHIC), 0);
    // Reflex counts reaction delay levels: 4 reached out of 4 + 40.
    EXPECT_FLOAT_EQ(data.GetProgress(AutopilotStat::Reflex, AutopilotTierType::COMMON, 3), 4 / 44.0f);
    EXPECT_EQ(data.GetProgress(AutopilotStat::Wildcard, AutopilotTierType::MYTHIC, 1), 0);

    // What content lacks gives the simplest behaviour, and a warning that names it.
    LogCapture log;
    const struct {
        AutopilotTierType tier;
        int subTier;
        const char* warning;
    } missing[] = {{AutopilotTierType::COMMON, 0, "info not found for tier COMMON, subTier 0"},
                   {AutopilotTierType::COMMON, 2, "Sub-tier upgrade not found"},
                   {AutopilotTierType::COMMON, 4, "Sub-tier 4 exceeds array size 3"},
                   {AutopilotTierType::EPIC, 1, "info not found for tier EPIC"}};
    // One capture spans all cases, so a warning's text must be particular enough to match once.
    // Sub-tier 2 falls in the gap between milestones 1 and 3.
    for (const auto& [tier, subTier, warning] : missing) {
        EXPECT_EQ(config.GetConfig(tier, subTier, &data).minStaminaThreshold, 0);
        EXPECT_EQ(log.Count(warning, LogLevel::Warning), 1) << warning;
    }
}

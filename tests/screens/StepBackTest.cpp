/*
 * Checks how the controls on the road fade to 0.2 while someone drives, and when the autopilot
 * takes over. A held touch or the AutoBot parameter starts the driving, and the tests step through
 * time and read the alpha of two controls. Settings is a control that fades and returns, while
 * Income may be hidden for reasons of its own, which the fading must respect.
 */
#include "GameTest.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;

namespace {

struct StepBackTest : GameTest {
    void Touch(bool isDown) {
        // The point is at half the width and 0.6 of the height, where the tests expect road. The
        // touch counts as held until Touch(false) ends it under the same id.
        const glm::vec2 road = Input::ScreenSize() * glm::vec2(0.5f, 0.6f);
        Input::TouchChanged(1, isDown ? TouchPhase::Began : TouchPhase::Ended, road);
    }
    static float AlphaOf(const char* control) {
        const auto* group = Find(control).GetComponent<CanvasGroup>();
        // A control without a CanvasGroup is drawn in full, hence 1.
        return group ? group->Alpha() : 1;
    }
    static constexpr const char *settings = "Idle/Panel/Settings", *income = "Idle/Panel/Income";
};

TEST_F(StepBackTest, WhoeverDrivesSeesTheRoadAndCanPressAllTheSame) {
    PlayToTheRoad();
    Play(1);
    EXPECT_EQ(AlphaOf(income), 0);  // the guide hasn't told of it yet
    Touch(true);
    Play(0.3);
    // Still in full after 0.3 seconds and faded after 0.9, so a short tap doesn't make the
    // controls flicker.
    EXPECT_EQ(AlphaOf(settings), 1);
    Play(0.6);
    EXPECT_FLOAT_EQ(AlphaOf(settings), 0.2f);
    // Fading must not lift a hidden control from 0 to 0.2.
    EXPECT_EQ(AlphaOf(income), 0);
    Touch(false);
    Play(0.2);
    EXPECT_FLOAT_EQ(AlphaOf(settings), 0.2f);
    // A faded control still takes a press, shortly after the finger has left the road.
    EXPECT_TRUE(Taps::Press(settings));
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Settings);
    Play(1);
    EXPECT_EQ(AlphaOf(settings), 1);
    EXPECT_EQ(AlphaOf(income), 0);
}

TEST_F(StepBackTest, TheAutopilotDrivesAloneUntilTheScreenIsTouched) {
    PlayToTheRoad();
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    Play(3.5);
    EXPECT_EQ(AlphaOf(settings), 1);
    // The autopilot has driven for 4.5 seconds by now. The controls were still in full at 3.5.
    Play(1);
    EXPECT_FLOAT_EQ(AlphaOf(settings), 0.2f);
    Touch(true);
    Touch(false);
    Play(0.5);
    EXPECT_EQ(AlphaOf(settings), 1);
    Hub::OnPanelChanged(PanelType::Tuning);  // where it rests
    // Six seconds are longer than the fade took above, so the open panel is what keeps the
    // controls in full.
    Play(6);
    EXPECT_EQ(AlphaOf(settings), 1);
}

TEST_F(StepBackTest, TheAutopilotDrivesOnWhenTheLastPopupCloses) {
    PlayToTheRoad();
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    const auto drives = [this] {
        const auto& isHeld = Get<GenericParameter<bool>>("CarThrottleInput");
        // Goes frame by frame for up to ten seconds and stops as soon as the throttle is held. A
        // false answer therefore means that nobody drove in all that time.
        for (int frame = 0; frame < 10 * 60 && !isHeld.Value(); frame++) Play(1.0 / 60);
        return isHeld.Value();
    };
    for (const ScreenType popup : {ScreenType::SpecialEventScreen, ScreenType::RaceRivalPopup})
        Hub::ChangeScreen(popup);
    EXPECT_FALSE(drives());
    // The popup opened last closes first, and the one beneath must still hold the autopilot back.
    Hub::HidePopupScreen(ScreenType::RaceRivalPopup);
    EXPECT_FALSE(drives());
    Hub::HidePopupScreen(ScreenType::SpecialEventScreen);
    EXPECT_TRUE(drives());
}

TEST_F(StepBackTest, TheTuningPanelHasThePlaceBesideTheCar) {
    Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
    PlayToTheRoad();
    Play(0.5);
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/Open"));
    Play(0.5);
    EXPECT_EQ(AlphaOf(income), 0);
    // Income is at alpha 0 here, so a tap on its place must go through to the road. Otherwise
    // UpgradeQuest would open.
    Taps::Tap(*Taps::MiddleOf(Find(income)));  // the road, which closes the panel
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Upgrade);
    Play(0.5);
    EXPECT_TRUE(Taps::Press(income));
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::UpgradeQuest);
}

}  // namespace

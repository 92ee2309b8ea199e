#include "core/hub/FreeMoment.h"

#include "GameTest.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"

namespace Hub = Managers::EventManager;

namespace {

struct FreeMomentTest : GameTest {
    static Task<> Visit(ScreenType screen, Visitor visitor) {
        co_await FreeMoment({}, visitor);
        Hub::ChangeScreen(screen);
    }
    ScreenType Shown(double seconds) {
        Play(seconds);
        return Hub::RecentPopupScreen;
    }
};

TEST_F(FreeMomentTest, OneThingShowsAtATimeAndNeverUnderAThumb) {
    PlayToTheRoad();
    Visit(ScreenType::Settings, Visitor::Uninvited).Forget();
    Visit(ScreenType::GoldPopup, Visitor::Uninvited).Forget();
    EXPECT_EQ(Shown(19), ScreenType::None);
    Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * 0.5f);
    EXPECT_EQ(Shown(10), ScreenType::None);
    Input::TouchChanged(1, TouchPhase::Ended, Input::ScreenSize() * 0.5f);
    SceneObject& panel = *Find("Idle").Find("CoPilots");
    panel.SetActive(true);
    EXPECT_EQ(Shown(3), ScreenType::None);
    panel.SetActive(false);
    EXPECT_EQ(Shown(1), ScreenType::Settings);

    Visit(ScreenType::LearnedPerks, Visitor::Expected).Forget();
    EXPECT_EQ(Shown(30), ScreenType::Settings);
    Hub::ChangeScreen(ScreenType::Idle);
    EXPECT_EQ(Shown(1), ScreenType::LearnedPerks);
    Hub::ChangeScreen(ScreenType::Idle);
    EXPECT_EQ(Shown(19), ScreenType::None);
    EXPECT_EQ(Shown(2), ScreenType::GoldPopup);
}

TEST_F(FreeMomentTest, NothingStopsTheAutopilotOfWhoHasPutThePhoneDown) {
    PlayToTheRoad();
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    Play(70);
    Visit(ScreenType::GoldPopup, Visitor::Uninvited).Forget();
    EXPECT_EQ(Shown(600), ScreenType::None);
    Taps::Tap(Input::ScreenSize() * 0.5f);  // he is back
    EXPECT_EQ(Shown(15), ScreenType::None);
    EXPECT_EQ(Shown(15), ScreenType::GoldPopup);
}

}  // namespace

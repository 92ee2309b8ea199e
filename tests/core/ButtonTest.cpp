/*
 * Builds a screen with one button from JSON, sends it mouse, touch and wheel input, and checks
 * what it raises, plays and shows. The fixture writes each pointer event and sound as a word into
 * one string, so a test can compare both what happened and in which order. Input is followed by
 * Frame::Run, as the interface answers to it while a frame runs. The last test needs no screen and
 * covers waiting with a timeout.
 */
#include <gtest/gtest.h>

#include "core/hub/QXButtonMultiGraphic.h"
#include "core/hub/SoundManager.h"
#include "core/hub/UntilPress.h"
#include "core/hub/WaitUntilWithTimeout.h"
#include "core/hub/events/Touches.h"
#include "core/parameters/ParameterInstaller.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Presentation.h"
#include "platform/app/Frame.h"
#include "platform/assets/ContentReader.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Taps.h"

namespace Hub = Managers::EventManager;
using Managers::SoundManager;

namespace {

/// A screen with one button in its middle, and what is heard of it.
class Buttons : public testing::Test {
protected:
    Buttons() {
        parameters.InstallBindings(Container::Root());
        ContentReader reader("test");
        SceneObject& screen = reader.BuildObject(Json::Parse(R"({
            "name": "Screen",
            "components": [{ "type": "Canvas" }, { "type": "UIAnyInputDetector" }],
            "children": [{
                "name": "Shop",
                "components": [{
                    "type": "QXButtonMultiGraphic",
                    "soundType": "Upgrade", "buttonType": "shopButton", "graphicsList": ["Icon", "Frame"]
                }],
                "children": [
                    { "name": "Icon", "components": [{ "type": "Image" }] },
                    { "name": "Frame", "components": [{ "type": "Image" }] }
                ]
            }]
        })"),
                                                 World::ActiveScene());
        reader.Report();
        World::Wake({&screen});
        button = screen.GetComponentInChildren<QXButtonMultiGraphic>();
        Frame::Run(0);

        // The handlers come after the first frame, so nothing raised while the screen is set up
        // gets into `heard`.
        Hub::PointerDown.Add(this, &Buttons::OnDown);
        Hub::PointerUp.Add(this, &Buttons::OnUp);
        Hub::PointerClick.Add(this, &Buttons::OnClick);
        Hub::PointerScroll.Add(this, &Buttons::OnScroll);
        SoundManager::PlayUISound.Add(this, &Buttons::OnSound);
    }
    // An error in the log fails a test even when its own expectations hold.
    ~Buttons() override { EXPECT_EQ(Log::ErrorCount(), 0); }

    void OnDown() { heard += "down "; }
    void OnUp() { heard += "up "; }
    void OnClick() { heard += "click "; }
    void OnScroll() { heard += "scroll "; }
    void OnSound(SoundType type) { heard += std::string(NameOf(type)) + " "; }

    // Presses at one point, lets go at another and returns the words heard meanwhile. Down and up
    // get a frame each, and `seconds` is the length of the frame with the release, which is how a
    // test makes a press short or long.
    std::string Press(glm::vec2 from, glm::vec2 to, float seconds) {
        heard.clear();
        Input::MouseMoved(from);
        Input::MouseButton(0, true);
        Frame::Run(0.01);
        Input::MouseMoved(to);
        Input::MouseButton(0, false);
        Frame::Run(seconds);
        return heard;
    }

    QuillmereSDK::ParameterSystem::ParameterInstaller parameters;
    QXButtonMultiGraphic* button;
    std::string heard;
};

// The first point lies on the button, the second beside everything that can be touched.
constexpr glm::vec2 middle{540, 960};
constexpr glm::vec2 corner{10, 10};

}  // namespace

TEST_F(Buttons, TellOfEachPressOnTheInterface) {
    button->soundType = SoundType::None;
    // A press of 0.25 seconds still clicks; at 0.26 it is too long and ends with the up alone.
    EXPECT_EQ(Press(middle, middle, 0.25f), "down up click ");
    EXPECT_EQ(Press(middle, middle, 0.26f), "down up ");
    EXPECT_EQ(Press(corner, corner, 0.1f), "");
    // The release is over the empty corner, so neither an up nor a click follows the down.
    EXPECT_EQ(Press(middle, corner, 0.1f), "down ");
    EXPECT_EQ(Press(corner, middle, 0.1f), "up click ");  // the press before was on the interface

    heard.clear();
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        // Both fingers change within the same frame, 7 before 8. The first frame gives "down
        // down", the second "up click" for finger 7 and a bare "up" for finger 8.
        for (const int finger : {7, 8}) Input::TouchChanged(finger, phase, middle);
        Frame::Run(0.01);
    }
    EXPECT_EQ(heard, "down down up click up ");  // the first finger is the mouse's, and only that one clicks

    heard.clear();
    Input::WheelTurned({0, 1});
    Frame::Run(0.01);
    Input::MouseMoved(corner);
    // This turn happens over the empty corner and must not be heard, which leaves one "scroll" for
    // two turns.
    Input::WheelTurned({0, 1});
    Frame::Run(0.01);
    EXPECT_EQ(heard, "scroll ");
}

TEST_F(Buttons, SoundAndTellAnalyticsTheirName) {
    const auto& last = *Container::Root().Find<GenericParameter<std::string>>("uiButtonType");
    ASSERT_TRUE(Taps::Press(*button));
    // The pointer events are in the same string, so the sound is searched for and not compared
    // with the whole.
    EXPECT_NE(heard.find("Upgrade "), std::string::npos);
    EXPECT_EQ(last.Value(), "shopButton");

    SoundManager::Mute();
    heard.clear();
    // A button of type none leaves the parameter alone, so the name from the press before is still
    // there.
    button->buttonType = ButtonTypeForAnalytics::none;
    ASSERT_TRUE(Taps::Press(*button));
    EXPECT_EQ(heard.find("Upgrade "), std::string::npos);
    EXPECT_EQ(last.Value(), "shopButton");
}

TEST_F(Buttons, ShowSomethingSmallUntilTheNextPress) {
    struct {
        SceneObject& object;
        void Show() { UntilPress::Show(object, &SceneObject::SetActive); }
    } info{*button->Object().Find("Icon")};
    SceneObject& one = button->Object();
    SceneObject& other = Copy(one, one.Parent());
    RectTransform::On(other).SetAnchoredPosition({0, 400});
    // Both buttons show the same icon, so the test can tell a second press on one button from a
    // press on the other.
    for (SceneObject* each : {&one, &other}) each->Need<Button>().onClick.Add(&info, &decltype(info)::Show);
    const auto showsAfter = [&info](const SceneObject& pressed) {
        Taps::Press(pressed);
        return info.object.IsActiveSelf();
    };
    info.object.SetActive(false);
    // The same button works as a switch: the press that hides the icon also clicks, and that click
    // must not bring it back.
    EXPECT_TRUE(showsAfter(one));
    EXPECT_FALSE(showsAfter(one));
    EXPECT_TRUE(showsAfter(one));
    EXPECT_TRUE(showsAfter(other));  // which tells something else there
    // The drag ends away from the button and so shows nothing new, but its press is enough to hide
    // the icon.
    Taps::Drag(*Taps::MiddleOf(other), corner);
    EXPECT_FALSE(info.object.IsActiveSelf());
    EXPECT_TRUE(showsAfter(other));
    Taps::Tap(corner);  // beside the interface
    EXPECT_FALSE(info.object.IsActiveSelf());
}

TEST_F(Buttons, ShowTheirStateOnAllGraphics) {
    button->SetInteractable(false);
    // A whole second passes, so that a change of colour that takes time is over before the tints
    // are compared.
    Frame::Run(1);
    for (const Graphic* graphic : button->graphicsList) EXPECT_EQ(graphic->Tint(), button->colours.disabled);
    button->SetInteractable(true);
    // Red differs from the default tint, so the check below would notice if selecting the button
    // coloured its graphics.
    button->colours.selected = {1, 0, 0, 1};
    button->Select();
    Frame::Run(1);
    for (const Graphic* graphic : button->graphicsList) EXPECT_EQ(graphic->Tint(), Colour());
}

TEST(WaitUntilWithTimeout, EndsWithThePredicateOrTheTime) {
    // Static variables need no capture. Captures belong to the lambda object and not to the
    // coroutine, which may run on after the call.
    static bool ready = false;
    static int ended = 0;
    const auto wait = [](float timeout) -> Task<> {
        co_await WaitUntilWithTimeout([] { return ready; }, timeout);
        ended++;
    };
    wait(1).Forget();
    // Three frames of 0.3 make 0.9 seconds, still under the timeout of 1; the fourth makes 1.2 and
    // ends the wait.
    Frame::Run(0.3);
    Frame::Run(0.3);
    Frame::Run(0.3);
    EXPECT_EQ(ended, 0);
    Frame::Run(0.3);
    EXPECT_EQ(ended, 1);
    wait(1).Forget();
    // This time the predicate ends the wait in the next frame, after 0.01 of the 1 second allowed.
    ready = true;
    Frame::Run(0.01);
    EXPECT_EQ(ended, 2);
}

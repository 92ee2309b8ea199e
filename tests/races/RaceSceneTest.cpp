/*
 * Tests single parts of the race scene without starting the game: touch input, steering
 * prototypes, haptics and screen panels. Each test adds its component to a bare object, feeds it
 * touches or events and runs the frames itself. A touch that is changed between two frames is seen
 * in the next one, so the tests always run a frame before they look at the result.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "NoErrors.h"
#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/app/Frame.h"
#include "platform/assets/ContentReader.h"
#include "platform/device/Haptics.h"
#include "platform/input/Input.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/CanvasGroup.h"
#include "races/rival/scene/HapticManager.h"
#include "races/rival/scene/InputManager.h"
#include "races/rival/scene/UIScreen.h"

using RaceMechanics::Scripts::UIScreenType;
using RaceMechanics::Scripts::Extensions::HapticType;
using namespace RaceMechanics::Scripts::Managers;

namespace {

struct RaceSceneTest : testing::Test {
    // Declared before the object, so it is already there when the object is made.
    const NoErrors noErrors;
    SceneObject& object = SceneObject::New("Scene");
};

TEST_F(RaceSceneTest, TwoTapsAreADoubleTapForOneFrame) {
    Input::SetScreen({1000, 2000});
    auto& finger = object.AddComponent<InputManager>();
    int doubleTaps = 0;
    const auto play = [&](double seconds) {
        for (int frame = 0; frame < seconds * 100; frame++) {
            Frame::Run(0.01);
            // Adds the flag in each frame, so a double tap that stayed on for two frames would
            // count as two.
            doubleTaps += finger.DoubleTap;
        }
    };
    // A tap takes 0.2 seconds: 0.05 with the finger down and 0.15 without.
    const auto tap = [&] {
        Input::TouchChanged(1, TouchPhase::Began, {500, 500});
        play(0.05);
        Input::TouchChanged(1, TouchPhase::Ended, {500, 500});
        play(0.15);
    };
    tap();
    EXPECT_EQ(doubleTaps, 0);
    tap();
    EXPECT_EQ(doubleTaps, 1);
    tap();  // too soon to count
    EXPECT_EQ(doubleTaps, 1);
    // After a second's rest the next two taps make a new pair.
    play(1);
    tap();
    tap();
    EXPECT_EQ(doubleTaps, 2);
}

TEST_F(RaceSceneTest, ADragCountsByTheShorterSideOfTheScreen) {
    Input::SetScreen({3000, 1000});
    auto& finger = object.AddComponent<InputManager>();
    finger.directionMultiplier = 2;
    Input::TouchChanged(1, TouchPhase::Began, {500, 500});
    Frame::Run(0.01);
    EXPECT_TRUE(finger.TouchDown && finger.Touching);
    Input::TouchChanged(1, TouchPhase::Moved, {600, 500});
    Frame::Run(0.01);
    // 100 pixels of the shorter side, 1000, are 0.1, and the multiplier makes it 0.2. By the width
    // of 3000 it would be a third of that.
    EXPECT_FLOAT_EQ(finger.InputVector.x, 0.2f);
    Frame::Run(0.01);
    // The vector holds the movement of one frame, so a resting finger gives zero.
    EXPECT_EQ(finger.InputVector, glm::vec2(0));
    // He changes thumbs, the new one first.
    Input::TouchChanged(2, TouchPhase::Began, {200, 500});
    Frame::Run(0.01);
    Input::TouchChanged(1, TouchPhase::Ended, {600, 500});
    Frame::Run(0.01);
    // Lifting one thumb while the other is down isn't the end of the touch, and the 400 pixels
    // between them don't count as a drag.
    EXPECT_TRUE(finger.Touching && !finger.TouchUp);
    EXPECT_EQ(finger.InputVector, glm::vec2(0));
    Input::TouchChanged(2, TouchPhase::Moved, {250, 500});
    Frame::Run(0.01);
    // The remaining thumb steers now: 50 of 1000 pixels, times 2.
    EXPECT_FLOAT_EQ(finger.InputVector.x, 0.1f);
    // The first comes back, while the other still rests.
    Input::TouchChanged(3, TouchPhase::Began, {600, 500});
    Frame::Run(0.01);
    // The newest finger takes over from the resting one, again without a jump from 250 to 600.
    EXPECT_EQ(finger.InputVector, glm::vec2(0));
    Input::TouchChanged(3, TouchPhase::Moved, {700, 500});
    Frame::Run(0.01);
    EXPECT_FLOAT_EQ(finger.InputVector.x, 0.2f);
    for (const int thumb : {3, 2}) Input::TouchChanged(thumb, TouchPhase::Ended, {250, 500});
    // Both are lifted before this frame, and with the last finger gone the touch ends.
    Frame::Run(0.01);
    EXPECT_TRUE(finger.TouchUp && !finger.Touching);
}

TEST_F(RaceSceneTest, EachPrototypeSteersWithTheFinger) {
    Input::SetScreen({1000, 2000});
    object.AddComponent<InputManager>();
    for (const char* name : {"Car", "Carx", "SwipeDetector"}) {
        ContentReader reader("test");
        const std::string type = fmt::format("RaceMechanics::Scripts::GPT::{}", name);
        // The doubled braces are single ones in the JSON; fmt fills in just the type.
        SceneObject& racer = reader.BuildObject(
            Json::Parse(
                fmt::format(R"({{ "components": [{{ "type": "{}", "rotateTarget": ".", "carBody": "Body" }}],
                                          "children": [{{ "name": "Body" }}] }})",
                            type)),
            World::ActiveScene());
        // Reports what went wrong while reading, before the object is woken.
        reader.Report();
        World::Wake({&racer});
        const auto drag = [&](TouchPhase phase, float x) {
            Input::TouchChanged(1, phase, {x, 500});
            Frame::Run(0.02);
        };
        drag(TouchPhase::Began, 500);
        // Twenty steps of 10 pixels in 0.02 seconds each: a drag over a fifth of the screen's
        // width in 0.4 seconds.
        for (float x = 510; x <= 700; x += 10) drag(TouchPhase::Moved, x);
        EXPECT_GT(racer.transform.Position().x, 0.3f) << name;
        // The racer moves towards positive x, while the x of its forward direction becomes
        // negative.
        EXPECT_LT(racer.transform.Forward().x, -0.05f) << name;
        // The prototypes share one InputManager, so the finger is lifted and the racer removed
        // before the next one begins.
        drag(TouchPhase::Ended, 700);
        World::DestroyNow(&racer);
    }
}

TEST_F(RaceSceneTest, OnlyImpactsAreFeltAndOnlyByThoseWhoLikeIt) {
    for (const bool likes : {true, false}) {
        // Set before the manager is made, and each pass makes a new one, so it starts with this
        // choice.
        Preferences::Set("Vibration", likes ? "True" : "False");
        auto& haptics = SceneObject::New("Haptics").AddComponent<HapticManager>();
        // The counts go on from pass to pass, hence the difference.
        const int before = Haptics::Count(Haptic::Medium) + Haptics::Count(Haptic::Success);
        EventManager::SendHapticPulse(HapticType::Medium);
        EventManager::SendHapticPulse(HapticType::Success);
        // Here true is 1 and false 0: of the two pulses one is felt with vibration on and none
        // with it off.
        EXPECT_EQ(Haptics::Count(Haptic::Medium) + Haptics::Count(Haptic::Success) - before, likes);
        World::DestroyNow(&haptics.Object());
    }
}

TEST_F(RaceSceneTest, APanelShowsOnItsScreensAndStaysWhenTold) {
    using RaceMechanics::Scripts::UI::UIScreen;
    auto& panel = object.AddComponent<UIScreen>();
    panel.screenTypes = {UIScreenType::PAUSE, UIScreenType::GAME};
    // Nothing here adds a CanvasGroup, so the panel has to bring its own.
    const auto* group = object.GetComponent<CanvasGroup>();
    const auto alphaOn = [&](UIScreenType screen) {
        EventManager::OnChangeScreen(screen);
        // Half a second is enough for the panel to finish showing or hiding.
        Frame::RunFor(0.5);
        return group->Alpha();
    };
    EXPECT_EQ(alphaOn(UIScreenType::WIN), 0);
    EXPECT_EQ(alphaOn(UIScreenType::GAME), 1);
    panel.manuelHide = true;
    // WIN isn't among its screens and hid it before. With manuelHide set it stays until Hide() is
    // called.
    EXPECT_EQ(alphaOn(UIScreenType::WIN), 1);
    panel.Hide();
    Frame::RunFor(0.5);
    EXPECT_EQ(group->Alpha(), 0);
}

}  // namespace

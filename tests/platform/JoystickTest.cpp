/*
 * Drives an on-screen stick with simulated touches and checks, after each step, the direction it
 * reports and where its base stands. The touches form one running sequence, so every expectation
 * rests on the steps before it. Each simulated touch is followed by a short frame, which lets the
 * stick take it in before its state is read.
 */
#include <gtest/gtest.h>

#include "platform/app/Frame.h"
#include "platform/input/Input.h"
#include "platform/objects/World.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Joystick.h"
#include "platform/ui/RectTransform.h"

TEST(JoystickTest, ComesUnderTheThumbAndFollowsIt) {
    SceneObject& screen = SceneObject::New("Screen");
    screen.AddComponent<Canvas>();
    SceneObject& object = SceneObject::New("Stick", &screen);
    object.AddComponent<RectTransform>().SetSizeDelta({1000, 800});
    auto& stick = object.AddComponent<Joystick>();
    const auto touch = [](TouchPhase phase, glm::vec2 at, int finger = 1) {
        Input::TouchChanged(finger, phase, at);
        Frame::Run(0.01);
    };
    const auto expect = [&](glm::vec2 direction, glm::vec2 base) {
        EXPECT_NEAR(stick.Direction().x, direction.x, 0.01);
        EXPECT_NEAR(stick.Direction().y, direction.y, 0.01);
        EXPECT_NEAR(stick.base->Place().Position().x, base.x, 0.1);
        EXPECT_NEAR(stick.base->Place().Position().y, base.y, 0.1);
    };
    const glm::vec2 middle{540, 960}, thumb{300, 800};
    // Half the width of the base is the travel for full deflection: a thumb moved by reach / 2
    // gives 0.5, and one moved by 10 * reach is cut to 1.
    const float reach = stick.base->Width() / 2;
    Frame::Run(0.01);
    expect({0, 0}, middle);
    touch(TouchPhase::Began, thumb);
    expect({0, 0}, thumb);
    touch(TouchPhase::Moved, thumb + glm::vec2(0, reach / 2));
    expect({0, 0.5f}, thumb);
    touch(TouchPhase::Moved, thumb + glm::vec2(-10 * reach, 0));  // out of its rectangle
    expect({-1, 0}, thumb);
    touch(TouchPhase::Began, middle, 2);  // belongs to nobody
    touch(TouchPhase::Ended, middle, 2);
    expect({-1, 0}, thumb);
    // No frame runs before the check, so the direction must fall to zero at once, while the base
    // stays under the finger still held down.
    stick.SetInteractable(false);
    expect({0, 0}, thumb);
    stick.SetInteractable(true);
    touch(TouchPhase::Ended, thumb);
    expect({0, 0}, middle);

    touch(TouchPhase::Began, thumb);
    touch(TouchPhase::Moved, thumb + glm::vec2(reach, 0));
    object.SetActive(false);
    object.SetActive(true);
    // Switching the object off must itself forget the held finger, as no Ended follows and no
    // frame runs.
    expect({0, 0}, middle);
}

/*
 * Moves a car along a path with a camera behind it, plants trees beside the path and counts taps.
 * The driver moves the car in OnFrame and the chase follows in OnLateFrame, so the camera sees
 * where the car is now.
 */
#include "program/demo/Demo.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/objects/Copy.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

REGISTER(DemoDriver)
REGISTER(DemoChase)
REGISTER(DemoAlley)
REGISTER(DemoCounter)

void DemoDriver::OnFrame() {
    const float goal = Input::MouseHeld() ? topSpeed : cruiseSpeed;
    const float change = acceleration * Clock::Delta();
    // Speed nears its goal by at most acceleration times the frame: at 12 and 0.02 seconds that is
    // 0.24 m/s. The clamp also lands on the goal without overshooting.
    speed += std::clamp(goal - speed, -change, change);
    car->Move(speed * Clock::Delta());
    const int kilometresPerHour = static_cast<int>(std::lround(speed * 3.6f));
    // The text is made anew only when the rounded number changes. Since shown begins at -1, even 0
    // km/h is written once.
    if (kilometresPerHour != shown) speedLabel->SetText(Text::Format("{0} km/h", shown = kilometresPerHour));
}

void DemoChase::OnLateFrame() {
    const Transform& car = target->transform;
    const glm::vec3 goal = car.ToWorld(seat);
    // The exponential makes the pace independent of the frame rate: two frames of 0.05 seconds
    // close the same share of a gap as one of 0.1, about 39% at a stiffness of 5. The first frame
    // takes the whole way, so the camera doesn't fly in from where it was placed.
    const float share = placed ? 1 - std::exp(-stiffness * Clock::Delta()) : 1;
    placed = true;
    Place().SetPosition(glm::mix(Place().Position(), goal, share));
    Place().LookAt(car.ToWorld({0, 0.9f, 2.5f}));
}

void DemoAlley::OnCreated() {
    const auto count = static_cast<int>(path->spline.Length() / spacing);
    for (int i = 0; i < 2 * count; i++) {
        // The whole-number division gives trees 0 and 1 the same point of the path, one on each
        // side, then 2 and 3 the next.
        const SplineFrame frame = path->At(i / 2 * spacing);
        // The remainders scatter the trees without chance, so each run plants the same alley. Tree
        // 1 stands 37 % 11 = 4 further out than distance.
        const float side = (i % 2 ? 1.0f : -1.0f) * (distance + static_cast<float>(i * 37 % 11));
        SceneObject& copy = CopyAt(*tree, frame.Beside(side), frame.Rotation(), &Object());
        copy.transform.SetLocalScale(0.8f + 0.09f * static_cast<float>(i * 13 % 7));
        copy.SetActive(true);
    }
}

void DemoCounter::Count() { label->SetText(Text::Format("{0} taps", ++taps)); }

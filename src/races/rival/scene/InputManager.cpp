/*
 * Follows one finger, or the mouse, from frame to frame and turns its drag into a direction.
 * OnFrame compares the finger from FindFinger with the state of the last frame to tell when a
 * touch begins or ends, and CountTap looks for double taps among the beginnings. Time is unscaled
 * throughout, so slowing the game doesn't change how taps are judged.
 */
#include "races/rival/scene/InputManager.h"

#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/time/Clock.h"
#include "platform/ui/Ui.h"

namespace RaceMechanics::Scripts::Managers {

REGISTER(InputManager)

glm::vec2 InputManager::GetTouchPosition() { return Input::MousePosition(); }
bool InputManager::IsPointerOverUIObject() { return Ui::Front(GetTouchPosition()) != nullptr; }

/// Who changes thumbs, the new one first, drives on with that, until the other comes back.
const Touch* InputManager::FindFinger() {
    const Touch* found = nullptr;
    for (const Touch& finger : Input::Presses()) {
        if (finger.phase >= TouchPhase::Ended) continue;
        // The mouse wins over fingers found earlier in the list.
        if (Input::IsMouse(finger)) return &finger;
        if (!found) found = &finger;
    }
    return found;
}

void InputManager::OnFrame() {
    const bool wasTouching = Touching;
    const Touch* finger = FindFinger();
    Touching = finger != nullptr;
    TouchDown = Touching && !wasTouching;
    TouchUp = !Touching && wasTouching;
    DoubleTap = false;
    if (TouchDown) CountTap();

    const glm::vec2 before = _direction;
    _direction = InputVector = glm::vec2(0);
    // A new finger sets a new origin and leaves the direction at 0, so the distance between two
    // thumbs never counts as a drag.
    if (finger && (TouchDown || finger->id != _finger)) {
        _finger = finger->id;
        _touchPosition = finger->position;
    } else if (finger) {
        // With a multiplier of 4, a drag of 270 pixels on a shorter side of 1080 gives 1, which
        // Drag turns back into 0.25.
        _direction = (finger->position - _touchPosition) * directionMultiplier / Input::ShorterSide();
        if (const float length = glm::length(_direction); length > directionMagnitude)
            _direction *= directionMagnitude / length;
        InputVector = _direction - before;
    }
    _doubleTapTimer -= Clock::UnscaledDelta();
}

void InputManager::CountTap() {
    constexpr float lockOut = 1;  // second, after a double tap
    // Taps during the lock-out aren't even remembered. After taps at 5.0 and 5.2 seconds make a
    // double tap, one at 5.4 changes nothing.
    if (_doubleTapTimer > 0) return;
    const double now = Clock::UnscaledTime();
    DoubleTap = _lastTapTime >= 0 && now - _lastTapTime < doubleTapMaxTime;
    if (DoubleTap) _doubleTapTimer = lockOut;
    _lastTapTime = now;
}

}  // namespace RaceMechanics::Scripts::Managers

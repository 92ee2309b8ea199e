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

void InputManager::OnFrame() {
    const bool wasTouching = Touching;
    DoubleTap = false;
    if (Input::MouseDown()) {
        _touchPosition = GetTouchPosition();
        CountTap();
    }
    Touching = Input::MouseHeld();
    TouchDown = Touching && !wasTouching;
    TouchUp = !Touching && wasTouching;

    const glm::vec2 before = TouchDown ? glm::vec2(0) : _direction;
    _direction = glm::vec2(0);
    if (Touching) {
        _direction = (GetTouchPosition() - _touchPosition) * directionMultiplier / Input::ScreenSize().x;
        if (const float length = glm::length(_direction); length > directionMagnitude)
            _direction *= directionMagnitude / length;
    }
    InputVector = Touching ? _direction - before : glm::vec2(0);
    _doubleTapTimer -= Clock::UnscaledDelta();
}

void InputManager::CountTap() {
    constexpr float lockOut = 1;  // second, after a double tap
    if (_doubleTapTimer > 0) return;
    const double now = Clock::UnscaledTime();
    DoubleTap = _lastTapTime >= 0 && now - _lastTapTime < doubleTapMaxTime;
    if (DoubleTap) _doubleTapTimer = lockOut;
    _lastTapTime = now;
}

}  // namespace RaceMechanics::Scripts::Managers

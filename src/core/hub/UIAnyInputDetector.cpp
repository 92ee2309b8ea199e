#include "core/hub/EventManager.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/time/Clock.h"
#include "platform/ui/Ui.h"

using Managers::EventManager;

/// Tells the hub of every press, click and turn of the wheel that meets the user interface, whatever is
/// there. Panels that close on a tap anywhere listen.
class UIAnyInputDetector : public Component {
    static constexpr double CLICK_THRESHOLD = 0.25;  // seconds

    void OnFrame() override {
        for (int button = 0; button < 3; button++) FollowMouse(button);
        for (const Touch& touch : Input::Touches()) {
            if (touch.phase == TouchPhase::Began && IsOverUi(touch.position)) EventManager::PointerDown();
            if (touch.phase == TouchPhase::Ended && IsOverUi(touch.position)) EventManager::PointerUp();
        }
        if (Input::Scroll() != glm::vec2(0) && IsOverUi(Input::MousePosition()))
            EventManager::PointerScroll();
    }

    void FollowMouse(int button) {
        const glm::vec2 mouse = Input::MousePosition();
        const double now = Clock::UnscaledTime();
        if (Input::MouseDown(button) && IsOverUi(mouse)) {
            EventManager::PointerDown();
            _lastMouseButton = button;
            _lastMouseDownTime = now;
        }
        if (!Input::MouseUp(button)) return;
        if (IsOverUi(mouse)) EventManager::PointerUp();
        const bool isClick = button == _lastMouseButton && now - _lastMouseDownTime <= CLICK_THRESHOLD;
        if (isClick && IsOverUi(mouse)) EventManager::PointerClick();
    }

    static bool IsOverUi(glm::vec2 pixel) { return !Ui::Raycast(pixel).empty(); }

    int _lastMouseButton = -1;
    double _lastMouseDownTime = 0;
};

REGISTER(UIAnyInputDetector)

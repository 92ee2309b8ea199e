#include "core/hub/UntilPress.h"
#include "core/hub/events/Touches.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/objects/Component.h"
#include "platform/time/Clock.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

enum class UIInputPhase { Down, Up, Click, Scroll };

/// Something that the player does at a place of the screen.
struct UIInputEvent {
    UIInputPhase phase{};
    glm::vec2 screenPosition{0};  // pixels
    int pointerId = 0;            // of the mouse button or the finger; -1 for the wheel
    /// What is there of the user interface, the foremost first, and that one by itself.
    std::vector<SceneObject*> raycastChain = Ui::Raycast(screenPosition);
    SceneObject* topmost = raycastChain.empty() ? nullptr : raycastChain.front();
};

/// Tells the hub of every press, click and turn of the wheel that meets the user interface, whatever is
/// there. What shows `UntilPress` goes by every press and turn, also beside it.
class UIAnyInputDetector : public Component {
    static constexpr double CLICK_THRESHOLD = 0.25;  // seconds

    void OnFrame() override {
        for (int button = 0; button < 3; button++) FollowMouse(button);
        for (const Touch& touch : Input::Touches()) {
            if (Input::IsMouse(touch)) continue;
            if (touch.phase == TouchPhase::Began) Tell({UIInputPhase::Down, touch.position, touch.id});
            if (touch.phase == TouchPhase::Ended) Tell({UIInputPhase::Up, touch.position, touch.id});
        }
        if (Input::Scroll() != glm::vec2(0)) Tell({UIInputPhase::Scroll, Input::MousePosition(), -1});
    }

    void FollowMouse(int button) {
        const glm::vec2 mouse = Input::MousePosition();
        const double now = Clock::UnscaledTime();
        if (Input::MouseDown(button) && Tell({UIInputPhase::Down, mouse, button})) {
            _lastMouseButton = button;
            _lastMouseDownTime = now;
        }
        if (!Input::MouseUp(button)) return;
        Tell({UIInputPhase::Up, mouse, button});
        const bool isClick = button == _lastMouseButton && now - _lastMouseDownTime <= CLICK_THRESHOLD;
        if (isClick) Tell({UIInputPhase::Click, mouse, button});
    }

    /// Answers whether it meets the user interface.
    static bool Tell(const UIInputEvent& input) {
        const Event<>* const events[] = {&Hub::PointerDown, &Hub::PointerUp, &Hub::PointerClick,
                                         &Hub::PointerScroll};
        if (input.phase == UIInputPhase::Down || input.phase == UIInputPhase::Scroll)
            UntilPress::ClickedAnywhere();
        if (input.topmost) (*events[static_cast<int>(input.phase)])();
        return input.topmost;
    }

    int _lastMouseButton = -1;
    double _lastMouseDownTime = 0;
};

REGISTER(UIAnyInputDetector)

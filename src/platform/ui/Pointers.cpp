#include "platform/ui/Pointers.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"
#include "platform/time/Clock.h"
#include "platform/ui/Pointer.h"
#include "platform/ui/Selectable.h"
#include "platform/ui/Ui.h"

namespace {
/// How far a finger moves before a press becomes a drag, as a share of the screen's height.
constexpr float dragDistance = 0.008f;

struct Press {
    PointerEvent event;
    double began = 0;  // when it came down
    Ref<SceneObject> hovered;
    Ref<SceneObject> presses;  // heard it go down, and shall hear it go up
    Ref<SceneObject> clicks;   // may be clicked; none once that is ruled out
    Ref<SceneObject> drags;
};

struct Tap {
    double began = 0, ended = 0;  // when the finger came down and went up
    glm::vec2 position{0};
    Ref<SceneObject> clicked;  // what he aimed at, as it lay there when the finger came down
};

std::vector<Tap> lastTaps;    // of this moment: each thumb has a spot of its own
std::vector<Press> pressing;  // the fingers that are down; the mouse always
Ref<Selectable> selected;
glm::vec2 mouseAt{0};

/// The nearest object, from this one up, with a running component that handles `Handler`'s events.
template <class Handler>
SceneObject* FindHandler(SceneObject* object) {
    for (; object; object = object->Parent()) {
        for (Component* component : object->Components()) {
            if (component->IsRunning() && dynamic_cast<Handler*>(component)) return object;
        }
    }
    return nullptr;
}

/// Tells all components of an object that handle such an event.
template <class Handler>
void Tell(const Ref<SceneObject>& object, void (Handler::*method)(const PointerEvent&),
          const PointerEvent& event) {
    if (!object) return;
    const std::vector<Component*> components = object->Components();  // the handlers may change them
    const PointerEvent copy = event;
    for (Component* component : components) {
        if (!component->Life().Alive() || !component->IsRunning()) continue;
        Handler* handler = dynamic_cast<Handler*>(component);
        if (!handler) continue;
        try {
            (handler->*method)(copy);
        } catch (...) {
            if (const auto reason = CaughtFailure())
                Log::Error("{} failed to handle a pointer: {}", component->Describe(), *reason);
        }
    }
}

bool CanClick(const SceneObject* object) {
    if (!object || !object->IsActive()) return false;
    const Selectable* widget = object->GetComponent<Selectable>();
    return !widget || (widget->IsRunning() && widget->IsInteractable() && widget->IsRead());
}

void Hover(Press& press, SceneObject* front) {
    SceneObject* now = FindHandler<HoverHandler>(front);
    if (now == press.hovered) return;
    const Ref<SceneObject> before = std::exchange(press.hovered, now);
    Tell(before, &HoverHandler::OnPointerExit, press.event);
    Tell(press.hovered, &HoverHandler::OnPointerEnter, press.event);
}

/// A finger that rests stays over its widget until that goes. Looking anew for it in each frame would cost
/// as much as the rest of the game.
bool MayHaveLeft(const Press& press) {
    return press.event.delta != glm::vec2(0) || (press.hovered && !press.hovered->IsActive());
}

/// The last tap here, if something else lies there now.
const Tap* LastTapOnOther(glm::vec2 position) {
    constexpr float spot = 0.04f;  // as a share of the screen's height
    const auto tap = std::find_if(lastTaps.rbegin(), lastTaps.rend(), [position](const Tap& each) {
        return glm::distance(position, each.position) <= spot * Input::ScreenSize().y;
    });
    if (tap == lastTaps.rend()) return nullptr;
    return tap->clicked != FindHandler<ClickHandler>(Ui::Front(tap->position)) ? &*tap : nullptr;
}

void Begin(Press& press) {
    press.began = Clock::UnscaledTime();
    press.event.pressPosition = press.event.position;
    Ref<SceneObject> front = Ui::Front(press.event.position);
    press.event.pressed = front;
    press.presses = FindHandler<PressHandler>(front);
    press.clicks = FindHandler<ClickHandler>(front);
    press.drags = FindHandler<DragHandler>(front);
    Selectable* clicked = press.clicks ? press.clicks->GetComponent<Selectable>() : nullptr;
    const Tap* before = clicked ? LastTapOnOther(press.event.position) : nullptr;
    if (before) clicked->ReadAfter(before->began, before->ended);
    if (!CanClick(press.clicks)) press.clicks = nullptr;
    for (SceneObject* at = press.drags; at; at = FindHandler<DragHandler>(at->Parent()))
        if (at->GetComponent<DragHandler>()->OnTouched()) press.presses = press.clicks = nullptr;

    Selectable* widget = front ? front->GetComponentInParent<Selectable>() : nullptr;
    Pointers::Select(widget && widget->IsInteractable() ? widget : nullptr);
    Hover(press, front);
    Tell(press.presses, &PressHandler::OnPointerDown, press.event);
}

/// The drag goes to the nearest handler that wants one in this direction, or else to the nearest.
Ref<SceneObject> DragTarget(const Press& press, glm::vec2 way) {
    for (SceneObject* at = press.drags; at; at = FindHandler<DragHandler>(at->Parent())) {
        const DragHandler* handler = at->GetComponent<DragHandler>();
        if (handler && handler->TakesDrag(way)) return at;
    }
    return press.drags;
}

void Move(Press& press) {
    if (!CanClick(press.clicks)) press.clicks = nullptr;
    const glm::vec2 way = press.event.position - press.event.pressPosition;
    if (!press.event.isDragging && press.drags && glm::length(way) > dragDistance * Input::ScreenSize().y) {
        press.drags = DragTarget(press, way);
        press.event.isDragging = true;
        if (press.drags != press.presses) {
            press.clicks = nullptr;
            Tell(std::exchange(press.presses, nullptr), &PressHandler::OnPointerUp, press.event);
        }
        Tell(press.drags, &DragHandler::OnBeginDrag, press.event);
    }
    if (press.event.isDragging && press.event.delta != glm::vec2(0))
        Tell(press.drags, &DragHandler::OnDrag, press.event);
}

/// Thumbs tap twice. If the first tap has brought something else there, the second is not meant for it. What
/// is `readFirst` had its time before the finger came down.
bool IsMeant(const Press& press) {
    const Selectable* widget = press.clicks->GetComponent<Selectable>();
    const Tap* before = LastTapOnOther(press.event.position);
    return !before || (widget && widget->readFirst) || Clock::UnscaledTime() - before->ended >= 0.3;
}

void Remember(const Press& press) {
    const double now = Clock::UnscaledTime();
    std::erase_if(lastTaps, [now](const Tap& tap) { return now - tap.ended > 1; });
    lastTaps.push_back(
        {press.began, now, press.event.pressPosition, FindHandler<ClickHandler>(press.event.pressed)});
}

void End(Press& press, bool cancelled) {
    const Ref<SceneObject> clicked = FindHandler<ClickHandler>(Ui::Front(press.event.position));
    const bool clicks = !cancelled && clicked && clicked == press.clicks && IsMeant(press);
    Remember(press);
    const Ref<SceneObject> presses = std::exchange(press.presses, nullptr);
    Tell(presses, &PressHandler::OnPointerUp, press.event);
    if (clicks && CanClick(clicked)) Tell(clicked, &ClickHandler::OnPointerClick, press.event);
    if (press.event.isDragging) Tell(press.drags, &DragHandler::OnEndDrag, press.event);
}

Press& Find(int pointer) {
    const auto found = std::find_if(pressing.begin(), pressing.end(),
                                    [&](const Press& press) { return press.event.pointer == pointer; });
    if (found != pressing.end()) return *found;
    return pressing.emplace_back(Press{.event = {.pointer = pointer}});
}

void Forget(int pointer) {
    std::erase_if(pressing, [&](const Press& press) { return press.event.pointer == pointer; });
}

/// A mouse that moves without being pressed. What a finger did to the mouse is not of interest.
void HoverMouse() {
    const glm::vec2 now = Input::MousePosition();
    if (std::exchange(mouseAt, now) == now || !Input::Presses().empty()) return;
    Press& mouse = Find(Input::mousePointer);
    mouse.event.position = now;
    Hover(mouse, Ui::Front(now));
}

}  // namespace

bool Pointers::IsPressed(const SceneObject& object) {
    return std::any_of(pressing.begin(), pressing.end(), [&](const Press& press) {
        return press.presses == &object && press.hovered == &object;
    });
}

bool Pointers::IsHovered(const SceneObject& object) {
    return std::any_of(pressing.begin(), pressing.end(),
                       [&](const Press& press) { return press.hovered == &object; });
}

Selectable* Pointers::Selected() { return selected; }

void Pointers::Select(Selectable* widget) {
    if (widget == selected) return;
    const Ref<Selectable> before = std::exchange(selected, widget);
    if (before) {
        before->OnSelected(false);
        before->ShowState();
    }
    if (widget && selected == widget) {
        widget->OnSelected(true);
        widget->ShowState();
    }
}

void Pointers::Handle() {
    for (const Touch& touch : Input::Presses()) {
        Press& kept = Find(touch.id);
        kept.event.position = touch.position;
        kept.event.delta = touch.delta;
        const bool isOver = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
        if (touch.phase == TouchPhase::Began) {
            kept.event.isDragging = false;
            Begin(kept);
        } else {
            if (!isOver && MayHaveLeft(kept)) Hover(kept, Ui::Front(touch.position));
            Move(kept);
        }
        if (!isOver) continue;
        End(kept, touch.phase == TouchPhase::Cancelled);
        if (touch.id == Input::mousePointer) continue;
        Hover(kept, nullptr);
        Forget(touch.id);
    }
    HoverMouse();
    if (Input::Scroll() != glm::vec2(0)) {
        const PointerEvent event{
            .pointer = Input::mousePointer, .position = Input::MousePosition(), .scroll = Input::Scroll()};
        Tell(FindHandler<WheelHandler>(Ui::Front(event.position)), &WheelHandler::OnWheel, event);
    }
    if (selected && selected->IsRunning()) selected->OnKeys();
}

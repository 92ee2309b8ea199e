#pragma once
#include <glm/vec2.hpp>

#include "platform/objects/SceneObject.h"

/// What a finger or the mouse does to a widget.
struct PointerEvent {
    int pointer = 0;        // the finger's id, or `Input::mousePointer`
    glm::vec2 position{0};  // on the screen, in pixels
    glm::vec2 pressPosition{0};
    glm::vec2 delta{0};        // since the last frame
    glm::vec2 scroll{0};       // of the wheel
    Ref<SceneObject> pressed;  // the object on which it came down
    bool isDragging = false;
};

// A component that wants to hear of pointers implements one or several of these. What is not handled on the
// object that was hit goes to the nearest one above it that does.

struct PressHandler {
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    /// Wherever the pointer is by then.
    virtual void OnPointerUp(const PointerEvent& /*event*/) {}
};
struct ClickHandler {
    /// Came down and went up on this object, without a drag in between.
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};
struct DragHandler {
    /// Whether a drag that begins this way is for it; if not, one further up may take it.
    virtual bool TakesDrag(glm::vec2 /*way*/) const { return true; }
    /// A finger came down on it, or on something in it. True if it stops it, and is meant for nothing else.
    virtual bool OnTouched() { return false; }
    virtual void OnBeginDrag(const PointerEvent& /*event*/) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent& /*event*/) {}
};
struct WheelHandler {
    virtual void OnWheel(const PointerEvent& event) = 0;
};
/// The mouse comes and goes, or a finger that is down does.
struct HoverHandler {
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};

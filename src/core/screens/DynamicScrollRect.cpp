/*
 * Scrolls a long list along one axis and has its cells updated as it moves. Positions count from 0
 * at the start to End, whichever the axis, and Along turns points and speeds into that measure. A
 * drag, a glide by tween and the view's own momentum can each move the content; a drag or a new
 * glide ends the running tween, and momentum is left alone while either lasts. Past an end the
 * movement is damped, then RunBack returns it.
 */
#include "core/screens/DynamicScrollRect.h"

#include <algorithm>
#include <cmath>

#include "core/screens/ScrollContent.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"
#include "platform/ui/RectTransform.h"

namespace InventorySystem {

REGISTER(DynamicScrollRect)

void DynamicScrollRect::OnCreated() {
    movement = ScrollMovement::Unrestricted;  // it keeps its ends by itself
    vertical = !horizontal;
    // Set before the base class is created, so that it finds its content there.
    if (!content) content = &RectTransform::On(Cells().Object());
    ScrollView::OnCreated();
    Listen(onValueChanged, &DynamicScrollRect::OnScrolled);
}

ScrollContent& DynamicScrollRect::Cells() const {
    return *Ref(Object().GetComponentInChildren<ScrollContent>(true));
}

float DynamicScrollRect::Position() const { return Along(content->AnchoredPosition()); }
float DynamicScrollRect::Window() const { return View().Size()[horizontal ? 0 : 1]; }
// A list shorter than the window has its end at 0, so it can't be scrolled away.
float DynamicScrollRect::End() const { return std::max(0.0f, Cells().Length() - Window()); }

void DynamicScrollRect::MoveTo(float position) {
    SetContentPosition(horizontal ? glm::vec2(-position, 0) : glm::vec2(0, position));
    Cells().UpdateItems();
}

void DynamicScrollRect::ResetContent() {
    StopMovement();
    _motion.Kill();
    SetContentPosition({0, 0});
}

void DynamicScrollRect::GlideTo(float position, float seconds) {
    StopMovement();
    _motion.Kill();
    _motion = Tween::Value(
                  this, [this](float place) { MoveTo(place); }, Position(), position, seconds)
                  .Ease(Ease::Linear)
                  .Unscaled();
}

void DynamicScrollRect::RunBack() { GlideTo(std::clamp(Position(), 0.0f, End()), 0.25f); }

void DynamicScrollRect::StartFocus(const ScrollItem& focusItem) {
    const float start = Cells().PositionOf(focusItem), end = start + Cells().ItemLength();
    // A cell that is wholly visible leaves the target at the present position.
    float target = Position();
    if (start < target) {
        target = start - _focusSettings.FocusOffset;
    } else if (end > target + Window()) {
        target = end - Window() + _focusSettings.FocusOffset;
    }
    GlideTo(std::clamp(target, 0.0f, End()), _focusSettings.FocusDuration);
}

void DynamicScrollRect::CentreOn(int index, float seconds) {
    // In a window of 600 with cells of 100 this is 250: a cell at 500 brings the list to 250,
    // while one at 0 would need -250 and is held at 0.
    const float before = (Window() - Cells().ItemLength()) / 2;
    GlideTo(std::clamp(Cells().PositionOf(index) - before, 0.0f, End()), seconds);
}

bool DynamicScrollRect::IsDragValid(float delta) const {
    // Past an end, the way back into the list still counts as free.
    return delta > 0 ? Position() <= End() : delta < 0 ? Position() > 0 : Restriction() == 0;
}

float DynamicScrollRect::Restriction() const {
    // Negative within the list, which the clamp makes 0. With an end at 400 and a range of 125,
    // position 450 gives 50 / 125 = 0.4. The lower bound of 1 keeps a range of 0 from dividing by
    // zero.
    const float over = std::max(-Position(), Position() - End());
    return std::clamp(over / std::max(_restrictionSettings.ContentOverflowRange, 1.0f), 0.0f, 1.0f);
}

bool DynamicScrollRect::OnTouched() {
    return Restriction() == 0 && ScrollView::OnTouched();  // past an end it has to come back
}

void DynamicScrollRect::OnBeginDrag(const PointerEvent& event) {
    ScrollView::OnBeginDrag(event);
    const std::optional<glm::vec2> point = View().FromScreen(event.position);
    if (!point) return;
    _motion.Kill();
    _isDragging = true;
    _contentStartPos = Position();
    _dragStartingPosition = _dragCurPosition = Along(*point);
}

void DynamicScrollRect::OnDrag(const PointerEvent& event) {
    const std::optional<glm::vec2> point = View().FromScreen(event.position);
    if (!_isDragging || !point) return;
    const float finger = Along(*point);
    const float free = _contentStartPos + finger - _dragStartingPosition;
    if (IsDragValid(finger - _dragCurPosition)) {
        _dragCurPosition = finger;
        MoveTo(free);
    } else {
        // At a restriction of 0.4, a finger asking for 480 while the list is at 450 gets 468; at 1
        // the list stays put.
        MoveTo(std::lerp(free, Position(), Restriction()));
    }
}

void DynamicScrollRect::OnEndDrag(const PointerEvent& event) {
    ScrollView::OnEndDrag(event);
    _isDragging = false;
    if (Restriction() > 0) RunBack();
}

/// It glides on by itself; past an end it is slowed down, and comes back.
void DynamicScrollRect::OnScrolled(glm::vec2 /*normalised*/) {
    if (_isDragging || _motion.IsRunning()) return;
    const float speed = Along(Velocity());
    // The scroll view has moved the content by itself here, so only the cells have to follow.
    if (IsDragValid(speed)) return Cells().UpdateItems();
    const float step = speed * Clock::UnscaledDelta();
    MoveTo(Position() + (1 - Restriction()) * step);
    SetVelocity(Velocity() * _restrictionSettings.ContentDecelerationInOverflow);
    // Once the slowed step falls below 5 the list turns back. With a factor of 0.5, a step of 8
    // counts as 4 and is enough.
    if (std::abs(step) * _restrictionSettings.ContentDecelerationInOverflow < 5) RunBack();
}

}  // namespace InventorySystem

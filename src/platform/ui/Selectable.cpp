/*
 * Derives a widget's state and fades its target graphic to the colour for it. The state is not
 * stored: ShowState works it out anew from the switch, the groups and Pointers whenever one of the
 * callbacks asks. The time in `came` is shared by ReadAnew and ReadAfter, which set it, and
 * IsRead, which measures from it.
 */
#include "platform/ui/Selectable.h"

#include <algorithm>

#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/Pointers.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

const Colour& StateColours::Of(SelectionState state) const {
    switch (state) {
        case SelectionState::Highlighted:
            return highlighted;
        case SelectionState::Pressed:
            return pressed;
        case SelectionState::Selected:
            return selected;
        case SelectionState::Disabled:
            return disabled;
        case SelectionState::Normal:
            break;
    }
    return normal;
}

RectTransform& Selectable::Rect() const { return RectTransform::On(Object()); }

void Selectable::OnCreated() {
    Rect();
    const std::vector<Graphic*> graphics = Object().GetComponentsInChildren<Graphic>(true);
    if (std::none_of(graphics.begin(), graphics.end(),
                     [](const Graphic* graphic) { return graphic->raycastTarget; })) {
        MakeLook();
        PreferSize();
    }
    // Comes after MakeLook so that a graphic added there can be found.
    if (!targetGraphic) targetGraphic = GetComponent<Graphic>();
}

void Selectable::OnEnabled() {
    ReadAnew();
    ShowState(true);
}

void Selectable::PreferSize() const {
    if (GetComponent<LayoutElement>()) return;
    auto& element = AddComponent<LayoutElement>();
    element.preferred = {3 * Style::rowHeight, Style::rowHeight};
    element.Changed();
}

void Selectable::SetInteractable(bool value) {
    if (std::exchange(interactable, value) == value) return;
    // Has to be read before ReadAnew overwrites `came`. A widget that came in this frame takes its
    // new colour at once instead of fading.
    const bool isUnseen = came == Clock::UnscaledTime();  // it came in this frame
    ReadAnew();
    if (IsRunning()) ShowState(isUnseen);
}

bool Selectable::IsInteractable() const { return interactable && CanvasGroup::Allow(Object()); }

bool Selectable::IsRead() const {
    constexpr double glance = 0.5;  // seconds, also for a thumb that was tapping and has to stop
    return !readFirst || Clock::UnscaledTime() - came >= glance;
}

void Selectable::ReadAnew() { came = Clock::UnscaledTime(); }

void Selectable::ReadAfter(double tapBegan, double tapEnded) {
    // For a tap from 2.0 to 2.1, a widget that came at 1.9 counts from 2.1 and is read at 2.6; one
    // that came at 2.05 keeps its time.
    if (came < tapBegan) came = tapEnded;
}

SelectionState Selectable::State() const {
    // The order is the precedence: a disabled widget never shows as pressed, and a selected one
    // does not show hovering.
    if (!IsInteractable()) return SelectionState::Disabled;
    if (Pointers::IsPressed(Object())) return SelectionState::Pressed;
    if (Pointers::Selected() == this) return SelectionState::Selected;
    return Pointers::IsHovered(Object()) ? SelectionState::Highlighted : SelectionState::Normal;
}

void Selectable::OnStateChanged(SelectionState state, bool instant) {
    if (targetGraphic) targetGraphic->FadeTint(colours.Of(state), instant ? 0 : colours.fadeDuration);
}

void Selectable::Select() { Pointers::Select(this); }

#pragma once
#include "platform/events/Event.h"
#include "platform/ui/Selectable.h"
#include "platform/ui/UiMotion.h"

/// Something to tap, which gives way under the finger and springs back. The game's own buttons derive from
/// it.
class Button : public Selectable, public ClickHandler, public UiMotion {
public:
    Event<> onClick;

protected:
    void MakeLook() override;
    void OnEnabled() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    bool Step(float seconds) override;

    bool isHeld = false;
    float pressedIn = 0;  // by which share of its size
    float sinceRelease = 0;
};

#pragma once
#include "platform/events/Event.h"
#include "platform/ui/Selectable.h"

/// Something to tap. The game's own buttons derive from it.
class Button : public Selectable, public ClickHandler {
public:
    Event<> onClick;

protected:
    void MakeLook() override;
    void OnPointerClick(const PointerEvent& event) override;
};

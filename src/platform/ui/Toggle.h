#pragma once
#include "platform/events/Event.h"
#include "platform/ui/Selectable.h"

/// A switch with a mark that shows while it is on.
class Toggle : public Selectable, public ClickHandler {
public:
    Event<bool> onValueChanged;
    Ref<Graphic> mark;
    FIELDS_AFTER(Selectable, isOn, mark)

    bool IsOn() const { return isOn; }
    void SetOn(bool value, bool tell = true);

protected:
    void OnCreated() override;
    void MakeLook() override;
    void OnPointerClick(const PointerEvent& /*event*/) override { SetOn(!isOn); }

private:
    void ShowMark();

    bool isOn = false;
};

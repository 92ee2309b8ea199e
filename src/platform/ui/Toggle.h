#pragma once
#include "platform/events/Event.h"
#include "platform/ui/Selectable.h"

class Toggle;

/// Of its toggles one at most is on.
class ToggleGroup final : public Component {
public:
    /// Whether a tap on the one that is on switches it off.
    bool allowSwitchOff = false;
    FIELDS(allowSwitchOff)

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles;
};

/// A switch with a mark that shows while it is on.
class Toggle : public Selectable, public ClickHandler {
public:
    Event<bool> onValueChanged;
    Ref<Graphic> mark;
    FIELDS_AFTER(Selectable, isOn, mark, group)

    bool IsOn() const { return isOn; }
    void SetOn(bool value, bool tell = true);
    void SetGroup(ToggleGroup* value);

protected:
    void OnCreated() override;
    void OnDestroyed() override { SetGroup(nullptr); }
    void MakeLook() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    void ShowMark();

    bool isOn = false;
    Ref<ToggleGroup> group;
};

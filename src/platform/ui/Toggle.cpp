#include "platform/ui/Toggle.h"

#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

REGISTER(Toggle)
REGISTER(ToggleGroup)

void Toggle::OnCreated() {
    Selectable::OnCreated();
    SetGroup(group);
    ShowMark();
}

void Toggle::MakeLook() {
    constexpr float side = 72;
    AddComponent<Image>().SetColour({0, 0, 0, 0});  // all of it can be pressed
    Image& box = Style::AddImage(Object(), "Box", Style::field);
    box.Rect().SetAnchors({0, 0.5f}, {0, 0.5f});
    box.Rect().SetSize({side, side});
    box.Rect().SetAnchoredPosition({side / 2, 0});
    mark = &Style::AddImage(box.Object(), "Mark", Style::mark, 10);
    Label& label = Style::AddLabel(Object(), "Label", Style::WordsOf(Name()));
    label.align = TextAlign::Left;
    label.Rect().SetOffsets({side + Style::gap, 0}, {0, 0});
    targetGraphic = &box;
}

void Toggle::SetGroup(ToggleGroup* value) {
    if (group) std::erase_if(group->toggles, [this](const Ref<Toggle>& toggle) { return toggle == this; });
    group = value;
    if (group) group->toggles.emplace_back(this);
}

void Toggle::SetOn(bool value, bool tell) {
    if (value == isOn) return;
    isOn = value;
    ShowMark();
    if (isOn && group) {
        const std::vector<Ref<Toggle>> others = group->toggles;
        for (const Ref<Toggle>& other : others) {
            if (other && other != this) other->SetOn(false, tell);
        }
    }
    if (tell) onValueChanged(isOn);
}

void Toggle::OnPointerClick(const PointerEvent& /*event*/) {
    if (!isOn || !group || group->allowSwitchOff) SetOn(!isOn);
}

void Toggle::ShowMark() {
    if (mark) mark->FadeTint({1, 1, 1, isOn ? 1.0f : 0.0f}, colours.fadeDuration);
}

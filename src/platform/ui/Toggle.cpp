/*
 * Switches between on and off and shows the state by fading a mark. Clicks and callers both go
 * through SetOn, which updates the mark before it tells the listeners.
 */
#include "platform/ui/Toggle.h"

#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

REGISTER(Toggle)

void Toggle::OnCreated() {
    Selectable::OnCreated();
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
    // The label begins at 72 + 16 = 88 units, to the right of the box.
    label.Rect().SetOffsets({side + Style::gap, 0}, {0, 0});
    targetGraphic = &box;
}

void Toggle::SetOn(bool value, bool tell) {
    // Setting the same state again neither restarts the fade nor sends an event.
    if (value == isOn) return;
    isOn = value;
    ShowMark();
    if (tell) onValueChanged(isOn);
}

void Toggle::ShowMark() {
    // The mark is made transparent rather than disabled, so it can fade both ways.
    if (mark) mark->FadeTint({1, 1, 1, isOn ? 1.0f : 0.0f}, colours.fadeDuration);
}

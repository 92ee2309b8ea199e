/*
 * Turns presses and drags into a number between two bounds and shows it as a filled bar with a
 * handle. Pointer events go through MoveTo to SetValue, which rounds, bounds, stores, draws and
 * announces the value in that order. The two parts are placed by their anchors, as shares of their
 * parent, so no lengths are worked out here.
 */
#include "platform/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

REGISTER(Slider)

void Slider::OnCreated() {
    Selectable::OnCreated();
    ShowValue();
}

void Slider::MakeLook() {
    constexpr float thickness = 56, knob = 72;
    AddComponent<Image>().SetColour({0, 0, 0, 0});  // all of it can be pressed
    Image& track = Style::AddImage(Object(), "Track", Style::track);
    // The track stretches along the slide and is pinned to the middle across it: a horizontal one
    // has anchors {0, 0.5} and {1, 0.5} and size {0, 56}.
    const int across = isVertical ? 0 : 1;
    glm::vec2 from(0), to(1), size(0);
    from[across] = to[across] = 0.5f;
    size[across] = thickness;
    track.Rect().SetAnchors(from, to);
    track.Rect().SetSizeDelta(size);
    fill = &Style::AddImage(track.Object(), "Fill", Style::bar, 4).Rect();
    Label& label = Style::AddLabel(track.Object(), "Label", Style::WordsOf(Name()), 6);
    label.Rect().SetOffsets({knob / 2, 4}, {-knob / 2, -4});
    label.align = TextAlign::Left;
    Image& grip = Style::AddImage(track.Object(), "Handle", Style::knob);
    handle = &grip.Rect();
    handle->SetSizeDelta({knob, knob});
    targetGraphic = &grip;
}

float Slider::Share() const {
    // Equal or reversed bounds give 0 instead of a division by zero. With bounds 2 and 10, a value
    // of 4 gives 0.25.
    return maxValue > minValue ? std::clamp((value - minValue) / (maxValue - minValue), 0.0f, 1.0f) : 0;
}

void Slider::SetValue(float newValue, bool tell) {
    // The inner max keeps the bounds in the order that clamp requires; reversed ones yield
    // minValue.
    newValue =
        std::clamp(wholeNumbers ? std::round(newValue) : newValue, minValue, std::max(minValue, maxValue));
    // A drag that stays on the same whole number ends here, without an event for each frame.
    if (newValue == value) return;
    value = newValue;
    ShowValue();
    if (tell) onValueChanged(value);
}

void Slider::ShowValue() {
    const int axis = isVertical ? 1 : 0;
    if (fill) {
        glm::vec2 end(1);
        end[axis] = Share();
        fill->SetAnchors({0, 0}, end);
    }
    if (handle) {
        glm::vec2 middle(0.5f);
        middle[axis] = Share();
        handle->SetAnchors(middle, middle);
        handle->SetAnchoredPosition({0, 0});
    }
}

void Slider::MoveTo(glm::vec2 pixel) {
    const std::optional<glm::vec2> point = Rect().FromScreen(pixel);
    if (!point || !IsInteractable()) return;
    const Area box = Rect().LocalArea();
    const int axis = isVertical ? 1 : 0;
    // A box from -200 to 200 and bounds 0 and 10 turn a point at 100 into 10 * 300 / 400 = 7.5.
    // Points beyond the box give values beyond the bounds, which SetValue pulls back.
    SetValue(minValue + (maxValue - minValue) * ((*point)[axis] - box.min[axis]) / box.Size()[axis]);
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    MoveTo(event.position);
}

// A drag counts by its longer side, and a tie counts as horizontal.
bool Slider::TakesDrag(glm::vec2 way) const { return (std::abs(way.y) > std::abs(way.x)) == isVertical; }

void Slider::OnDrag(const PointerEvent& event) { MoveTo(event.position); }

/*
 * Turns the drag of one finger into a direction and moves the parts of the stick to match. A press
 * stores the finger and brings the base under it, drags of that finger go through Lean, and LetGo
 * puts everything back on release or disabling. Until then other pointers cannot take the stick
 * over.
 */
#include "platform/ui/Joystick.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

REGISTER(Joystick)

void Joystick::MakeLook() {
    constexpr float width = 320, knob = 140;
    AddComponent<Image>().SetColour({0, 0, 0, 0});  // all of it can be pressed
    const auto addRound = [](SceneObject& parent, const char* name, const char* sprite, float size) {
        Image& image = Style::AddImage(parent, name, sprite);
        image.Rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        image.Rect().SetSizeDelta({size, size});
        return &image.Rect();
    };
    base = addRound(Object(), "Base", "circle #0B1B3866 line 6 #FFFFFF99", width);
    handle = addRound(base->Object(), "Handle", Style::knob, knob);
}

void Joystick::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    const std::optional<glm::vec2> thumb = Rect().FromScreen(event.position);
    if (finger || !thumb || !base || !IsInteractable()) return;
    finger = event.pointer;
    // Has to be read before the base moves, since LetGo returns the base there.
    home = base->AnchoredPosition();
    base->Place().SetLocalPosition({*thumb, 0});
}

void Joystick::OnDrag(const PointerEvent& event) {
    if (finger != event.pointer || !base) return;
    if (const std::optional<glm::vec2> thumb = base->FromScreen(event.position))
        Lean(*thumb / std::max(base->Width() / 2, 1.0f));
}

void Joystick::OnPointerUp(const PointerEvent& event) {
    Selectable::OnPointerUp(event);
    if (finger == event.pointer) LetGo();
}

void Joystick::Lean(glm::vec2 way) {
    // Shortens only what is longer than 1: (3, 4) becomes (0.6, 0.8), while (0.3, 0.4) stays.
    direction = way / std::max(glm::length(way), 1.0f);
    if (base && handle) handle->Place().SetLocalPosition({direction * base->Width() / 2.0f, 0});
}

void Joystick::LetGo() {
    // `home` is set by a press; without this check, disabling an untouched stick would move its
    // base.
    if (!finger) return;
    finger.reset();
    Lean({0, 0});
    if (base) base->SetAnchoredPosition(home);
}

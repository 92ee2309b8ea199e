/*
 * Takes the buttons of the world and keeps those that are interactable and own the first hit at
 * their middle, be it the button itself or something inside it.
 */
#pragma once
#include <vector>

#include "platform/objects/World.h"
#include "platform/ui/Button.h"
#include "platform/ui/Taps.h"
#include "platform/ui/Ui.h"

/// The buttons that a finger can press now.
inline std::vector<Button*> ReachableButtons() {
    std::vector<Button*> buttons = World::FindAll<Button>();
    std::erase_if(buttons, [](const Button* button) {
        const auto middle = Taps::MiddleOf(button->Object());
        if (!middle || !button->IsInteractable()) return true;
        const std::vector<SceneObject*> hits = Ui::Raycast(*middle);
        return hits.empty() || hits.front()->GetComponentInParent<Button>() != button;
    });
    return buttons;
}

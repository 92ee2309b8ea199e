/*
 * Holds picture, text and placement of one announcement; a single number in the braces sets both
 * components, so `Size` starts as 200 by 200.
 */
#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "platform/data/Fields.h"
#include "platform/ui/Sprite.h"

namespace Tutorial::Scriptables {

/// How something new is announced.
struct TutorialVisualMapping {
    ::Sprite Sprite;
    std::string Description;
    glm::vec2 Position{0};
    glm::vec2 Size{200};
    FIELDS(Sprite, Description, Position, Size)
};

}  // namespace Tutorial::Scriptables

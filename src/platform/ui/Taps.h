#pragma once
#include <glm/vec2.hpp>
#include <optional>
#include <string_view>

class Component;
class SceneObject;

/// Presses the screen as a player does, frame by frame: for tests and recorded games. Positions are pixels
/// from the lower left corner.
namespace Taps {
/// A finger goes down and up again, one frame each.
void Tap(glm::vec2 position);
/// Taps the middle of a widget. Answers whether the tap reaches it, and logs what is in the way if not.
bool Press(const SceneObject& object);
bool Press(const Component& widget);
/// The widget by its path, "Shop/buyButton".
bool Press(std::string_view path);
/// Where the middle of an object's rectangle shows; none when it does not.
std::optional<glm::vec2> MiddleOf(const SceneObject& object);
void Drag(glm::vec2 from, glm::vec2 to, int frames = 10);
}  // namespace Taps

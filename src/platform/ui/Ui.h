#pragma once
#include <glm/vec2.hpp>
#include <vector>

struct ImDrawData;
class SceneObject;

/// The user interface as a whole.
namespace Ui {
/// Every object with something that takes presses at a pixel, the foremost first.
std::vector<SceneObject*> Raycast(glm::vec2 pixel);
/// What a finger presses there: the first of them, or a small button beside it where nothing else can be
/// pressed. None on the open road.
SceneObject* Front(glm::vec2 pixel);

/// The step of the frame in which everything finds its place.
void Arrange();
/// All that shows now, in pixels, for the window's renderer. Only a canvas on which something changed is
/// drawn anew.
ImDrawData& Draw();
/// Whether something that was drawn last hides the whole scene, which then need not be drawn.
bool HidesScene();
}  // namespace Ui

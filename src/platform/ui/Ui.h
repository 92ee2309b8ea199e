#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

struct ImDrawList;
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
/// What ImGui has drawn in pixels of the screen, each list over those before it.
using DrawLists = std::vector<const ImDrawList*>;
/// All that shows now, for the window's renderer. Only widgets near one that changed are drawn anew.
const DrawLists& Draw();
/// Stays the same as long as the same is drawn.
uint64_t Version();
/// How much of the whole scene is hidden by what was drawn last: 1 behind a screen, which lets nobody see it,
/// less behind the shade of a popup.
float SceneCover();
}  // namespace Ui

/*
 * Plays a finger by feeding touches to Input and running a frame after each one. Press finds the
 * middle of a widget, asks the raycast what lies there and then taps. All of them return only
 * after their frames have run, so the caller sees the effects at once.
 */
#include "platform/ui/Taps.h"

#include <glm/common.hpp>

#include "platform/app/Frame.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/ui/Layout.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Ui.h"

namespace {
constexpr int finger = 1000;  // no real one
constexpr double frame = 1.0 / 60;

// Each phase gets a frame of its own, so the game never sees a finger go down and up in the same
// one.
void Do(TouchPhase phase, glm::vec2 position) {
    Input::TouchChanged(finger, phase, position);
    Frame::Run(frame);
}

// A hit on a child, such as a button's label, counts as a hit on the widget. The walk ends at null
// when the widget is not among the parents.
bool IsWithin(const SceneObject* object, const SceneObject& above) {
    while (object && object != &above) object = object->Parent();
    return object != nullptr;
}
}  // namespace

void Taps::Tap(glm::vec2 position) {
    Do(TouchPhase::Began, position);
    Do(TouchPhase::Ended, position);
}

std::optional<glm::vec2> Taps::MiddleOf(const SceneObject& object) {
    const RectTransform* rect = object.IsActive() ? RectTransform::Of(object) : nullptr;
    const auto corners = rect ? rect->ScreenCorners() : std::nullopt;
    if (!corners) return std::nullopt;
    return ((*corners)[0] + (*corners)[2]) / 2.0f;
}

bool Taps::Press(const SceneObject& object) {
    // Places may be out of date after changes since the last frame, and the middle is worked out
    // from them.
    Layout::Run();
    const std::optional<glm::vec2> middle = MiddleOf(object);
    if (!middle) {
        Log::Error("{} can't be pressed: it does not show", object.name);
        return false;
    }
    const std::vector<SceneObject*> hits = Ui::Raycast(*middle);
    const bool reaches = !hits.empty() && IsWithin(hits.front(), object);
    if (!reaches)
        Log::Error("{} can't be pressed: {} is there", object.name,
                   hits.empty() ? "nothing" : hits.front()->name);
    // The tap happens even if something is in the way, and then goes to that, as a player's would.
    Tap(*middle);
    return reaches;
}

bool Taps::Press(const Component& widget) { return Press(widget.Object()); }

bool Taps::Press(std::string_view path) {
    const SceneObject* object = World::FindObject(path);
    if (object) return Press(*object);
    Log::Error("There is no {} to press", path);
    return false;
}

void Taps::Drag(glm::vec2 from, glm::vec2 to, int frames) {
    Do(TouchPhase::Began, from);
    // Starting at 1 makes the last move end exactly at the goal: ten frames go to 0.1, 0.2 and so
    // on up to 1.
    for (int i = 1; i <= frames; i++)
        Do(TouchPhase::Moved, glm::mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    Do(TouchPhase::Ended, to);
}

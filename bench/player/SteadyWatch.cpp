#include "SteadyWatch.h"

#include <fmt/core.h>

#include <map>
#include <utility>

#include "platform/objects/World.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Label.h"
#include "platform/ui/Taps.h"

namespace {
bool IsSeen(const Graphic& graphic) {
    constexpr float faint = 0.05f;
    if (graphic.GetColour().a < faint || !Taps::MiddleOf(graphic.Object())) return false;
    for (const SceneObject* object = &graphic.Object(); object; object = object->Parent())
        if (const auto* group = object->GetComponent<CanvasGroup>(); group && group->Alpha() < faint)
            return false;
    return true;
}

std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
}
}  // namespace

void SteadyWatch::Look() {
    constexpr double flash = 0.12, moment = 1.5;  // seconds
    const double now = Clock::RealTime();
    std::map<std::string, std::string> texts;  // of all that shows; pictures have none
    for (const Graphic* graphic : World::FindAll<Graphic>()) {
        if (!IsSeen(*graphic)) continue;
        std::string& text = texts[PathOf(graphic->Object())];
        if (const auto* label = dynamic_cast<const Label*>(graphic)) text = label->Text();
    }
    std::string parent = "/";  // of what has just been told
    for (auto sight = sights.begin(); sight != sights.end();) {
        const auto& [path, was] = *sight;
        if (texts.contains(path)) {
            ++sight;
            continue;
        }
        if (now - was.came < flash && !path.starts_with(parent)) {
            Tell(path, "flashes up");
            parent = path + "/";
        }
        sight = sights.erase(sight);
    }
    for (const auto& [path, text] : texts) {
        Sight& sight = sights.try_emplace(path, Sight{now, now, text, text}).first->second;
        if (text == sight.text) continue;
        if (text == sight.before && now - sight.changed < moment)
            Tell(path, fmt::format("turns from \"{}\" back to \"{}\"", sight.text, text));
        sight.before = std::exchange(sight.text, text);
        sight.changed = now;
    }
}

void SteadyWatch::Tell(const std::string& widget, const std::string& what) {
    if (told.insert(widget).second) fmt::print("      {:6.1f} {} {}\n", Clock::RealTime(), widget, what);
}

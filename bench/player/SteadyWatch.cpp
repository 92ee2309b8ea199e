/*
 * Takes in each drawn frame the texts of all graphics that can be seen, by path, and compares them
 * with what it remembers of earlier frames in real time. A path is remembered until it has been
 * gone for 0.12 seconds, so if it returns later it counts as new.
 */
#include "SteadyWatch.h"

#include <fmt/core.h>

#include <map>
#include <utility>

#include "platform/app/Frame.h"
#include "platform/objects/SceneObject.h"
#include "platform/time/Clock.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Sheets.h"

namespace {
std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
}

/// The texts of all that shows, by their paths; pictures have none.
struct Texts final : Sheets::Visitor {
    std::map<std::string, std::string> all;

    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        constexpr float faint = 0.05f;
        for (const Graphic* graphic : rect.parts.graphics) {
            if (shown.alpha * graphic->GetColour().a < faint) continue;
            // A picture gets an entry too, with an empty text, so that its coming and going is
            // watched like that of a label.
            std::string& text = all[PathOf(rect.Object())];
            if (const auto* label = dynamic_cast<const Label*>(graphic)) text = label->Text();
        }
    }
};
}  // namespace

SteadyWatch::SteadyWatch() { Frame::OnDraw.Add(this, &SteadyWatch::Look); }
SteadyWatch::~SteadyWatch() { Frame::OnDraw.Remove(this, &SteadyWatch::Look); }

void SteadyWatch::Look() {
    constexpr double flash = 0.12, moment = 1.5;  // seconds
    const double now = Clock::RealTime();
    Texts texts;
    for (const Canvas* canvas : Sheets::InOrder()) Sheets::Walk(*canvas, texts);
    std::string parent = "/";  // of what has just been told
    for (const auto& [path, text] : texts.all) {
        // A new sight has the same text in before, so its first change can't pass for a turning
        // back.
        Sight& sight = sights.try_emplace(path, Sight{now, now, now, text, text}).first->second;
        // At 60 frames a second a single missed frame makes a gap of 0.033 seconds, an unbroken
        // showing only 0.017.
        if (now - sight.seen > 0.02) Tell(path, "is away for a moment");
        sight.seen = now;
        if (text == sight.text) continue;
        if (text == sight.before && now - sight.changed < moment)
            Tell(path, fmt::format("turns from \"{}\" back to \"{}\"", sight.text, text));
        sight.before = std::exchange(sight.text, text);
        sight.changed = now;
    }
    std::erase_if(sights, [&](const auto& each) {
        const auto& [path, sight] = each;
        if (now - sight.seen < flash) return false;
        // In the map a parent's path sorts before those of its children, which then stay silent
        // when they flash with it.
        if (sight.seen - sight.came < flash && !path.starts_with(parent)) {
            Tell(path, "flashes up");
            parent = path + "/";
        }
        return true;
    });
}

void SteadyWatch::Tell(const std::string& widget, const std::string& what) {
    if (told.insert(widget).second) fmt::print("      {:6.1f} {} {}\n", Clock::RealTime(), widget, what);
}

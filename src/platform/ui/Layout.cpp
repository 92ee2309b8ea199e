/*
 * Collects rectangles whose layout is out of date and lays them out together. Mark climbs from a
 * changed rectangle to the outermost group that it affects and queues that one; Run empties the
 * queue, and Rebuild arranges each tree for widths, then for heights. Groups ask Measure what
 * their children want, which combines graphics and layout parts. While `arranging` is set, Mark
 * does nothing, so that placing children does not queue the work again.
 */
#include "platform/ui/Layout.h"

#include <algorithm>

#include "platform/log/ErrorOnce.h"
#include "platform/tasks/Cancel.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/RectTransform.h"

namespace {
std::vector<Ref<RectTransform>> marked;
bool arranging = false;
constexpr float pictureSize = 100;

/// While one lives, changes of size ask for no further layout. An error ends it, too.
struct Arranging {
    Arranging() = default;
    ~Arranging() { arranging = before; }
    Arranging(const Arranging&) = delete;
    Arranging& operator=(const Arranging&) = delete;

private:
    // Keeps the earlier value, so that the end of a nested Rebuild does not switch marking on
    // again for the outer one.
    bool before = std::exchange(arranging, true);
};
}  // namespace

void LayoutSizes::AtLeast(const LayoutSizes& other) {
    min = std::max(min, other.min);
    // A preferred size never stays below the least: 30 with a minimum of 50 becomes 50.
    preferred = std::max({preferred, other.preferred, min});
    flexible = std::max(flexible, other.flexible);
}

RectTransform& LayoutPart::Rect() const { return RectTransform::On(Object()); }

void LayoutPart::Changed() const { Layout::Mark(Rect()); }

void LayoutPart::OnCreated() {
    std::vector<LayoutPart*>& parts = Rect().parts.layout;
    // Inserting before the first higher rank keeps the list sorted, and equal ranks in the order
    // of their creation. Arrange and Measure depend on this order.
    const auto later = [this](const LayoutPart* other) { return other->rank > rank; };
    parts.insert(std::find_if(parts.begin(), parts.end(), later), this);
}

void LayoutPart::OnDestroyed() {
    if (RectTransform* rect = RectTransform::Of(Object())) std::erase(rect->parts.layout, this);
}

bool Layout::Has(const RectTransform& rect, LayoutPart::Rank rank) {
    for (const LayoutPart* part : rect.parts.layout) {
        if (part->rank == rank && part->IsRunning()) return true;
    }
    return false;
}

void Layout::Mark(RectTransform& rect) {
    if (arranging) return;
    RectTransform* top = rect.parts.layout.empty() ? nullptr : &rect;
    RectTransform* parent = rect.ParentRect();
    rect.layoutParent = parent;
    // The climb ends at the first parent without a running group. If a group lies in a second one
    // and that in a plain rectangle, the second is queued, as its size may depend on everything
    // below.
    for (; parent && Has(*parent, LayoutPart::Rank::Group); parent = parent->ParentRect()) top = parent;
    // `inLayout` keeps a rectangle from being queued twice; Run clears it.
    if (!top || std::exchange(top->inLayout, true)) return;
    marked.push_back(top);
}

void Layout::Run() {
    // Layout can change what other layout depends on, but not for ever.
    for (int round = 0; !marked.empty(); round++) {
        // After ten rounds the rest stays in the queue for the next call instead of holding up
        // this one.
        if (round == 10)
            return Log::ErrorOnce("The layout of {} does not settle", marked.front()->Describe());
        static std::vector<Ref<RectTransform>> now;
        now.clear();
        // Takes the queue over, so that whatever is marked meanwhile waits for the next round and
        // does not change the list being walked. Being static, the vector keeps its memory between
        // calls.
        now.swap(marked);
        for (const Ref<RectTransform>& rect : now) {
            if (!rect) continue;
            // Cleared before the check for activity: a rectangle skipped as inactive could
            // otherwise never be queued again.
            rect->inLayout = false;
            if (!rect->Object().IsActive()) continue;
            try {
                Rebuild(*rect);
            } catch (...) {
                if (const auto reason = CaughtFailure())
                    Log::ErrorOnce("The layout of {} failed: {}", rect ? rect->Describe() : "a lost object",
                                   *reason);
            }
        }
    }
}

void Layout::Rebuild(RectTransform& rect) {
    const Arranging now;
    Arrange(rect, 0);
    Arrange(rect, 1);  // heights may depend on widths
}

void Layout::Arrange(RectTransform& rect, int axis) {
    // The parts of a rectangle act before its children are visited, so each child arranges its own
    // content within the size that it has just been given.
    for (LayoutPart* part : rect.parts.layout) {
        if (part->IsRunning()) part->Arrange(axis);
    }
    for (const SceneObject* child : rect.Object().Children()) {
        RectTransform* below = child->IsActive() ? RectTransform::Of(*child) : nullptr;
        if (below) Arrange(*below, axis);
    }
}

LayoutSizes Layout::Measure(const RectTransform& rect, int axis) {
    LayoutSizes sizes;
    for (const Graphic* graphic : rect.parts.graphics) sizes.AtLeast(graphic->Measure(axis));
    // Elements have the highest rank and come last, so they see and can overrule what graphics and
    // groups have asked for.
    for (const LayoutPart* part : rect.parts.layout) {
        if (part->IsRunning()) part->Measure(axis, sizes);
    }
    // A picture in a group must not vanish because nobody gave it a size.
    if (sizes.preferred == 0 && rect.parts.layout.empty() && !rect.parts.graphics.empty())
        sizes.preferred = pictureSize;
    return sizes;
}

void Layout::ListChildren(const RectTransform& rect, std::vector<RectTransform*>& children) {
    children.clear();
    for (const SceneObject* child : rect.Object().Children()) {
        RectTransform* below = child->IsActive() ? RectTransform::Of(*child) : nullptr;
        if (!below) continue;
        const bool leaves =
            std::any_of(below->parts.layout.begin(), below->parts.layout.end(),
                        [](const LayoutPart* part) { return part->IsRunning() && part->LeavesGroup(); });
        if (!leaves) children.push_back(below);
    }
}

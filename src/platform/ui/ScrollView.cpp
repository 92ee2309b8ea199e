/*
 * Moves a content rectangle behind a window by drag, wheel and inertia, and keeps the bars in
 * step. Drags and the wheel set the content's place; OnLateFrame then glides or measures the
 * drag's speed, and on a change updates the bars and sends the event. Both rest on Bounds, the
 * content in the view's own space, and on Excess, the correction that closes a gap at an end.
 * While isDragging is set the finger leads; afterwards Glide goes on with the velocity the drag
 * left.
 */
#include "platform/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/time/Clock.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/Image.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/Mask.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

REGISTER(ScrollView)

namespace {
/// How far the content follows a finger that drags it past its end.
float Stretch(float excess, float window) {
    // Stays below the window's length however far the finger goes: with a window of 300, an excess
    // of 40 gives about 20, and one of 300 about 106.
    return (1 - 1 / (std::abs(excess) * 0.55f / window + 1)) * window * (excess < 0 ? -1.0f : 1.0f);
}

/// Moves a value toward a target like a spring that never swings past it.
float Damp(float from, float to, float& speed, float time, float seconds) {
    const float omega = 2 / std::max(time, 0.0001f);
    const float x = omega * seconds;
    // Close to e to the power of -x, so the pace hardly depends on the frame rate. With a time of
    // 0.1, a frame of 0.02 s gives x = 0.4 and a decay of 0.67.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = from - to;
    const float push = (speed + omega * change) * seconds;
    speed = (speed - omega * push) * decay;
    const float now = to + (change + push) * decay;
    if ((to > from) != (now > to)) return now;
    speed = 0;
    return to;
}
}  // namespace

RectTransform& ScrollView::Rect() const { return RectTransform::On(Object()); }
RectTransform& ScrollView::View() const { return viewport ? *viewport : Rect(); }

void ScrollView::OnCreated() {
    Rect();
    if (!content) MakeLook();
    if (!View().GetComponent<Mask>()) View().AddComponent<Mask>();
    if (!GetComponent<Graphic>())
        AddComponent<Image>().SetColour({0, 0, 0, 0});  // there must be something to drag
}

void ScrollView::MakeLook() {
    if (!GetComponent<Graphic>()) AddComponent<Image>().SetSprite(Style::panel);
    // Taken before the new object joins them, or Content would be among the children that move
    // into it.
    const std::vector<SceneObject*> children = Object().Children();
    SceneObject& list = SceneObject::New("Content", &Object());
    content = &list.AddComponent<RectTransform>();
    const int line = vertical ? 1 : 0;
    glm::vec2 from(0), to(1), pivot(0.5f);
    // A vertical list gets the anchors (0, 1) and (1, 1) and the pivot (0.5, 1): it hangs from the
    // upper edge, as wide as the view, and grows downwards.
    from[line] = to[line] = pivot[line] = vertical ? 1 : 0;
    content->SetPivot(pivot);
    content->SetAnchors(from, to);
    content->SetOffsets({0, 0}, {0, 0});
    for (SceneObject* child : children) child->SetParent(&list, false);

    LineLayoutGroup& group = vertical
                                 ? static_cast<LineLayoutGroup&>(list.AddComponent<VerticalLayoutGroup>())
                                 : list.AddComponent<HorizontalLayoutGroup>();
    group.padding = {Style::gap, Style::gap, Style::gap, Style::gap};
    group.spacing = Style::gap;
    (vertical ? group.expandWidth : group.expandHeight) = true;
    ContentSizeFitter& fitter = list.AddComponent<ContentSizeFitter>();
    (vertical ? fitter.vertical : fitter.horizontal) = FitMode::PreferredSize;
    fitter.Changed();

    Ref<RectTransform>& bar = vertical ? verticalBar : horizontalBar;
    Image& thumb = Style::AddImage(Object(), "Bar", Style::scrollBar);
    thumb.raycastTarget = false;
    bar = &thumb.Rect();
}

Area ScrollView::Bounds() const {
    const Area window = View().LocalArea();
    if (!content) return window;
    const std::array<glm::vec3, 4> corners = content->WorldCorners();
    Area bounds{View().Place().ToLocal(corners[0]), View().Place().ToLocal(corners[2])};
    // A content that is too small moves as if it filled the window, from the side of its pivot.
    const glm::vec2 spare = glm::max(window.Size() - bounds.Size(), glm::vec2(0));
    // With a window 300 high, a content of 100 and a pivot of 1, the spare 200 all goes below, so
    // the content rests at the upper edge.
    bounds.min -= spare * content->Pivot();
    bounds.max += spare * (1.0f - content->Pivot());
    return bounds;
}

glm::vec2 ScrollView::Excess(glm::vec2 delta) const {
    glm::vec2 excess(0);
    if (movement == ScrollMovement::Unrestricted) return excess;
    const Area window = View().LocalArea();
    const Area bounds = Bounds();
    for (int axis = 0; axis < 2; axis++) {
        if (!Scrolls(axis)) continue;
        // Negative when the lower or left end would stand inside the window; atEnd is positive for
        // the other end. With a window from 0 to 300 and a content from -300 to 300, a delta of
        // -40 leaves 40 free at the top, so the excess is +40.
        const float atStart = window.min[axis] - (bounds.min[axis] + delta[axis]);
        const float atEnd = window.max[axis] - (bounds.max[axis] + delta[axis]);
        if (atStart < -0.001f) {
            excess[axis] = atStart;
        } else if (atEnd > 0.001f) {
            excess[axis] = atEnd;
        }
    }
    return excess;
}

void ScrollView::SetContentPosition(glm::vec2 position) {
    if (!content) return;
    const glm::vec2 now = content->AnchoredPosition();
    for (int axis = 0; axis < 2; axis++) {
        if (!Scrolls(axis)) position[axis] = now[axis];
    }
    // Measured from the present place, so smaller steps that start from there, as in Glide, do not
    // add up.
    if (glm::length(position - now) > 0.01f) content->SetAnchoredPosition(position);
}

glm::vec2 ScrollView::NormalisedPosition() const {
    const Area window = View().LocalArea(), bounds = Bounds();
    const glm::vec2 way = bounds.Size() - window.Size();
    glm::vec2 position(0, 1);
    for (int axis = 0; axis < 2; axis++) {
        if (way[axis] > 0.01f) position[axis] = (window.min[axis] - bounds.min[axis]) / way[axis];
    }
    return position;
}

void ScrollView::SetNormalisedPosition(glm::vec2 position) {
    if (!content) return;
    const Area window = View().LocalArea(), bounds = Bounds();
    // The inverse of NormalisedPosition: where the lower left corner has to be. For a window from
    // 0 to 300 and a content of 600, 1 gives -300 and 0 gives 0.
    const glm::vec2 start = window.min - position * (bounds.Size() - window.Size());
    SetContentPosition(content->AnchoredPosition() + start - bounds.min);
    StopMovement();
}

bool ScrollView::TakesDrag(glm::vec2 way) const {
    return horizontal == vertical || (std::abs(way.x) > std::abs(way.y)) == horizontal;
}

/// A finger holds a list that glides. Where it only creeps any more, he aims at what is there.
bool ScrollView::OnTouched() {
    constexpr float creeping = 200;  // units a second
    return glm::length(std::exchange(velocity, glm::vec2(0))) > creeping;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    const std::optional<glm::vec2> point = View().FromScreen(event.position);
    if (!content || !point) return;
    StopMovement();
    dragFrom = *point;
    contentFrom = lastPosition = content->AnchoredPosition();
    isDragging = true;
}

void ScrollView::OnDrag(const PointerEvent& event) {
    const std::optional<glm::vec2> point = View().FromScreen(event.position);
    if (!isDragging || !content || !point) return;
    // Counted from the start of the drag, not from the last event, so steps too small to be
    // carried out are not lost.
    glm::vec2 position = contentFrom + *point - dragFrom;
    const glm::vec2 excess = Excess(position - content->AnchoredPosition());
    // This alone would stop the content exactly at its end; elastic movement then gives back the
    // part that Stretch allows.
    position += excess;
    if (movement == ScrollMovement::Elastic) {
        const glm::vec2 window = View().Size();
        for (int axis = 0; axis < 2; axis++) {
            if (excess[axis] != 0) position[axis] -= Stretch(excess[axis], window[axis]);
        }
    }
    SetContentPosition(position);
}

void ScrollView::OnEndDrag(const PointerEvent& /*event*/) { isDragging = false; }

void ScrollView::OnDisabled() {
    isDragging = false;
    StopMovement();
}

void ScrollView::OnWheel(const PointerEvent& event) {
    if (!content) return;
    // One wheel serves either direction. Turned down, it shows what comes next.
    const float notches = event.scroll.y != 0 ? event.scroll.y : event.scroll.x;
    const glm::vec2 delta = vertical ? glm::vec2(0, -notches * wheelStep) : glm::vec2(notches * wheelStep, 0);
    // The excess cuts the step short at an end: with 50 units left, a step of 120 becomes 120 - 70
    // = 50.
    SetContentPosition(content->AnchoredPosition() + delta + Excess(delta));
}

void ScrollView::Glide(float seconds) {
    const glm::vec2 excess = Excess();
    if (excess == glm::vec2(0) && velocity == glm::vec2(0)) return;
    const glm::vec2 from = content->AnchoredPosition();
    glm::vec2 position = from;
    for (int axis = 0; axis < 2; axis++) {
        float& speed = velocity[axis];
        if (movement == ScrollMovement::Elastic && excess[axis] != 0) {
            // Spring and glide share one speed, so a list thrown past its end runs on a little
            // before it turns back.
            position[axis] = Damp(from[axis], from[axis] + excess[axis], speed, elasticity, seconds);
        } else if (inertia) {
            speed *= std::pow(decelerationRate, seconds);
            position[axis] += speed * seconds;
        }
        if (!inertia || std::abs(speed) < 1) speed = 0;
    }
    if (movement == ScrollMovement::Clamped) position += Excess(position - from);
    SetContentPosition(position);
}

void ScrollView::OnLateFrame() {
    if (!content) return;
    const float seconds = Clock::UnscaledDelta();
    if (!isDragging) {
        Glide(seconds);
    } else if (inertia && seconds > 0) {
        const glm::vec2 now = (content->AnchoredPosition() - lastPosition) / seconds;
        // The newest speed counts for ten times the frame's seconds, a sixth at 60 frames a
        // second. A finger that rests before it lifts so lets the speed fade.
        velocity = glm::mix(velocity, now, std::min(seconds * 10, 1.0f));
    }
    const Area bounds = Bounds();
    if (bounds == lastBounds) return;
    lastBounds = bounds;
    lastPosition = content->AnchoredPosition();
    ShowBars();
    onValueChanged(NormalisedPosition());
}

void ScrollView::ShowBars() {
    constexpr float thickness = 10, margin = 8;
    // A window of 300 and a content of 600 give a share of 0.5; at the top the bar spans 0.5 to 1.
    const glm::vec2 share = glm::min(View().Size() / glm::max(Bounds().Size(), glm::vec2(1)), glm::vec2(1));
    const glm::vec2 start = glm::clamp(NormalisedPosition(), 0.0f, 1.0f) * (1.0f - share);
    for (int axis = 0; axis < 2; axis++) {
        RectTransform* bar = axis == 0 ? horizontalBar : verticalBar;
        if (!bar) continue;
        bar->Object().SetActive(share[axis] < 0.999f);
        glm::vec2 from(axis == 0 ? 0 : 1, 0), to(1, axis == 0 ? 0 : 1);
        from[axis] = start[axis];
        to[axis] = start[axis] + share[axis];
        bar->SetAnchors(from, to);
        // The vertical bar ends up between 18 and 8 units from the right edge, and 8 short at
        // either end.
        glm::vec2 lower(margin), upper(-margin);
        (axis == 0 ? upper.y : lower.x) = axis == 0 ? margin + thickness : -margin - thickness;
        bar->SetOffsets(lower, upper);
    }
}

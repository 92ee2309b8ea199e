#pragma once
#include "platform/data/Enum.h"
#include "platform/events/Event.h"
#include "platform/math/Area.h"
#include "platform/ui/Pointer.h"

class RectTransform;

ENUM(ScrollMovement, Elastic, Clamped, Unrestricted)

/// Moves a content that is larger than its window: by dragging, with inertia, and back when it is dragged
/// past its ends. A class that overrides a callback calls the base's.
class ScrollView : public Component, public DragHandler, public WheelHandler {
public:
    Ref<RectTransform> content;
    Ref<RectTransform> viewport;  // the view's own rectangle when unset
    bool horizontal = false;
    bool vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    float elasticity = 0.1f;  // seconds, about, of the way back
    bool inertia = true;
    float decelerationRate = 0.135f;  // what is left of the speed after a second
    float wheelStep = 120;
    /// Show which part of the content is in the window.
    Ref<RectTransform> horizontalBar;
    Ref<RectTransform> verticalBar;
    FIELDS(content, viewport, horizontal, vertical, movement, elasticity, inertia, decelerationRate,
           wheelStep, horizontalBar, verticalBar)

    /// Each frame in which the content has moved, with the normalised position.
    Event<glm::vec2> onValueChanged;

    /// 0 at the left and the bottom, 1 at the right and the top.
    glm::vec2 NormalisedPosition() const;
    void SetNormalisedPosition(glm::vec2 position);
    glm::vec2 Velocity() const { return velocity; }  // units a second
    void SetVelocity(glm::vec2 value) { velocity = value; }
    void StopMovement() { velocity = {0, 0}; }
    RectTransform& Rect() const;
    RectTransform& View() const;

    bool TakesDrag(glm::vec2 way) const override;
    bool OnTouched() override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnLateFrame() override;

    /// Leaves an axis that does not scroll as it is, and ignores what nobody could see.
    virtual void SetContentPosition(glm::vec2 position);
    /// How far the content, moved by `delta`, has to go back so that no end of it stands within the window.
    glm::vec2 Excess(glm::vec2 delta = {0, 0}) const;

private:
    void MakeLook();
    void Glide(float seconds);
    void ShowBars();
    /// The content as the view sees it, no smaller than the window.
    Area Bounds() const;
    bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }

    glm::vec2 velocity{0};
    glm::vec2 dragFrom{0};     // in the view
    glm::vec2 contentFrom{0};  // the content's position then
    glm::vec2 lastPosition{0};
    Area lastBounds;
    bool isDragging = false;
};

#pragma once
#include "platform/motion/Tween.h"
#include "platform/ui/ScrollView.h"

namespace InventorySystem {

class ScrollContent;
class ScrollItem;

/// How it yields when it is dragged past its ends.
struct DynamicScrollRestrictionSettings {
    float ContentOverflowRange = 125;            // from here on not at all
    float ContentDecelerationInOverflow = 0.5f;  // what is left of its speed, each frame
    FIELDS(ContentOverflowRange, ContentDecelerationInOverflow)
};

struct FocusSettings {
    float FocusOffset = 0;  // between the cell and the edge of the window
    float FocusDuration = 0.25f;
    FIELDS(FocusOffset, FocusDuration)
};

/// The window on a long list (`ScrollContent`). It scrolls one way only, across or down.
class DynamicScrollRect final : public ScrollView {
public:
    DynamicScrollRestrictionSettings _restrictionSettings;
    FocusSettings _focusSettings;
    FIELDS_AFTER(ScrollView, _restrictionSettings, _focusSettings)

    /// Back to the start.
    void ResetContent();
    /// Brings a cell into the window.
    void StartFocus(const ScrollItem& focusItem);  // spare
    /// Brings the cell of this index to the middle, as far as the ends allow it.
    void CentreOn(int index, float seconds);
    void CancelFocus() { _motion.Kill(); }  // spare

    /// How far it is scrolled, from 0.
    float Position() const;
    /// How much of the list it shows.
    float Window() const;

    bool OnTouched() override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    void OnCreated() override;
    void OnScrolled(glm::vec2 normalised);
    ScrollContent& Cells() const;

    /// What of a way leads toward the end.
    float Along(glm::vec2 way) const { return horizontal ? -way.x : way.y; }
    void MoveTo(float position);
    void GlideTo(float position, float seconds);
    void RunBack();
    float End() const;
    /// Whether it may move this way freely: not past an end.
    bool IsDragValid(float delta) const;
    /// From 0 within the list to 1 where it yields no more.
    float Restriction() const;

    float _contentStartPos = 0;       // when the drag began
    float _dragStartingPosition = 0;  // of the finger
    float _dragCurPosition = 0;
    bool _isDragging = false;
    Tween _motion;  // to a cell, or back from past an end
};

}  // namespace InventorySystem

#pragma once
#include "platform/events/Event.h"
#include "platform/ui/Selectable.h"

/// A value between two bounds, set by dragging.
class Slider : public Selectable, public DragHandler {
public:
    Event<float> onValueChanged;
    /// Stretched from the start to the value, and moved to the value.
    Ref<RectTransform> fill;
    Ref<RectTransform> handle;
    float minValue = 0;
    float maxValue = 1;
    bool wholeNumbers = false;
    bool isVertical = false;
    FIELDS_AFTER(Selectable, fill, handle, minValue, maxValue, wholeNumbers, isVertical, value)

    float Value() const { return value; }
    void SetValue(float newValue, bool tell = true);
    /// The value as a share of the way.
    float Share() const;

protected:
    void OnCreated() override;
    void MakeLook() override;
    void OnPointerDown(const PointerEvent& event) override;
    bool TakesDrag(glm::vec2 way) const override;
    void OnDrag(const PointerEvent& event) override;

private:
    void MoveTo(glm::vec2 pixel);
    void ShowValue();

    float value = 0;
};

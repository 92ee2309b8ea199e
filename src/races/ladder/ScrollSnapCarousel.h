#pragma once
#include <vector>

#include "platform/tasks/Task.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

/// What an item of a carousel does when it comes to the middle, or leaves it.
class ICarouselStateProvider {
public:
    virtual ~ICarouselStateProvider() = default;
    virtual void OnFocused() = 0;
    virtual void OnUnfocused() = 0;
};

/// Shows one child of its content in the middle, larger than the others. A drag leads to the next one. The
/// content lies at the left or upper edge of the view, and needs neither inertia nor elasticity.
class ScrollSnapCarousel final : public ScrollView {
public:
    float scaleFactor = 1.2f, minScale = 0.95f;  // of the item in the middle, and of the others
    float scaleSmoothness = 10, snapSpeed = 10;  // shares of the way in a second
    float fadeAlpha = 0.4f;                      // of the others
    float dragThreshold = 100;                   // beyond which a drag counts
    FIELDS_AFTER(ScrollView, scaleFactor, minScale, scaleSmoothness, snapSpeed, fadeAlpha, dragThreshold)

    int defaultStartIndex = 0;
    void SelectDefaultItem();
    int SelectedItem() const { return selectedItemIndex; }  // spare

    void OnBeginDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    void OnDisabled() override;
    void OnFrame() override;

    Task<> Settle(CancelToken token);
    float TargetOf(const RectTransform& item) const;
    void Move(float share);
    void Focus(int index);
    int Axis() const { return vertical ? 1 : 0; }

    std::vector<Ref<RectTransform>> items;
    int selectedItemIndex = 0, lastFocusedIndex = -1;
    float dragStartPos = 0;
    bool _initialized = false, _isDragged = false;
    CancelSource _settling;
};

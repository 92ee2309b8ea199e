/*
 * Keeps one item of a scroll view in the middle and eases the content, the scale and the alpha
 * towards that state on each frame. SelectDefaultItem has to be called first: it gathers the items
 * after a short wait, and until then frames and drags change nothing. A drag merely changes the
 * selected index when it ends; the next frames do the moving and tell the items about the focus.
 */
#include "races/ladder/ScrollSnapCarousel.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"

REGISTER(ScrollSnapCarousel)

void ScrollSnapCarousel::SelectDefaultItem() {
    _settling.Renew();
    Settle(_settling.Token()).Forget();
}

Task<> ScrollSnapCarousel::Settle(CancelToken token) {
    // Keeps OnFrame and OnEndDrag away from the list while it is rebuilt. The index of -1 makes
    // the first frame afterwards announce the focus anew, even for the same item.
    _initialized = false;
    lastFocusedIndex = -1;
    co_await Frames(4, token);  // until the items are laid out
    items.clear();
    // Inactive children are left out, so an index counts the active items and can differ from the
    // place among the children.
    for (const SceneObject* child : content->Object().Children())
        if (RectTransform* item = child->IsActiveSelf() ? RectTransform::Of(*child) : nullptr)
            items.emplace_back(item);
    if (items.empty()) co_return;
    selectedItemIndex = std::clamp(defaultStartIndex, 0, static_cast<int>(items.size()) - 1);
    // A share of 1 jumps to the target without easing.
    Move(1);
    _initialized = true;
}

void ScrollSnapCarousel::OnDisabled() {
    _settling.Cancel();
    ScrollView::OnDisabled();
}

void ScrollSnapCarousel::OnBeginDrag(const PointerEvent& event) {
    ScrollView::OnBeginDrag(event);
    _isDragged = true;
    dragStartPos = content->AnchoredPosition()[Axis()];
}

void ScrollSnapCarousel::OnEndDrag(const PointerEvent& event) {
    ScrollView::OnEndDrag(event);
    _isDragged = false;
    // Content that moves left or up leads to the next item; the sign is turned for the vertical
    // case because up is positive there. With a threshold of 100, a horizontal way of -150 goes
    // one item on, and -80 keeps the item, to which OnFrame then eases back.
    const float way = (content->AnchoredPosition()[Axis()] - dragStartPos) * (vertical ? -1.f : 1.f);
    if (!_initialized || std::abs(way) <= dragThreshold) return;
    selectedItemIndex =
        std::clamp(selectedItemIndex + (way > 0 ? -1 : 1), 0, static_cast<int>(items.size()) - 1);
}

/// Where the content lies when an item is in the middle.
float ScrollSnapCarousel::TargetOf(const RectTransform& item) const {
    // In a view 600 wide, an item at x 900 gives 300 - 900 = -600. Vertically, with y at -900, it
    // gives -300 + 900 = 600.
    const float middle = View().Size()[Axis()] / 2;
    return (vertical ? -middle : middle) - item.Place().LocalPosition()[Axis()];
}

void ScrollSnapCarousel::Move(float share) {
    glm::vec2 position = content->AnchoredPosition();
    float& along = position[Axis()];
    along = std::lerp(along, TargetOf(*items[selectedItemIndex]), share);
    content->SetAnchoredPosition(position);
}

void ScrollSnapCarousel::OnFrame() {
    if (!_initialized || std::ranges::any_of(items, [](const auto& item) { return !item; })) return;
    const auto seconds = static_cast<float>(Clock::Delta());
    // A frame of 0.02 seconds at speed 10 covers 0.2 of the way that remains. The clamp keeps a
    // long frame from overshooting. During a drag the finger alone moves the content.
    if (!_isDragged) Move(std::clamp(seconds * snapSpeed, 0.f, 1.f));
    const float share = std::clamp(seconds * scaleSmoothness, 0.f, 1.f);
    for (int i = 0; i < static_cast<int>(items.size()); i++) {
        const bool isSelected = i == selectedItemIndex;
        Transform& place = items[i]->Place();
        place.SetLocalScale(std::lerp(place.LocalScale().x, isSelected ? scaleFactor : minScale, share));
        if (auto* group = items[i]->GetComponent<CanvasGroup>()) {
            group->SetAlpha(std::lerp(group->Alpha(), isSelected ? 1 : fadeAlpha, share));
            group->SetInteractable(isSelected);
            group->SetBlocksRaycasts(isSelected);
        }
    }
    if (selectedItemIndex != lastFocusedIndex) Focus(selectedItemIndex);
}

void ScrollSnapCarousel::Focus(int index) {
    // The new index is stored before the items are told, and an old one of -1 has nobody to tell.
    const int last = std::exchange(lastFocusedIndex, index);
    if (last >= 0 && last < static_cast<int>(items.size()))
        for (auto* item : items[last]->Object().GetComponents<ICarouselStateProvider>()) item->OnUnfocused();
    for (auto* item : items[index]->Object().GetComponents<ICarouselStateProvider>()) item->OnFocused();
}

/*
 * Keeps cells only for the lines near the window and reuses those that leave it. UpdateItems turns
 * the view's position into a range of entries, puts away cells beyond it and adds neighbours at
 * both ends, so the active cells stay in order without gaps. Lengths and positions count along the
 * axis of scrolling, so the same code serves both directions.
 */
#include "core/screens/ScrollContent.h"

#include <algorithm>

#include "core/screens/DynamicScrollRect.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/objects/Copy.h"
#include "platform/text/Format.h"
#include "platform/ui/RectTransform.h"

namespace InventorySystem {

REGISTER(ScrollContent)

void ScrollContent::OnCreated() { ReferenceItem->Object().SetActive(false); }

DynamicScrollRect& ScrollContent::View() const {
    return *Ref(Object().GetComponentInParent<DynamicScrollRect>(true));
}
int ScrollContent::Axis() const { return View().horizontal ? 0 : 1; }
glm::vec2 ScrollContent::ItemSize() const { return RectTransform::On(ReferenceItem->Object()).Size(); }

// Answers 0 when no line can be laid out; callers then show no cells.
int ScrollContent::CountItemsInLine() const {
    if (Pitch() <= 0) return 0;
    if (!_fillContent) return _fixedItemCount;
    const int across = 1 - Axis();
    // One spacing is added because the last cell needs none behind it: in 320, cells of 100 with a
    // spacing of 10 give 330 / 110 = 3.
    const float room = RectTransform::On(Object()).Size()[across] + _spacing[across];
    const float item = ItemSize()[across] + _spacing[across];
    return item > 0 ? ToInt(room / item) : 0;
}

float ScrollContent::Length() const {
    const int inLine = CountItemsInLine();
    if (inLine <= 0 || _datum.empty()) return 0;
    // Rounds up, so 10 entries at 3 in a line take 4 lines.
    const int lines = (Count() + inLine - 1) / inLine;
    return static_cast<float>(lines) * Pitch() - _spacing[Axis()];
}

float ScrollContent::PositionOf(const ScrollItem& item) const {
    return static_cast<float>(item.GridIndex[Axis()]) * Pitch();
}

float ScrollContent::PositionOf(int index) const {
    return static_cast<float>(index / std::max(CountItemsInLine(), 1)) * Pitch();
}

bool ScrollContent::CanAddNewItemIntoHead() const {
    return !_activatedItems.empty() && _activatedItems.front()->Index > 0;
}
bool ScrollContent::CanAddNewItemIntoTail() const {
    return !_activatedItems.empty() && _activatedItems.back()->Index < Count() - 1;
}
bool ScrollContent::AtTheEndOfContent(const ScrollItem& item) const {
    return PositionOf(item) == PositionOf(Count() - 1);
}

void ScrollContent::InitScrollContent(Datum contentDatum) {
    _datum = std::move(contentDatum);
    UpdateItems();
}

void ScrollContent::RefreshContent(Datum newDatum) {
    View().ResetContent();
    // Active cells keep the entry they were given, since UpdateItems fills only cells that it
    // activates. They must all go before new entries can show.
    ClearContent();
    InitScrollContent(std::move(newDatum));
}

void ScrollContent::ClearContent() {
    while (!_activatedItems.empty()) DeactivateItem(0);
}

/// A cell comes when it is one line away from the window and goes when it is two, so that none flickers.
void ScrollContent::UpdateItems() {
    const int inLine = CountItemsInLine();
    if (inLine <= 0 || _datum.empty()) return ClearContent();
    const float start = View().Position(), end = start + View().Window();
    const auto lineAt = [&](float place) {
        return std::clamp(FloorToInt(place / Pitch()), 0, (Count() - 1) / inLine);
    };
    // With a pitch of 100, 3 in a line, 50 entries and a window from 1000 to 1300, cells 27 to 44
    // must exist, and those from 24 to 47 may stay.
    const int first = lineAt(start - Pitch()) * inLine;
    const int last = std::min(lineAt(end + Pitch()) * inLine + inLine, Count()) - 1;
    const int firstKept = lineAt(start - 2 * Pitch()) * inLine;
    const int lastKept = lineAt(end + 2 * Pitch()) * inLine + inLine - 1;

    while (!_activatedItems.empty() && _activatedItems.front()->Index < firstKept) DeactivateItem(0);
    while (!_activatedItems.empty() && _activatedItems.back()->Index > lastKept)
        DeactivateItem(_activatedItems.size() - 1);
    // After a jump all cells may be gone. This one gives the loops below an end to grow from.
    if (_activatedItems.empty()) ActivateItem(first);
    while (_activatedItems.front()->Index > first) ActivateItem(_activatedItems.front()->Index - 1);
    while (_activatedItems.back()->Index < last) ActivateItem(_activatedItems.back()->Index + 1);
}

void ScrollContent::ActivateItem(int index) {
    Ref<ScrollItem> item;
    if (_deactivatedItems.empty()) {
        item = Copy(ReferenceItem->Object(), &Object()).GetComponent<ScrollItem>();
        RectTransform& place = RectTransform::On(item->Object());
        // Read before the anchors change, because a size delta counts relative to them; the copy
        // keeps the size of its model.
        const glm::vec2 size = place.Size();
        place.SetAnchors({0, 1}, {0, 1});
        place.SetPivot({0, 1});
        place.SetSizeDelta(size);
    } else {
        item = _deactivatedItems.back();
        _deactivatedItems.pop_back();
    }
    const int inLine = CountItemsInLine();
    // With 3 in a line, index 7 is column 1, row 2; when scrolling sideways the two swap. Rows go
    // down, hence the -1 for y below.
    glm::ivec2 cell(index % inLine, index / inLine);
    if (Axis() == 0) std::swap(cell.x, cell.y);
    item->Object().name = Text::Format("{0}_{1}", cell.x, cell.y);
    RectTransform::On(item->Object())
        .SetAnchoredPosition(glm::vec2(cell) * (ItemSize() + _spacing) * glm::vec2(1, -1));
    // Filled before it is activated. The entry must not be null, and InitItem has to set `Index`,
    // by which the list is ordered.
    item->InitItem(index, cell, *_datum[index]);
    // Looks at the front only, so a new index must adjoin one end of the active cells, as
    // UpdateItems sees to.
    const bool isFirst = _activatedItems.empty() || _activatedItems.front()->Index > index;
    _activatedItems.insert(isFirst ? _activatedItems.begin() : _activatedItems.end(), item);
    item->Object().SetActive(true);
    item->ActivatedCustomActions();
    OnItemActivated(*item);
}

void ScrollContent::DeactivateItem(size_t place) {
    const Ref<ScrollItem> item = _activatedItems[place];
    _activatedItems.erase(_activatedItems.begin() + static_cast<ptrdiff_t>(place));
    _deactivatedItems.push_back(item);
    item->Object().SetActive(false);
    item->DeactivatedCustomActions();
    OnItemDeactivated(*item);
}

}  // namespace InventorySystem

#pragma once
#include <memory>
#include <vector>

#include "core/screens/ScrollItem.h"
#include "platform/events/Event.h"

namespace InventorySystem {

class DynamicScrollRect;

/// A long list or grid of equal cells, of which only those near the window exist. It stands on the content of
/// a `DynamicScrollRect`.
class ScrollContent final : public Component {
public:
    using Datum = std::vector<std::shared_ptr<ScrollItemData>>;

    glm::vec2 _spacing{0};          // between columns and between rows
    bool _fillContent = false;      // as many cells side by side as there is room for
    int _fixedItemCount = 1;        // else so many
    Ref<ScrollItem> ReferenceItem;  // which all cells copy
    FIELDS(_spacing, _fillContent, _fixedItemCount, ReferenceItem)

    Event<ScrollItem&> OnItemActivated, OnItemDeactivated;

    /// Shows these entries, where the list stands.
    void InitScrollContent(Datum contentDatum);
    /// Shows others, from the start.
    void RefreshContent(Datum newDatum);
    void ClearContent();
    /// Makes the cells follow the window.
    void UpdateItems();

    // Whether there are entries before the first cell, and behind the last one.

    bool CanAddNewItemIntoHead() const;  // spare
    bool CanAddNewItemIntoTail() const;  // spare
    /// Whether a cell stands in the last line of all.
    bool AtTheEndOfContent(const ScrollItem& item) const;  // spare

    // Along the way that it scrolls, from its start.

    float Length() const;
    float PositionOf(const ScrollItem& item) const;
    float PositionOf(int index) const;
    float ItemLength() const { return ItemSize()[Axis()]; }

private:
    void OnCreated() override;
    DynamicScrollRect& View() const;
    int Axis() const;
    glm::vec2 ItemSize() const;
    /// From one line of cells to the next.
    float Pitch() const { return ItemLength() + _spacing[Axis()]; }
    int CountItemsInLine() const;
    int Count() const { return static_cast<int>(_datum.size()); }

    void ActivateItem(int index);
    void DeactivateItem(size_t place);

    std::vector<Ref<ScrollItem>> _activatedItems;  // by their index
    std::vector<Ref<ScrollItem>> _deactivatedItems;
    Datum _datum;
};

}  // namespace InventorySystem

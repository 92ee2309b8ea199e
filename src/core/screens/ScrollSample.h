#pragma once
#include "core/screens/ScrollContent.h"

namespace InventorySystem {

// The smallest long list, to begin one's own with.

/// A cell that shows its number on its label.
class ScrollItemDefault final : public ScrollItemOf<ScrollItemData> {
public:
    void InitItemData(ScrollItemData& data) override;
    /// Brings itself into the window.
    void FocusOnItem();
};

/// Fills the list beside it.
class DemoUI final : public Component {
public:
    int _itemCount = 50;
    FIELDS(_itemCount)

private:
    void OnStarted() override;
};

}  // namespace InventorySystem

/*
 * Shows the least that a long list needs. DemoUI makes numbered entries when it starts and hands
 * them to the ScrollContent beside it, which gives them to cells as these come near the window.
 */
#include "core/screens/ScrollSample.h"

#include "core/screens/DynamicScrollRect.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/ui/Label.h"

namespace InventorySystem {

REGISTER(ScrollItemDefault)  // spare
CALLABLE(ScrollItemDefault, FocusOnItem)
REGISTER(DemoUI)  // spare

void ScrollItemDefault::InitItemData(ScrollItemData& data) {
    Need<Label>().SetText(std::to_string(data.Index));
}

void ScrollItemDefault::FocusOnItem() {
    // Needs a DynamicScrollRect above the cell, which does the scrolling.
    Ref(Object().GetComponentInParent<DynamicScrollRect>())->StartFocus(*this);
}

void DemoUI::OnStarted() {
    ScrollContent::Datum numbers;
    for (int i = 0; i < _itemCount; i++) numbers.push_back(std::make_shared<ScrollItemData>(i));
    Need<ScrollContent>().InitScrollContent(std::move(numbers));
}

}  // namespace InventorySystem

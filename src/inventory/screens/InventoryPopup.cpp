/*
 * Opens and closes a popup by fading its canvas group, which is active only while the popup is
 * open or fading out. Subclasses go through SetVisibility, and _isOpen records the state asked
 * for, not the progress of the fade.
 */
#include "inventory/screens/InventoryPopup.h"

#include "core/screens/CanvasUtilities.h"

namespace InventorySystem {

void InventoryPopup::OnEnabled() {
    if (closeButton) Listen(closeButton->onClick, [this] { CloseButtonAction(); });
}

void InventoryPopup::OnDisabled() {
    _fade.Kill();
    _scale.Kill();
    _isOpen = false;
    if (_canvasGroup) _canvasGroup->Object().SetActive(false);
}

void InventoryPopup::Close() {
    if (!IsOpen()) return;
    CloseButtonAction();
    // Stops the fade that CloseButtonAction just began and hides the group directly, so nothing of
    // it lingers.
    _fade.Kill();
    _scale.Kill();
    _canvasGroup->Object().SetActive(false);
}

void InventoryPopup::SetVisibility(bool visible) {
    // Asking for the state it already has starts no new tween.
    if (std::exchange(_isOpen, visible) == visible) return;
    // The group must be awake before it can be seen fading in; on the way out it sleeps only when
    // the fade completes.
    if (visible) _canvasGroup->Object().SetActive(true);
    const Tween fade =
        Utilities::CanvasUtilities::SetPanelVisibility(*_canvasGroup, visible, _fade, _scale, 0.1f, 0.8f);
    if (!visible) fade.OnComplete(_canvasGroup, [group = _canvasGroup] { group->Object().SetActive(false); });
}

}  // namespace InventorySystem

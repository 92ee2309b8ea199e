#pragma once
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "platform/motion/Tween.h"
#include "platform/ui/CanvasGroup.h"

namespace InventorySystem {

/// A panel that opens above the driver's screen. What shows is the group, which sleeps while it is closed. A
/// class that overrides a callback calls the base's.
class InventoryPopup : public Component {
public:
    Ref<CanvasGroup> _canvasGroup;
    Ref<QXButton> closeButton;
    FIELDS(_canvasGroup, closeButton)

    /// As its button does, but at once.
    void Close();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual void CloseButtonAction() { SetVisibility(false); }
    void SetVisibility(bool visible);
    bool IsOpen() const { return _isOpen; }

private:
    Tween _fade, _scale;
    bool _isOpen = false;
};

}  // namespace InventorySystem

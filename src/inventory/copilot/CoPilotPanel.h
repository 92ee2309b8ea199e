#pragma once
#include <string>

#include "core/hub/InventoryEventManager.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"

namespace InventorySystem {

/// Something about co-pilots that opens over the idle screen. It stands on the screen itself, and so hears of
/// them while its content is hidden.
class CoPilotPanel : public Component {
public:
    Ref<SceneObject> content;
    Ref<CanvasGroup> panel;  // the part of the content that pops up
    Ref<Button> closeButton;
    FIELDS(content, panel, closeButton)

    virtual void CloseButtonAction() { SetOpen(false); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void SetOpen(bool isOpen);
    bool IsOpen() const { return _isPanelOpen; }

private:
    bool _isPanelOpen = false;
    Tween _fadeTween, _scaleTween;
};

/// "1m 05s", and below a minute "9s".
std::string ToMinutes(TimeSpan time);

}  // namespace InventorySystem

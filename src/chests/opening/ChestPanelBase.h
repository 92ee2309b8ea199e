#pragma once
#include "platform/motion/Tween.h"
#include "platform/ui/CanvasGroup.h"

namespace ChestSystem {

/// A panel that fades as a whole. Hidden, it takes no presses.
class ChestPanelBase : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    FIELDS(canvasGroup)

    virtual void Show(bool instant) { Fade(true, instant); }
    virtual void Hide(bool instant) { Fade(false, instant); }

protected:
    void OnDisabled() override { fadeTween.Kill(); }

private:
    void Fade(bool isShown, bool instant);
    Tween fadeTween;
};

}  // namespace ChestSystem

#pragma once
#include <vector>

#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class CanvasGroup;
namespace Interfaces {
struct IInitializable;
}

namespace UI::Screens {

/// What makes an object a screen or popup: it stands on the root of the screen's template. The screen loader
/// shows and hides it. What the screen does, other components on the same object do (`IInitializable`), or a
/// class that derives from this one; its `Show` and `Hide` call the base's.
class UIScreen : public Component {
public:
    virtual void Show();
    virtual void Hide(bool shouldDestroy);
    /// Lets all parts of the screen show how things are now.
    void ReinitializeControllers();

    /// What fades in and grows on show: the child "Panel", unless another is set.
    void SetCanvasGroup(CanvasGroup* group);  // spare

protected:
    Ref<CanvasGroup> canvasGroup;

private:
    void ForEachController(void (Interfaces::IInitializable::*what)());

    std::vector<Ref<Interfaces::IInitializable>> _controllers;
    Tween _panelFadeTween, _panelScaleTween;
};

}  // namespace UI::Screens

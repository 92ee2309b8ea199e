#pragma once
#include <vector>

#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class CanvasGroup;

namespace RaceMechanics::Scripts {

enum class UIScreenType;

namespace UI {

/// A panel of the race scene, which shows on some of its screens. Hidden, it goes on hearing which one is
/// next.
class UIScreen : public Component {
public:
    std::vector<UIScreenType> screenTypes;
    float speed = 0.25f;           // seconds to fade in or out
    bool overrideRaycast = false;  // touches go through it
    bool manuelHide = false;       // it stays on screens that aren't its own
    FIELDS(screenTypes, speed, overrideRaycast, manuelHide)

    void Show() { ToggleScreen(true); }
    void Hide() { ToggleScreen(false); }
    void KillTween() const { _fadeAnimation.Kill(); }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    virtual void OnChangeScreen(UIScreenType newScreen);

private:
    void ToggleScreen(bool isSelected);

    Ref<CanvasGroup> _canvasGroup;
    Tween _fadeAnimation;
};

}  // namespace UI
}  // namespace RaceMechanics::Scripts

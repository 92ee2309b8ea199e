#pragma once
#include "hall/buttons/TapOnlyButtonHandler.h"
#include "platform/ui/Canvas.h"

inline namespace Enums {
enum class ScreenType;
}

namespace UI::Arcade::Interaction {

/// A panel in the hall that can be tapped while the player walks there.
class GarageWorldButtonBase : public Component {
public:
    Ref<TapOnlyButtonHandler> carSelectButton;
    Ref<Canvas> canvas;  // of an object below its own
    FIELDS(carSelectButton, canvas)

protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;
    virtual void OnCarSelectButtonClicked() {}
    virtual void OnScreenChanged(ScreenType screen);
};

}  // namespace UI::Arcade::Interaction

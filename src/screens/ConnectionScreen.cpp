/*
 * Blinks an icon while the screen is enabled and passes a press of its button on to the hub as a
 * new try to connect.
 */
#include "core/hub/QXButton.h"
#include "core/hub/events/Screens.h"
#include "core/screens/UIScreen.h"
#include "platform/data/Registry.h"
#include "platform/ui/Image.h"

namespace Hub = Managers::EventManager;

namespace UI::NativeScreens {

/// Covers the game while there is no network.
class ConnectionScreen : public Screens::UIScreen {
public:
    Ref<QXButton> tryAgainButton;
    Ref<Image> noConnectionIcon;
    FIELDS(tryAgainButton, noConnectionIcon)

private:
    void OnEnabled() override {
        Listen(tryAgainButton->onClick, &ConnectionScreen::TryAgain);
        _iconFadeInOutTween = Tween::Value(noConnectionIcon, &Image::SetAlpha, 1, 0, 1).BackAndForth();
    }
    // Each enabling starts a new tween, so the old one has to end here, or several would set the
    // same alpha.
    void OnDisabled() override { _iconFadeInOutTween.Kill(); }
    void TryAgain() { Hub::TryConnection(); }

    Tween _iconFadeInOutTween;
};
REGISTER(ConnectionScreen)

}  // namespace UI::NativeScreens

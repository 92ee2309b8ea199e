#pragma once
#include "platform/objects/Component.h"

/// How a screen opens and closes. It stands on the root of the screen's template; a template without one is a
/// main screen, which replaces everything that shows. What is built on `ui/Popup` is a popup.
class ScreenSettings : public Component {
public:
    bool IsPopup = false;           // opens above the others
    bool DestroyOnDisable = false;  // is made anew for each show, so `HidePopupScreen` doesn't find it
    bool OverridePopups = false;    // closes the other popups first
    FIELDS(IsPopup, DestroyOnDisable, OverridePopups)
};

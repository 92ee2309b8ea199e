#pragma once
#include <string>

#include "core/vocabulary/Screens.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

/// How a screen opens and closes.
struct ScreenSettings {
    std::string Key;  // of its template
    bool IsPopup = false;
    bool DestroyOnDisable = false;
    bool OverridePopups = false;  // closes the other popups first
    FIELDS(Key, IsPopup, DestroyOnDisable, OverridePopups)
};

namespace Scriptables {

/// The screens of one mode of the game.
class ScreenDataSO : public Asset {
public:
    OrderedMap<ScreenType, ScreenSettings> screenKeys;
    FIELDS(screenKeys)

    const OrderedMap<ScreenType, ScreenSettings>& GetScreens() const { return screenKeys; }
};

}  // namespace Scriptables

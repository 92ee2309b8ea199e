#pragma once
#include <string>

#include "core/vocabulary/Screens.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

/// How a screen opens and closes.
struct ScreenSettings {
    std::string Key;  // of its template; unless content says so, the name of the screen
    bool IsPopup = false;
    bool DestroyOnDisable = false;
    bool OverridePopups = false;  // closes the other popups first
    FIELDS(Key, IsPopup, DestroyOnDisable, OverridePopups)
};

namespace Scriptables {

/// The screens of one mode of the game.
class ScreenDataSO : public Asset {
public:
    AssetRef<ScreenDataSO> defaults;  // for the screens that are missing here
    OrderedMap<ScreenType, ScreenSettings> screenKeys;
    FIELDS(defaults, screenKeys)

    const OrderedMap<ScreenType, ScreenSettings>& GetScreens() const { return screenKeys; }

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Scriptables

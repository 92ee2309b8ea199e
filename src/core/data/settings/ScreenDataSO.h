#pragma once
#include <string>

#include "core/vocabulary/Screens.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

namespace Scriptables {

/// The screens of one mode of the game. Each is the template of its name, unless this names another.
class ScreenDataSO : public Asset {
public:
    OrderedMap<ScreenType, std::string> screenKeys;
    FIELDS(screenKeys)

    const OrderedMap<ScreenType, std::string>& GetScreens() const { return screenKeys; }  // spare
    std::string KeyOf(ScreenType type) const;
};

}  // namespace Scriptables

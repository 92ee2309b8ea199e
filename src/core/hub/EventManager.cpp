#include "core/hub/EventManager.h"

#include <fmt/format.h>

#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Levels.h"
#include "platform/storage/Preferences.h"

namespace Managers {

using namespace Enums;

static std::string TabKey(CustomizationType tab, int levelId, CarType car, LevelMode mode,
                          int customerGarageId) {
    if (mode == LevelMode::CustomerGarage)
        return fmt::format("NotifyTab{}{}{}{}", customerGarageId, NameOf(tab), NameOf(car), NameOf(mode));
    return fmt::format("NotifyTab{}{}{}", levelId, NameOf(tab), NameOf(car));
}

void EventManager::NotifyTab(CustomizationType tab, int levelId, CarType car, LevelMode mode,
                             int customerGarageId) {
    Preferences::Set(TabKey(tab, levelId, car, mode, customerGarageId), 1);
}

bool EventManager::IsTabNotifiedOnce(CustomizationType tab, int levelId, CarType car, LevelMode mode,
                                     int customerGarageId) {
    return Preferences::Has(TabKey(tab, levelId, car, mode, customerGarageId));
}

void EventManager::NotifyGarageButton(int levelId, LevelMode mode) {
    const std::string_view suffix = mode == LevelMode::CustomerGarage ? NameOf(mode) : "";
    Preferences::Set(fmt::format("NotifyGarageButton{}{}", levelId, suffix), 1);
    GarageButtonNotificationChanged();
}

}  // namespace Managers

/*
 * Keeps the marks for news in garage tabs and on the garage button in the preferences, so that
 * they outlast a session. Setting and looking up a tab's mark share one key builder, so both find
 * the same entry.
 */
#include "core/hub/events/Garages.h"

#include <fmt/format.h>

#include "core/hub/NotificationKeys.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Levels.h"
#include "platform/storage/Preferences.h"

namespace Managers {

std::string TabKey(CustomizationType tab, int levelId, CarType car, LevelMode mode, int customerGarageId) {
    if (mode == LevelMode::CustomerGarage)
        return fmt::format("NotifyTab{}{}{}{}", customerGarageId, NameOf(tab), NameOf(car), NameOf(mode));
    // The mode is left out, so all modes but the customer garage share a key, such as NotifyTab3
    // plus the two names for level 3.
    return fmt::format("NotifyTab{}{}{}", levelId, NameOf(tab), NameOf(car));
}

std::string GarageButtonKey(int levelId, GameWorld world) {
    const std::string_view suffix = HasMainCars(world)                    ? ""
                                    : world == GameWorld::CustomersGarage ? NameOf(LevelMode::CustomerGarage)
                                                                          : NameOf(world);
    return fmt::format("NotifyGarageButton{}{}", levelId, suffix);
}

namespace EventManager {

void NotifyTab(CustomizationType tab, int levelId, CarType car, LevelMode mode, int customerGarageId) {
    Preferences::Set(TabKey(tab, levelId, car, mode, customerGarageId), 1);
}

bool IsTabNotifiedOnce(CustomizationType tab, int levelId, CarType car, LevelMode mode,
                       int customerGarageId) {
    // Asks whether the key exists, not what it holds, so a tab set to 0 still counts as notified
    // once.
    return Preferences::Has(TabKey(tab, levelId, car, mode, customerGarageId));
}

void NotifyGarageButton(int levelId, GameWorld world) {
    Preferences::Set(GarageButtonKey(levelId, world), 1);
    GarageButtonNotificationChanged();
}

// Raises no GarageButtonNotificationChanged, unlike NotifyGarageButton. The tabs go to 0 instead
// of being deleted, and levelId doesn't narrow them.
void QuietWeekendGarage(int levelId, CarType car) {
    Preferences::Delete(GarageButtonKey(levelId, GameWorld::Weekend));
    for (const std::string& key : Preferences::KeysWith(NameOf(car)))
        if (key.starts_with("NotifyTab")) Preferences::Set(key, 0);
}

}  // namespace EventManager
}  // namespace Managers

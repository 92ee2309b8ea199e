/*
 * Remembers garage notices and the first opened chest in the preferences, and works out an income
 * factor from static fields. The key builders decide which notices count as the same one, so
 * whoever writes or asks must use the same builder.
 */
#include "core/hub/EventManager.h"

#include <fmt/format.h>

#include "core/hub/NotificationKeys.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Offers.h"
#include "platform/storage/Preferences.h"

namespace Managers {

constinit ShopSectionType EventManager::ShopSection = ShopSectionType::None;
constinit OrderedMap<InventorySystem::ChestType, int> EventManager::RaceDriverChestRewards;

// A customer garage goes by its own id, with the mode at the end, and ignores levelId. All other
// modes go by levelId and share one key for the same tab and car.
std::string TabKey(CustomizationType tab, int levelId, CarType car, LevelMode mode, int customerGarageId) {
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

// Level 5 gives "NotifyGarageButton5"; only a customer garage adds its mode, which keeps the two
// notices apart.
std::string GarageButtonKey(int levelId, LevelMode mode) {
    const std::string_view suffix = mode == LevelMode::CustomerGarage ? NameOf(mode) : "";
    return fmt::format("NotifyGarageButton{}{}", levelId, suffix);
}

void EventManager::NotifyGarageButton(int levelId, LevelMode mode) {
    Preferences::Set(GarageButtonKey(levelId, mode), 1);
    // Raised after the write, so that listeners who read the preference find it set.
    GarageButtonNotificationChanged();
}

bool EventManager::FirstChestOpened() { return Preferences::GetInt("FirstChestOpenedQX") == 1; }
// False is stored as 0, not removed, so the reader must compare the value.
void EventManager::SetFirstChestOpened(bool opened) {
    Preferences::Set("FirstChestOpenedQX", opened ? 1 : 0);
}

float EventManager::GetUpgradeButtonsIncomeMultiplier() {
    float product = 1;
    for (float* factor : {&StaminaUpgradeIncomeMultiplier, &TopSpeedUpgradeIncomeMultiplier,
                          &AccelerationUpgradeIncomeMultiplier}) {
        // A 0 would wipe out the product. The 1 is written back: 0, 1.5 and 2 give 3, and the
        // first field stays 1.
        if (*factor == 0) *factor = 1;  // its button hasn't been shown yet
        product *= *factor;
    }
    return product;
}

}  // namespace Managers

/*
 * Checks what the hub writes into the preferences about notifications and the first chest, by
 * calling it and reading the numbers under their full keys. Values already stored are found by
 * these keys alone, so a changed key would lose them.
 */
#include "core/hub/events/Chests.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Upgrades.h"

#include <gtest/gtest.h>

#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Levels.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;

namespace {

int raises = 0;
void CountRaise() { raises++; }

TEST(EventManager, NotificationsAreRememberedByLevelOrCustomerGarage) {
    const auto tab = CustomizationType::Spoiler;
    const auto car = CarType::L003;
    Hub::NotifyTab(tab, 12, car, LevelMode::MainFunnel, 3);
    EXPECT_EQ(Preferences::GetInt("NotifyTab12SpoilerL003"), 1);
    // The customer garage has a key of its own, so the notification in the main funnel does not
    // count here.
    EXPECT_FALSE(Hub::IsTabNotifiedOnce(tab, 12, car, LevelMode::CustomerGarage, 3));
    Hub::NotifyTab(tab, 12, car, LevelMode::CustomerGarage, 3);
    // In this mode the key holds the customer garage's level, 3, in place of level 12.
    EXPECT_EQ(Preferences::GetInt("NotifyTab3SpoilerL003CustomerGarage"), 1);

    // A tab that has been looked at is set back to 0, which must not announce it again.
    Preferences::Set("NotifyTab12SpoilerL003", 0);
    EXPECT_TRUE(Hub::IsTabNotifiedOnce(tab, 12, car, LevelMode::MainFunnel, 3));

    Hub::GarageButtonNotificationChanged.Add(CountRaise);
    Hub::NotifyGarageButton(12, GameWorld::MainGarages);
    Hub::NotifyGarageButton(12, GameWorld::CustomersGarage);
    EXPECT_EQ(Preferences::GetInt("NotifyGarageButton12"), 1);
    EXPECT_EQ(Preferences::GetInt("NotifyGarageButton12CustomerGarage"), 1);
    EXPECT_EQ(raises, 2);

    Hub::NotifyTab(tab, 12, car, LevelMode::MainFunnel, 3);
    Hub::NotifyGarageButton(12, GameWorld::Weekend);
    // The tab goes back to 0 but keeps its key, so it still counts as notified once. The button's
    // weekend key is gone, and the one of the main garages stays at 1.
    Hub::QuietWeekendGarage(12, car);
    EXPECT_EQ(Preferences::GetInt("NotifyTab12SpoilerL003"), 0);
    EXPECT_TRUE(Hub::IsTabNotifiedOnce(tab, 12, car, LevelMode::MainFunnel, 3));
    EXPECT_FALSE(Preferences::Has("NotifyGarageButton12Weekend"));
    EXPECT_EQ(Preferences::GetInt("NotifyGarageButton12"), 1);
}

TEST(EventManager, OnlyAOneMeansThatTheFirstChestWasOpened) {
    EXPECT_FALSE(Hub::FirstChestOpened());
    Hub::SetFirstChestOpened(true);
    EXPECT_TRUE(Hub::FirstChestOpened());
    Preferences::Set("FirstChestOpenedQX", 2);
    EXPECT_FALSE(Hub::FirstChestOpened());
}

}  // namespace

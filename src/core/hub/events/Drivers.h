/*
 * Links driver upgrade code with whoever shows or uses it: events announce a step, and providers
 * answer with an upgrade, a multiplier or a yes or no.
 */
#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

// Complete even without its values, so it passes by value; its definition must keep int as the
// underlying type.
enum class DriverUpgradeType;
struct DriverUpgrade;
struct ShopEventItems;

namespace Events::Model {
struct BlackMarketDriverItemData;
}  // namespace Events::Model

/// Upgrades and items of the driver.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> OnDriverChestButtonShow;
inline Event<const Events::Model::BlackMarketDriverItemData*, const ShopEventItems*> ShowDriverItemInfo;
inline Event<> DailyDriverBagGranted;
inline Event<> DriverUpgradeProcessStarted;
inline Event<const DriverUpgrade*> DriverUpgradeProcessCompleted;
inline Event<> OnInventoryOpened;

inline Provider<const DriverUpgrade*(int)> GetDriverUpgradeByLevel;
inline Provider<const DriverUpgrade*()> GetCurrentDriverUpgrade;
// Begins at 1, which leaves a product unchanged.
inline Provider<float(DriverUpgradeType)> GetDriverUpgradeMultiplier{1};
inline Provider<bool()> IsDriverUpgradeAvailable;

PER_GAME_END

}  // namespace Managers::EventManager

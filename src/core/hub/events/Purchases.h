#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class ShopSectionType;

namespace IAP {
struct IAPRewardMap;
}  // namespace IAP

/// Purchases, and the rewards of a won race, which `ShowReward` shows one after another.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> TimerProductPurchased;  // spare
inline Event<> OnAnyPurchaseCompleted;
inline Event<> CloseShopLoadingScreen;
inline Event<bool> OnPurchaseStatePublished;              // whether it went well
inline Event<const IAP::IAPRewardMap*, bool> ShowReward;  // which, whether it is the last
inline Event<> RewardProcessCompleted;

extern ShopSectionType ShopSection;

PER_GAME_END

}  // namespace Managers::EventManager

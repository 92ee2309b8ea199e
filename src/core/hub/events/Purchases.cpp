/*
 * Defines the shop section here, where the enumerator None is known.
 */
#include "core/hub/events/Purchases.h"

#include "core/vocabulary/Offers.h"

namespace Managers::EventManager {

constinit ShopSectionType ShopSection = ShopSectionType::None;

}  // namespace Managers::EventManager

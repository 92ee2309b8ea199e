/*
 * Defines the chest reward map, initialized before any dynamic initialization runs.
 */
#include "core/hub/events/Races.h"

namespace Managers::EventManager {

constinit OrderedMap<InventorySystem::ChestType, int> RaceDriverChestRewards;

}  // namespace Managers::EventManager

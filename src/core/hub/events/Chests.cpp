/*
 * Keeps one flag in the preferences as 1 or 0; any other number reads as false.
 */
#include "core/hub/events/Chests.h"

#include "platform/storage/Preferences.h"

namespace Managers::EventManager {

bool FirstChestOpened() { return Preferences::GetInt("FirstChestOpenedQX") == 1; }
void SetFirstChestOpened(bool opened) { Preferences::Set("FirstChestOpenedQX", opened ? 1 : 0); }

}  // namespace Managers::EventManager

/*
 * Passes requests for sounds on as events, and drops them while the mute flag is set.
 */
#include "core/hub/SoundManager.h"

#include "core/hub/events/Sounds.h"

namespace Managers {

void SoundManager::PlaySound(SoundType type) {
    if (!MuteStatus) PlayUISound(type);
}

void SoundManager::PlaySkidMark(bool active) {
    if (!MuteStatus) PlaySkidMarkSound(active);
}

// The flag changes before listeners are called, so they already read the new value.
void SoundManager::Mute() { EventManager::MuteStatusChanged(MuteStatus = true); }
void SoundManager::UnMute() { EventManager::MuteStatusChanged(MuteStatus = false); }

}  // namespace Managers

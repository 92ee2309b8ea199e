/*
 * A haptic passes the switch before it is counted, logged and handed to the window's hook, so a
 * refused one leaves no trace.
 */
#include "platform/device/Haptics.h"

#include "platform/device/Host.h"
#include "platform/log/Log.h"

namespace {
// One counter for each kind; `Failure` must stay the last in the enumeration.
int counts[static_cast<int>(Haptic::Failure) + 1] = {};
bool allowed = true, logged = false;
}  // namespace

void Haptics::Play(Haptic haptic) {
    if (!allowed) return;
    counts[static_cast<int>(haptic)]++;
    if (logged) Log::Info("Haptic: {}", NameOf(haptic));
    if (Host::hooks.vibrate) Host::hooks.vibrate(haptic);
}
void Haptics::SetAllowed(bool value) { allowed = value; }
bool Haptics::IsAllowed() { return allowed; }
int Haptics::Count(Haptic haptic) { return counts[static_cast<int>(haptic)]; }
void Haptics::SetLogged(bool value) { logged = value; }

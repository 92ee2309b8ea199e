/*
 * Turns haptic pulses of the race into vibrations of the device, as far as the player allows them.
 * A pulse from the hub passes the platform check, then TriggerHaptic, which lets impacts through,
 * then Trigger, which picks the method for its type. Each of those methods asks isEnabled again,
 * so they can also be called directly. Repeated pulses run in a task of their own, and stopHaptic
 * tells whether one may start.
 */
#include "races/rival/scene/HapticManager.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/device/Haptics.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

namespace RaceMechanics::Scripts::Managers {

REGISTER(HapticManager)

using Extensions::HapticType;

void HapticManager::OnCreated() {
    const std::string_view kept = Preferences::GetText("Vibration", isEnabled ? "True" : "False");
    // Other text than these two leaves isEnabled as the scene has set it.
    if (kept == "True" || kept == "False") isEnabled = kept == "True";
    Haptics::SetAllowed(isEnabled);
}

void HapticManager::OnEnabled() {
    Listen(EventManager::OnHapticPulse, &HapticManager::OnHapticPulse);
    // The parameter is optional, so without it the value from OnCreated stays in force.
    if (vibration) Listen(vibration->OnValueChanged, [this](bool isOn) { isEnabled = isOn; });
}

void HapticManager::OnHapticPulse(HapticType type) const {
    if (isEnabled && hapticPlatform != Extensions::Platform::IOS) TriggerHaptic(type);
}

void HapticManager::TriggerHaptic(HapticType type) const {
    if (type == HapticType::Light || type == HapticType::Medium || type == HapticType::Heavy) Trigger(type);
}

void HapticManager::Trigger(HapticType type) const {
    // The number of the type picks the entry, so this order must match that of HapticType and the
    // number must lie between 0 and 8. The call is virtual, so a subclass's own version is used.
    constexpr void (HapticManager::*triggers[])() const = {
        &HapticManager::TriggerDefault,     &HapticManager::TriggerWarning,
        &HapticManager::TriggerFailure,     &HapticManager::TriggerSuccess,
        &HapticManager::TriggerLightImpact, &HapticManager::TriggerMediumImpact,
        &HapticManager::TriggerHeavyImpact, &HapticManager::TriggerVibrate,
        &HapticManager::TriggerSelection,
    };
    (this->*triggers[static_cast<int>(type)])();
}

namespace {
void PlayIf(bool enabled, Haptic haptic) {
    if (enabled) Haptics::Play(haptic);
}
}  // namespace

void HapticManager::TriggerDefault() const { PlayIf(isEnabled, Haptic::Vibration); }
void HapticManager::TriggerVibrate() const { PlayIf(isEnabled, Haptic::Vibration); }
void HapticManager::TriggerSelection() const { PlayIf(isEnabled, Haptic::Selection); }
void HapticManager::TriggerSuccess() const { PlayIf(isEnabled, Haptic::Success); }
void HapticManager::TriggerWarning() const { PlayIf(isEnabled, Haptic::Warning); }
void HapticManager::TriggerFailure() const { PlayIf(isEnabled, Haptic::Failure); }
void HapticManager::TriggerLightImpact() const { PlayIf(isEnabled, Haptic::Light); }
void HapticManager::TriggerMediumImpact() const { PlayIf(isEnabled, Haptic::Medium); }
void HapticManager::TriggerHeavyImpact() const { PlayIf(isEnabled, Haptic::Heavy); }

void HapticManager::PlayContinuousHaptic(HapticType type, float time) {
    // While a pattern runs, another call is ignored and doesn't replace it. StopHaptic must come
    // first.
    if (!isEnabled || !stopHaptic) return;
    stopHaptic = false;
    _pattern.Renew();
    Repeat(type, time, _pattern.Token()).Forget();
}

Task<> HapticManager::Repeat(HapticType type, float time, CancelToken token) {
    // The loop has no end of its own and relies on the token to stop it. The first pulse comes at
    // once: with a time of 0.5 they fall at 0, 0.5 and 1 second.
    for (;;) {
        Trigger(type);
        co_await Seconds(time, token);
    }
}

void HapticManager::StopHaptic() {
    _pattern.Cancel();
    stopHaptic = true;
}

// This number is kept apart from the "Vibration" text that OnCreated reads, and setting it leaves
// isEnabled alone. Where nothing is stored, it counts as 1.
int HapticManager::HapticEnabled() { return Preferences::GetInt("HapticKey", 1); }
void HapticManager::SetHapticEnabled(int enabled) { Preferences::Set("HapticKey", enabled); }

}  // namespace RaceMechanics::Scripts::Managers

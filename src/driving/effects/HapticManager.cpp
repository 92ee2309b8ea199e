/*
 * Passes pulses asked for over the event hub to the device, as long as the vibration setting
 * allows it. The setting is mended once and applied at creation, then followed through its change
 * event. Apply keeps the result in a flag that both ways of playing check.
 */
#include "driving/effects/HapticManager.h"

#include "core/hub/events/Sounds.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Driving.h"
#include "platform/data/Registry.h"
#include "platform/device/Haptics.h"
#include "platform/log/Log.h"

namespace Hub = Managers::EventManager;

namespace QX::Haptic {

REGISTER(HapticManager)

void HapticManager::OnCreated() {
    // Mend goes first, so that Apply reads the value it may just have turned on.
    Mend();
    Apply(vibration->Value());
}

/// At first it was off for everybody, and saves kept that, though nobody had chosen it.
void HapticManager::Mend() {
    if (vibrationWasMended->Value()) return;
    vibration->SetValue(true);
    // Saved together with the setting: a player who turns vibration off later keeps it off at the
    // next start.
    vibrationWasMended->SetValue(true);
    Managers::SaveSystem::SaveCommonParameterAssets();
}

void HapticManager::OnEnabled() {
    Listen(Hub::HapticPulse, &HapticManager::OnPulse);
    Listen(Hub::ChangeHapticLogState, &HapticManager::ChangeLogState);
    Listen(vibration->OnValueChanged, &HapticManager::Apply);
}

void HapticManager::Apply(bool vibrate) {
    hapticsEnabled = vibrate;
    Haptics::SetAllowed(vibrate);
}

void HapticManager::OnPulse(HapticType type) {
    if (!vibration->Value()) return;
    if (logs) Log::Error("TriggerHaptic: {}", NameOf(type));
    if (!hapticsEnabled) return;
    // Default plays nothing here; TriggerDefault has its own effect.
    switch (type) {
        case HapticType::Heavy:
            return Haptics::Play(::Haptic::Heavy);
        case HapticType::Medium:
            return Haptics::Play(::Haptic::Medium);
        case HapticType::Light:
            return Haptics::Play(::Haptic::Light);
        case HapticType::Default:
            return;
    }
}

void HapticManager::TriggerDefault() const {
    if (hapticsEnabled) Haptics::Play(::Haptic::Vibration);
}

}  // namespace QX::Haptic

/*
 * Carries mute changes and haptic pulses from the code that causes them to the code that acts on
 * them, without either including the other.
 */
#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class AudioListener;

namespace QX::Haptic {
enum class HapticType;
}  // namespace QX::Haptic

/// Sound and haptics.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<bool> MuteStatusChanged;
inline Event<QX::Haptic::HapticType> HapticPulse;
inline Event<> ChangeHapticLogState;

inline Provider<AudioListener*()> GetAudioListener;  // spare

PER_GAME_END

}  // namespace Managers::EventManager

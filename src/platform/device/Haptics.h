#pragma once
#include "platform/data/Enum.h"

ENUM(Haptic, Vibration, Light, Medium, Heavy, Selection, Success, Warning, Failure, Continuous)

/// Vibrations that answer the player's finger.
namespace Haptics {
void Play(Haptic haptic);
/// One that lasts. Its strength goes from 0 to 1.
void PlayFor(float seconds, float strength = 1);

/// Off, nothing vibrates, whoever asks.
void SetAllowed(bool allowed);
bool IsAllowed();  // spare

/// How many of a kind have been played.
int Count(Haptic haptic);
/// Whether each writes a line to the log.
void SetLogged(bool logged);
}  // namespace Haptics

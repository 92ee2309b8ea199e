#pragma once
#include "platform/data/Enum.h"

ENUM(Haptic, Vibration, Light, Medium, Heavy, Selection, Success, Warning, Failure)

/// Vibrations that answer the player's finger.
namespace Haptics {
void Play(Haptic haptic);

/// Off, nothing vibrates, whoever asks.
void SetAllowed(bool allowed);
bool IsAllowed();  // spare

/// How many of a kind have been played.
int Count(Haptic haptic);
/// Whether each writes a line to the log.
void SetLogged(bool logged);
}  // namespace Haptics

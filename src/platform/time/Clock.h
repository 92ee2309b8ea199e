#pragma once
#include <cstdint>

#include "platform/time/DateTime.h"

/// All time that the game knows. It moves only between frames, by `Advance`: the window passes on what really
/// went by, the head-less game and tests whatever they like.
namespace Clock {
/// Seconds of this frame, and since the start, as the game's time scale bends them. A long pause counts as a
/// third of a second, so that nothing jumps.
float Delta();
double Time();
/// The same, without time scale.
float UnscaledDelta();
double UnscaledTime();
/// Real seconds since the start, pauses included.
double RealTime();
DateTime UtcNow();
int64_t FrameCount();

float TimeScale();
/// What is no number changes nothing.
void SetTimeScale(float scale);

void Advance(double realSeconds);
/// Sets the date, at the start of the program or of a test.
void SetUtcNow(DateTime now);
}  // namespace Clock

#pragma once
#include "platform/events/Event.h"

namespace Frame {
/// The window draws now: everything has its place, and nothing of this frame is gone yet.
inline Event<> OnDraw;

/// One frame of the program, in the one fixed order that all game code relies on. The window passes the
/// seconds that really went by, the head-less game and tests whatever they like.
void Run(double realSeconds);
/// In place of a frame while the program is in the background: requests go on, and what they bring is kept.
void Rest();
/// Frames until this much time has gone by.
void RunFor(double seconds, double secondsPerFrame = 1.0 / 60);
/// For another game in the same process: it inherits no motion and no pause.
void BeginAnew();
}  // namespace Frame

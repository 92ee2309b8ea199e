/*
 * Plays a timed pose frame by frame on unscaled time, at triple speed after one tap; a second tap
 * ends the loop, and the final pose still comes.
 */
#include "chests/opening/Pace.h"

#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace ChestSystem {

Task<> Pace::Play(float seconds, std::function<void(float share)> pose, CancelToken token) {
    constexpr float hurry = 3;
    for (float over = 0; over < seconds && !IsSkipped();) {
        pose(over / seconds);
        co_await NextFrame(token);
        over += Clock::UnscaledDelta() * (taps > 0 ? hurry : 1);
    }
    pose(1);
}

}  // namespace ChestSystem

#pragma once
#include <functional>

#include "platform/tasks/Task.h"

namespace ChestSystem {

/// How fast the opening of a chest goes on: a tap hurries it, a second one skips what is left.
class Pace {
public:
    void Tap() { taps++; }
    bool IsSkipped() const { return taps >= 2; }

    Task<> Wait(float seconds, CancelToken token) {
        return Play(
            seconds, [](float) {}, std::move(token));
    }
    /// Calls `pose` once a frame with the share of the time that is over, the last time with 1.
    Task<> Play(float seconds, std::function<void(float share)> pose, CancelToken token);

private:
    int taps = 0;
};

}  // namespace ChestSystem

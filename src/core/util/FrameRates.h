#pragma once
#include <algorithm>

/// Frames a second over some time.
struct FrameRates {
    int frames = 0;
    double sum = 0;
    float slowest = 0, fastest = 0;

    /// A frame that took no time tells nothing.
    void Add(float seconds) {
        if (seconds <= 0) return;
        const float rate = 1 / seconds;
        sum += rate;
        slowest = frames ? std::min(slowest, rate) : rate;
        fastest = frames ? std::max(fastest, rate) : rate;
        frames++;
    }
    double Average() const { return frames ? sum / frames : 0; }
};

#pragma once
#include "platform/objects/Component.h"

/// Tells analytics how fast the game runs: about every two minutes, of all frames since the last time.
class FrameRateTracking : public Component {
    void OnFrame() override;
    void Report();

    int frames = 0;
    double sum = 0;  // of frames a second, as the rest
    float slowest = 0;
    float fastest = 0;
};

#pragma once
#include "core/util/FrameRates.h"
#include "platform/objects/Component.h"

/// Tells analytics how fast the game runs: about every two minutes, of all frames since the last time.
class FrameRateTracking : public Component {
    void OnFrame() override;
    void Report();

    FrameRates rates;
};

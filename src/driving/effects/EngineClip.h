#pragma once
#include "platform/sound/SoundClip.h"

/// An engine at a steady speed, worked out from its firing cylinders: each is a small bang in the exhaust,
/// never quite like the one before. It loops.
class EngineClip : public SoundClip {
public:
    float rpm = 3000;
    int cylinders = 4;
    float load = 1;       // from 0, rolling, to 1, full throttle: rougher and brighter
    float uneven = 0.1f;  // how much the cylinders differ, which makes it burble
    FIELDS_AFTER(SoundClip, rpm, cylinders, load, uneven)

    std::vector<int16_t> Render() const override;

private:
    void Read(const Json& content, DataReader& reader) override;
};

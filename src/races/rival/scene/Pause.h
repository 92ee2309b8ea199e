#pragma once
#include "platform/sound/Sound.h"
#include "platform/time/Clock.h"

namespace RaceMechanics::Scripts {

/// Slows the game down, or stops it at 0, for as long as it lives. So no scene leaves it that way.
class SlowTime {
public:
    explicit SlowTime(float scale) { Clock::SetTimeScale(scale); }
    ~SlowTime() { Clock::SetTimeScale(1); }
    SlowTime(const SlowTime&) = delete;
};

/// While one of them lives, nothing is heard.
class Silence {
public:
    Silence() { Sound::SetMuted(++count > 0); }
    ~Silence() { Sound::SetMuted(--count > 0); }
    Silence(const Silence&) = delete;

private:
    inline static int count = 0;
};

}  // namespace RaceMechanics::Scripts

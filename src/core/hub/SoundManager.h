#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

inline namespace Enums {
enum class SoundType;
}

namespace Managers {

/// Where all parts of the game ask for sounds. The audio controller plays those of the user interface, the
/// car its skid marks.
class SoundManager {
public:
    static void PlaySound(SoundType type);
    static void PlaySkidMark(bool active);
    static void Mute();    // spare
    static void UnMute();  // spare

    // For those who play them.

    PER_GAME inline static Event<SoundType> PlayUISound;
    PER_GAME inline static Event<SoundType> StopUISound;
    PER_GAME inline static Event<SoundType> LoadUISound;   // spare
    PER_GAME inline static Event<bool> PlaySkidMarkSound;  // whether it begins
    PER_GAME inline static bool MuteStatus = false;
};

}  // namespace Managers

/*
 * Checks the sound table after reading and finds the sound for a customization part.
 */
#include "core/data/SoundSettingsSO.h"

#include <algorithm>

#include "core/data/ContentCheck.h"

namespace Scriptables {

REGISTER(SoundSettingsSO)

void SoundSettingsSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    ContentCheck(content, reader).Complete("soundSettings", soundSettings);
}

SoundType SoundSettingsSO::GetCustomizationSound(CustomizationType type) const {
    for (const auto& [sound, parts] : customizationSoundSettings) {
        // If a part is listed under several sounds, the first in map order wins; an unlisted part
        // gives None.
        if (std::find(parts.begin(), parts.end(), type) != parts.end()) return sound;
    }
    return SoundType::None;
}

}  // namespace Scriptables

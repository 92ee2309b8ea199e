/*
 * Checks the sounds of the user interface when they are read, and finds the sound for a
 * customization part. Every sound type should have settings, and each clip must exist in the
 * folder for these sounds.
 */
#include "core/data/settings/SoundSettingsSO.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/ContentCheck.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(SoundSettingsSO)

void SoundSettingsSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("soundSettings", soundSettings);
    for (const auto& [type, settings] : soundSettings) {
        check.Exists(fmt::format("soundSettings/{}", NameOf(type)),
                     "assets/Sounds/UISounds/" + settings.soundKey);
    }
}

// Goes through the lists in order, so a part that stands under two sounds gets the first.
SoundType SoundSettingsSO::GetCustomizationSound(CustomizationType type) const {
    for (const auto& [sound, parts] : customizationSoundSettings) {
        if (std::find(parts.begin(), parts.end(), type) != parts.end()) return sound;
    }
    return SoundType::None;
}

}  // namespace Scriptables

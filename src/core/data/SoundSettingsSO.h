/*
 * Holds the playback settings of interface sounds and the choice of sound for each kind of
 * customization. A caller gets a SoundType from GetCustomizationSound and passes it to
 * GetSoundSettings to learn how to play it.
 */
#pragma once
#include <string>
#include <vector>

#include "core/interfaces/ISoundSettingsProvider.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Presentation.h"
#include "platform/assets/Asset.h"

namespace Scriptables {

/// How a sound of the user interface is played.
struct SoundSettings {
    std::string soundKey;  // of the clip, in the group of these sounds
    float volume = 1;
    float delay = 0;  // seconds
    bool loop = false;
    FIELDS(soundKey, volume, delay, loop)
};

class SoundSettingsSO : public Asset, public Interfaces::ISoundSettingsProvider {
public:
    // Read checks this map for completeness over the sound types.
    OrderedMap<SoundType, SoundSettings> soundSettings;
    // Goes from a sound to its parts, so finding the sound of a part means searching the lists.
    OrderedMap<SoundType, std::vector<CustomizationType>> customizationSoundSettings;
    FIELDS(soundSettings, customizationSoundSettings)

    const SoundSettings* GetSoundSettings(SoundType type) const override { return soundSettings.Find(type); }
    SoundType GetCustomizationSound(CustomizationType type) const override;
    const OrderedMap<SoundType, SoundSettings>& GetAllSoundSettings() const override { return soundSettings; }

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Scriptables

/*
 * Holds how each sound of the user interface is played, and which sound belongs to which
 * customization parts. A caller gets from a part to its settings in two steps:
 * GetCustomizationSound gives the type, and GetSoundSettings looks that up.
 */
#pragma once
#include <vector>

#include "core/data/settings/SoundSettings.h"
#include "core/interfaces/ISoundSettingsProvider.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Presentation.h"
#include "platform/assets/Asset.h"

namespace Scriptables {

class SoundSettingsSO : public Asset, public Interfaces::ISoundSettingsProvider {
public:
    OrderedMap<SoundType, SoundSettings> soundSettings;
    // Maps from sound to parts, so finding a part's sound means searching the lists.
    OrderedMap<SoundType, std::vector<CustomizationType>> customizationSoundSettings;
    FIELDS(soundSettings, customizationSoundSettings)

    const SoundSettings* GetSoundSettings(SoundType type) const override { return soundSettings.Find(type); }
    SoundType GetCustomizationSound(CustomizationType type) const override;
    const OrderedMap<SoundType, SoundSettings>& GetAllSoundSettings() const override { return soundSettings; }

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Scriptables

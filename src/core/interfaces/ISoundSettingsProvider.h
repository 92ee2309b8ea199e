#pragma once
#include "platform/data/OrderedMap.h"

inline namespace Enums {
enum class CustomizationType;
enum class SoundType;
}  // namespace Enums
namespace Scriptables {
struct SoundSettings;
}

namespace Interfaces {

/// The sounds of the user interface.
class ISoundSettingsProvider {
public:
    virtual ~ISoundSettingsProvider() = default;

    /// None when content has no such sound.
    virtual const Scriptables::SoundSettings* GetSoundSettings(SoundType type) const = 0;
    /// What is heard when such a part is fitted.
    virtual SoundType GetCustomizationSound(CustomizationType type) const = 0;
    virtual const OrderedMap<SoundType, Scriptables::SoundSettings>& GetAllSoundSettings() const = 0;
};

}  // namespace Interfaces

/*
 * Picks the camera preset for a kind of item on the current level's car. Both getters end in Find,
 * each with its own list.
 */
#include "garage/world/CameraPresets.h"

#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(CustomizationCameraTransformSettingsHolderSO)

CameraPreset CustomizationCameraTransformSettingsHolderSO::Find(const std::vector<CameraPreset>& presets,
                                                                CustomizationType type) const {
    const LevelData* level = carModification->GetCurrentLevelData();
    const auto fits = [&](const CameraPreset& preset) {
        return std::ranges::count(preset.types, type) > 0 &&
               (preset.cars.empty() || (level && std::ranges::count(preset.cars, level->CarType) > 0));
    };
    // The first fit wins, so a preset that names cars must stand before a general one of the same
    // type. With no fit, position and rotation are zero.
    const auto found = std::ranges::find_if(presets, fits);
    return found == presets.end() ? CameraPreset{} : *found;
}

}  // namespace Scriptables

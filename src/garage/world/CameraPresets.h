#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "core/interfaces/ICarModificationProvider.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "platform/assets/Asset.h"

namespace Scriptables {

/// From where some kinds of items show best on some cars.
struct CameraPreset {
    std::vector<CarType> cars;  // none named: all
    std::vector<CustomizationType> types;
    glm::vec3 Position{0};  // from the car
    glm::vec3 Rotation{0};  // degrees
    FIELDS(cars, types, Position, Rotation)
};

/// The poses of the cameras that show what is changed on the current car. What has no preset is shown from
/// the car's own place.
class CustomizationCameraTransformSettingsHolderSO : public Asset {
public:
    std::vector<CameraPreset> CameraPositions;      // while tuning, on the road
    std::vector<CameraPreset> GarageCameraPresets;  // in the garage, where the camera only turns
    FIELDS(CameraPositions, GarageCameraPresets)

    CameraPreset GetTuningTransformSettings(CustomizationType type) const {
        return Find(CameraPositions, type);
    }
    glm::vec3 GetGarageCameraRotation(CustomizationType type) const {
        return Find(GarageCameraPresets, type).Rotation;
    }

private:
    CameraPreset Find(const std::vector<CameraPreset>& presets, CustomizationType type) const;

    Inject<Interfaces::ICarModificationProvider> carModification{this};
};

}  // namespace Scriptables

/*
 * Binds the garage's settings assets and its catalogue holder in the container, the tuning ones
 * under their provider interfaces.
 */
#include "garage/catalogue/CarCustomizationHolderSO.h"
#include "garage/tuning/CarTuningHolderSO.h"
#include "garage/tuning/TuningCostHolderSO.h"
#include "garage/world/CameraPresets.h"
#include "platform/assets/BindAsset.h"
#include "platform/injection/Installer.h"

INSTALLER(GarageInstaller) {
    BindAsset<Scriptables::CarTuningHolderSO, Interfaces::ICarTuningHolderProvider>(
        container, "GameSettings/CarTuningHolder");
    BindAsset<Scriptables::TuningCostHolderSO, Interfaces::ITuningCostHolderProvider>(
        container, "GameSettings/TuningCostHolder");
    BindAsset<Scriptables::CustomizationCameraTransformSettingsHolderSO>(container,
                                                                         "GameSettings/CustomizationCameras");
    // Made with New and not from an asset, because the holder starts empty and loads each car's
    // catalogue when asked.
    container.Bind<Interfaces::ICarCustomizationHolder>().New<Scriptables::CarCustomizationHolderSO>();
}

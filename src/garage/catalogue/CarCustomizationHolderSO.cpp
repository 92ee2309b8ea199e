/*
 * Loads a car's catalogue by the car's name at the first request, keeps it, and passes saving and
 * loading on to it.
 */
#include "garage/catalogue/CarCustomizationHolderSO.h"

#include "platform/assets/Assets.h"

namespace Scriptables {

CarCustomizationSO* CarCustomizationHolderSO::GetCarCustomization(CarType car) {
    // A reference into the map, so the load below fills the slot itself. A failed load leaves it
    // null, and the next request tries again.
    std::shared_ptr<CarCustomizationSO>& catalogue = catalogues[car];
    if (!catalogue) {
        const std::string key = "assets/CarCustomizationSOCollection/Cars/" + std::string(NameOf(car));
        catalogue = Assets::Load<CarCustomizationSO>(key);
    }
    return catalogue.get();
}

void CarCustomizationHolderSO::SaveCurrentLevelData(CarType car, const SaveKeys& keys) {
    if (CarCustomizationSO* catalogue = GetCarCustomization(car)) catalogue->SaveCurrentLevelData(keys);
}

void CarCustomizationHolderSO::LoadCurrentLevelData(CarType car, CarVariantType variant,
                                                    const SaveKeys& keys) {
    if (CarCustomizationSO* catalogue = GetCarCustomization(car))
        catalogue->LoadCurrentLevelData(keys, variant);
}

}  // namespace Scriptables

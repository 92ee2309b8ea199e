#pragma once
#include "core/interfaces/ICarCustomizationHolder.h"
#include "garage/catalogue/CarCustomizationSO.h"

namespace Scriptables {

/// Keeps the catalogues of the cars, each from when it is first asked for.
class CarCustomizationHolderSO : public Interfaces::ICarCustomizationHolder {
public:
    /// None, with an error, for a car without one.
    CarCustomizationSO* GetCarCustomization(CarType car) override;
    void SaveCurrentLevelData(CarType car, const SaveKeys& keys) override;
    void LoadCurrentLevelData(CarType car, CarVariantType variant, const SaveKeys& keys) override;

private:
    OrderedMap<CarType, std::shared_ptr<CarCustomizationSO>> catalogues;
};

}  // namespace Scriptables

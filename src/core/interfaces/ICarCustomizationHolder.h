#pragma once
#include <string>

class CarCustomizationSO;
inline namespace Enums {
enum class CarType;
enum class CarVariantType;
}  // namespace Enums

namespace Interfaces {

/// The parts and paints of every car, and which of them the player has.
class ICarCustomizationHolder {
public:
    virtual ~ICarCustomizationHolder() = default;

    virtual CarCustomizationSO* GetCarCustomization(CarType car) = 0;

    /// Under which keys it is saved what is on a car, what the player owns, and what is new to him.
    struct SaveKeys {
        std::string equipped, unlocked, notification;
    };
    virtual void SaveCurrentLevelData(CarType car, const SaveKeys& keys) = 0;
    virtual void LoadCurrentLevelData(CarType car, CarVariantType variant, const SaveKeys& keys) = 0;
};

}  // namespace Interfaces

#pragma once
#include <string>

inline namespace Enums {
enum class CarType;
}
enum class RivalType;

namespace Generated {

/// Where the library has the model of a car.
struct CarKeys {
    std::string container, asset;
    /// Of its template, below the content folder.
    std::string File() const;
};

/// The models of all cars, by type.
struct PlayerCarKeysHolder {
    static CarKeys GetPlayerCarKeys(CarType carType);
    static CarKeys GetRivaKeys(RivalType rivalType);
};

}  // namespace Generated

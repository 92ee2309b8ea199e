#pragma once
#include <optional>

#include "core/vocabulary/Cars.h"
#include "platform/objects/Component.h"

/// A cloth over a car that isn't the player's yet. It falls as the car below lets it, so that cars can be
/// told apart. Its model has the materials of cloth and straps.
class CarCover final : public Component {
public:
    void LieOver(CarType car);

private:
    std::optional<CarType> _car;
};

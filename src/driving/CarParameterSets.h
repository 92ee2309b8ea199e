#pragma once
#include "driving/ICarParameterProvider.h"

namespace Mechanic::Car {

/// On the player's car, which is known by it.
class PlayerCarParameterSet : public ICarParameterProvider {
public:
    PlayerCarParameterSet() : ICarParameterProvider(true) {}
    bool IsPlayer() const override { return true; }
};

class RivalCarParameterSet : public ICarParameterProvider {
public:
    RivalCarParameterSet() : ICarParameterProvider(false) {}
};

}  // namespace Mechanic::Car

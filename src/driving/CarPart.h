#pragma once
#include "driving/ICarParameterProvider.h"

namespace Mechanic::Car {

/// Base of the parts that make a car drive.
class CarPart : public Component, public ICarParameterReceiver {
public:
    void InjectParameters(ICarParameterProvider& provider) override { car = &provider; }

protected:
    Ref<ICarParameterProvider> car;
};

}  // namespace Mechanic::Car

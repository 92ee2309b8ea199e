#pragma once
#include "driving/ICarParameterProvider.h"

/// Base of what shows how a car drives, without a say in it.
class CarEffect : public Component, public Mechanic::Car::ICarParameterReceiver {
public:
    void InjectParameters(Mechanic::Car::ICarParameterProvider& provider) final;

protected:
    /// Listens to the car. Called each time the component begins to run, as soon as the car is known.
    virtual void Follow() = 0;
    void OnEnabled() override;

    Ref<Mechanic::Car::ICarParameterProvider> car;
};

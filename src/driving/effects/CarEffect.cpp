/*
 * Calls `Follow` once the car is known and the component runs, whichever comes first.
 */
#include "driving/effects/CarEffect.h"

void CarEffect::InjectParameters(Mechanic::Car::ICarParameterProvider& provider) {
    const bool isNew = !car;
    car = &provider;
    if (isNew && IsRunning()) Follow();
}

void CarEffect::OnEnabled() {
    if (car) Follow();
}

#pragma once
#include "platform/assets/Asset.h"

namespace F1 {

/// What the formula car can do, and how it multiplies income and stamina.
class F1BoostSettings : public Asset {
public:
    float formulaAcceleration = 0;  // km/h a second
    float formulaTopSpeed = 0;      // km/h
    float f1IncomeMultiplier = 1;
    float f1StaminaMultiplier = 1;
    FIELDS(formulaAcceleration, formulaTopSpeed, f1IncomeMultiplier, f1StaminaMultiplier)
};

}  // namespace F1

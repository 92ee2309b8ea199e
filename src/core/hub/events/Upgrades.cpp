/*
 * Combines the income factors of three upgrades into one product.
 */
#include "core/hub/events/Upgrades.h"

namespace Managers::EventManager {

float GetUpgradeButtonsIncomeMultiplier() {
    float product = 1;
    for (float* factor : {&StaminaUpgradeIncomeMultiplier, &TopSpeedUpgradeIncomeMultiplier,
                          &AccelerationUpgradeIncomeMultiplier}) {
        // Writes the 1 back to the shared variable; 0, 2 and 3 give 6.
        if (*factor == 0) *factor = 1;  // its button hasn't been shown yet
        product *= *factor;
    }
    return product;
}

}  // namespace Managers::EventManager

/*
 * Answers whether the race car is active, and if so tells the player first.
 */
#include "core/hub/events/FormulaCar.h"

#include "core/hub/events/Tutorials.h"

namespace Managers::EventManager {

bool IsRaceCarInTheWay() {
    if (FormulaActive) ShowLockedButtonInfo("RACE CAR ACTIVE!");
    return FormulaActive;
}

}  // namespace Managers::EventManager

/*
 * Registers the four catalogues of things that cars wear, and decides whether such a thing counts
 * as seen.
 */
#include "races/workshop/data/CustomizationData.h"

#include "platform/data/Registry.h"
#include "races/workshop/data/CarDataSO.h"

namespace RaceMechanics::Scripts::Scriptables {

REGISTER(CarColorDataSO)
REGISTER(WheelDataSo)
REGISTER(NeonDataSO)
REGISTER(SpoilerDataSo)

bool CustomizationData::ItemSeen() const {
    // For the default car's items the stored flag isn't even read.
    return DependentCarName == CarDataSO::Instance().DefaultCarName || StoredItemSeen();
}

}  // namespace RaceMechanics::Scripts::Scriptables

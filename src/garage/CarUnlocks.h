#pragma once
#include "core/parameters/GenericParameter.h"

namespace Interfaces {
class ICustomerGarageDataProvider;
class ILevelRewardsProvider;
}  // namespace Interfaces

/// Tells the publishing services that the player has got another car.
void CountCarUnlock(GenericParameter<int>& carUnlockCount);

/// The first way into the customers' garage, behind a cover. The screen there shows the new car and drives
/// on.
void OpenCustomerGarage(Interfaces::ICustomerGarageDataProvider& customerGarageData,
                        Interfaces::ILevelRewardsProvider& levelRewards,
                        GenericParameter<int>& carUnlockCount);

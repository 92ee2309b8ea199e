#pragma once
#include "core/parameters/GenericParameter.h"

/// Tells the publishing services that the player has got another car.
void CountCarUnlock(GenericParameter<int>& carUnlockCount);

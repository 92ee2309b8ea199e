#pragma once
#include "platform/data/Enum.h"

/// What the game sells for money.
ENUM(MerePurchaseType, None, Gold1, Gold2, Gold3, Gold4, Gold5, Gold6, JapanEventPass, GermanEventPass,
     AmericanEventPass, DubaiEventPass, PremiumMembership, PremiumPlusMembership)

/// What the player pays with.
ENUM(PriceType, Gold, IAP, MerchantCurrency)

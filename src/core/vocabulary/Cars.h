#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// The car models. Their names are part of save keys and asset keys.
ENUM(CarType, L001, L002, L003, L004, L005, L006, L007, M001, M002, M003, M004, M005, M006, H001, H002, H003,
     H004, H005, H006, H007, H008, H009, H010, EC_A001, EC_A002, EC_A003, EC_E001, EC_E002, EC_E003, EC_J001,
     EC_J002, EC_J003, L009, L010, H011, L008, H012, EC_D001, EC_D002, EC_D003, DC_001, DC_002, DC_003)

/// Levels with the same car model differ in its variant. The names are part of save keys.
ENUM(CarVariantType, Variant1, Variant2, Variant3, Variant4, Variant5, Variant6, Variant7, Variant8, Variant9,
     Variant10, Variant11, Variant12, Variant13, Variant14, Variant15)

/// From the slowest cars to the fastest.
ENUM(CarTier, D, C, B, A)

}  // namespace Enums

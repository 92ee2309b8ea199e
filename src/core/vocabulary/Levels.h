#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// Which list of levels the player is in.
ENUM(LevelMode, MainFunnel, CustomerGarage)

}  // namespace Enums

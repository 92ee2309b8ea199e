/*
 * Registers the asset type that holds the formula car's numbers.
 */
#include "core/data/levels/F1BoostSettings.h"

#include "platform/data/Registry.h"

REGISTER(F1::F1BoostSettings)

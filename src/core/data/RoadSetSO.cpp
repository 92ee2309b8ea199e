/*
 * Puts the road set asset type into the registry.
 */
#include "core/data/RoadSetSO.h"

#include "platform/data/Registry.h"

REGISTER(Scriptables::RoadSetSO)

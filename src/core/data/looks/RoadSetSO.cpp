/*
 * Makes RoadSetSO, the data of a road's course, known to the registry.
 */
#include "core/data/looks/RoadSetSO.h"

#include "platform/data/Registry.h"

REGISTER(Scriptables::RoadSetSO)  // spare

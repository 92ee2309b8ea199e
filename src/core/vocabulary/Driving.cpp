/*
 * Applies `PARAMETER_TYPE` to the drift and lane enums, keeping the parameter header out of
 * `Driving.h`.
 */
#include "core/vocabulary/Driving.h"

#include "core/parameters/ParameterType.h"

PARAMETER_TYPE(DriftDirection)
PARAMETER_TYPE(LaneType)

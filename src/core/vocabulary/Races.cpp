/*
 * Applies `PARAMETER_TYPE` to `RaceMode`, so that `Races.h` needs no parameter header.
 */
#include "core/vocabulary/Races.h"

#include "core/parameters/ParameterType.h"

PARAMETER_TYPE(RaceMode)

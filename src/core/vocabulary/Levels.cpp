/*
 * Applies `PARAMETER_TYPE` to `LevelMode`, so that `Levels.h` needs no parameter header.
 */
#include "core/vocabulary/Levels.h"

#include "core/parameters/ParameterType.h"

PARAMETER_TYPE(LevelMode)

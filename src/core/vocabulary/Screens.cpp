/*
 * Applies `PARAMETER_TYPE` to the scene and screen enums, outside their header.
 */
#include "core/vocabulary/Screens.h"

#include "core/parameters/ParameterType.h"

PARAMETER_TYPE(SceneType)
PARAMETER_TYPE(ScreenType)

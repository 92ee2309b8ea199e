#include "core/vocabulary/Chests.h"

#include "core/parameters/ParameterType.h"

PARAMETER_TYPE(CustomizationChestOpenType)

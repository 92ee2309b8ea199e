#include "driving/environment/PathFollowSplineIndicator.h"

#include "platform/data/Registry.h"

REGISTER(PathFollowSplineIndicator)

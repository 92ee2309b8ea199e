#pragma once
#include "platform/objects/Component.h"

/// Marks the path of an environment on which the cars drive.
class PathFollowSplineIndicator : public Component {};

#pragma once
#include "platform/data/Enum.h"

/// How far the player has come with a level or stage, for analytics.
ENUM(Progression, Undefined, Started, Completed, Failed)

#pragma once
#include "platform/data/Fields.h"

/// What the player has reached in a weekend event. Saved under the event's `UniqueKey`.
struct WeekendEventSerializedData {
    bool IsPassActive = false;  // bought: each challenge pays twice
    FIELDS(IsPassActive)
};

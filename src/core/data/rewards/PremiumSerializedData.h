#pragma once
#include <optional>

#include "platform/data/Fields.h"
#include "platform/time/DateTime.h"

/// The player as a member, with a reward each day. Saved under "premium".
struct PremiumSerializedData {
    std::optional<DateTime> LastClaimedDate;  // UTC
    int claimedDaysCount = 0;
    FIELDS(LastClaimedDate, claimedDaysCount)
    SAVED_AS("PremiumSerializedData")
};

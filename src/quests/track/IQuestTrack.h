#pragma once
#include "platform/time/TimeSpan.h"
#include "quests/track/PinPoint.h"

namespace SevenDayChallenge {

/// Quests that bring experience, and the pin points of its track.
class IQuestTrack {
public:
    virtual ~IQuestTrack() = default;

    /// The player looks at it. From the first time on it counts.
    virtual void Open() = 0;
    virtual const std::vector<PinPointConfig>& PinPoints() const = 0;
    virtual int CollectedXp() const = 0;
    virtual int MaxXp() const = 0;
    /// Answers whether it can be claimed; then it is.
    virtual bool ClaimPinPoint(size_t place) = 0;
    virtual TimeSpan RemainingTime() const = 0;
};

}  // namespace SevenDayChallenge

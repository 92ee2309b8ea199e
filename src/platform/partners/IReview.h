#pragma once
#include "platform/data/Enum.h"
#include "platform/tasks/Task.h"

ENUM(ReviewError, NoError, ErrorRequestingFlow, ErrorLaunchingFlow, StoreNotFound)

/// Asks the player, within the game, to rate it in the store. Whether the player does, nobody learns.
class IReview {
public:
    virtual ~IReview() = default;
    struct Answer {
        ReviewError error = ReviewError::NoError;
        bool isPossible = false;  // now, for this player
    };
    virtual Task<Answer> Request() = 0;
    /// After a request that made it possible.
    virtual Task<ReviewError> Launch() = 0;
};

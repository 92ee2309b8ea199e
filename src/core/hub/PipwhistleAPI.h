#pragma once
#include <string>
#include <string_view>

#include "platform/events/Event.h"

/// What the game asks of the publishing kit.
class PipwhistleAPI {
public:
    /// A value of the remote configuration; empty when it has none of that name. The kit answers.
    [[clang::no_destroy]] inline static Provider<std::string(std::string_view)> GetRemoteValue;

    /// The same as a number; `otherwise` when there is none.
    static float CastRemoteValue(std::string_view name, float otherwise);

    /// For how many seconds the player has played since the start.
    [[clang::no_destroy]] inline static Provider<int()> SessionPlaytime;
};

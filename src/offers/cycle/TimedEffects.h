#pragma once
#include <string_view>

#include "core/time/Stopwatch.h"

/// Countdowns that several parts of the game start under one name, "IncomeBoost" most of all. None takes time
/// from another: they are only ever made longer.
struct TimedEffects {
    /// No time when it doesn't run.
    static TimeSpan Remaining(std::string_view name) {
        const auto countdown = StopwatchLib::Stopwatch::TryGet(name);
        return countdown && !countdown->IsExpired() ? countdown->RemainingTime() : TimeSpan();
    }
    /// So that it runs for at least so long.
    static void Lengthen(std::string_view name, TimeSpan span) {
        if (span > Remaining(name)) StopwatchLib::Stopwatch::Create(name, span);
    }
};

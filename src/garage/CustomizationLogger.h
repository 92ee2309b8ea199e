#pragma once
#include <fmt/format.h>

#include "platform/log/Log.h"

/// What happens to the looks of cars, for a developer who looks for a fault. Off in the game.
struct CustomizationLogger {
    inline static bool IsLoggingEnabled = false;

    template <class... Args>
    static void Log(fmt::format_string<Args...> pattern, const Args&... args) {
        if (IsLoggingEnabled) ::Log::Info("[INFO] {}", fmt::vformat(pattern, fmt::make_format_args(args...)));
    }
    template <class... Args>
    static void LogWarning(fmt::format_string<Args...> pattern, const Args&... args) {
        if (IsLoggingEnabled)
            ::Log::Warning("[WARNING] {}", fmt::vformat(pattern, fmt::make_format_args(args...)));
    }
    template <class... Args>
    static void LogError(fmt::format_string<Args...> pattern, const Args&... args) {  // spare
        if (IsLoggingEnabled)
            ::Log::Error("[ERROR] {}", fmt::vformat(pattern, fmt::make_format_args(args...)));
    }
};

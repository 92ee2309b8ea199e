/*
 * Writes the inventory's messages to the log at three levels, each with its mark in front, while
 * one shared flag is on. The public templates differ in level and mark alone and pass their
 * arguments to Write.
 */
#pragma once
#include "platform/log/Log.h"
#include "platform/memory/PerGame.h"

namespace InventorySystem {

/// What the driver's inventory tells developers, once they ask for it in the debug console.
class InventoryLogger {
public:
    PER_GAME inline static bool IsLoggingEnabled = true;

    template <class... Args>
    static void Log(fmt::format_string<Args...> pattern, const Args&... args) {
        Write(LogLevel::Info, "[INFO] ", pattern, fmt::make_format_args(args...));
    }
    template <class... Args>
    static void LogWarning(fmt::format_string<Args...> pattern, const Args&... args) {
        Write(LogLevel::Warning, "[WARNING] ", pattern, fmt::make_format_args(args...));
    }
    template <class... Args>
    static void LogError(fmt::format_string<Args...> pattern, const Args&... args) {
        Write(LogLevel::Error, "[ERROR] ", pattern, fmt::make_format_args(args...));
    }

private:
    static void Write(LogLevel level, std::string_view mark, fmt::string_view pattern,
                      fmt::format_args args) {
        // The flag is tested before the text is built, so a message that is switched off costs no
        // formatting.
        if (IsLoggingEnabled) ::Log::Write(level, std::string(mark) + fmt::vformat(pattern, args));
    }
};

}  // namespace InventorySystem

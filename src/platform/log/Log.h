#pragma once
#include <fmt/core.h>

#include <string>
#include <string_view>
#include <vector>

enum class LogLevel { Info, Warning, Error };

/// The program's log: `Log::Error("No level {} in {}", id, table)`. Lines go to standard error and to every
/// living `LogListener`. Those of other threads get there with the next frame.
namespace Log {
void Write(LogLevel level, std::string_view text);
void Format(LogLevel level, fmt::string_view pattern, fmt::format_args args);

template <class... Args>
void Info(fmt::format_string<Args...> pattern, const Args&... args) {
    Format(LogLevel::Info, pattern, fmt::make_format_args(args...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> pattern, const Args&... args) {
    Format(LogLevel::Warning, pattern, fmt::make_format_args(args...));
}
template <class... Args>
void Error(fmt::format_string<Args...> pattern, const Args&... args) {
    Format(LogLevel::Error, pattern, fmt::make_format_args(args...));
}

/// Errors logged since the start, those caught by a `LogCapture` left out.
int ErrorCount();
/// Whether a `LogCapture` expects them.
bool AreLinesTaken();
}  // namespace Log

/// Hears every log line for as long as it lives.
class LogListener {
public:
    LogListener();
    virtual ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;
    virtual void OnLog(LogLevel level, std::string_view text) = 0;

    /// Whether the lines it hears stay out of standard error and of the error count.
    bool takesLines = false;
};

/// Collects the lines that a test or a content check expects, and keeps them out of the log.
class LogCapture : public LogListener {
public:
    struct Line {
        LogLevel level;
        std::string text;
    };
    LogCapture() { takesLines = true; }
    void OnLog(LogLevel level, std::string_view text) override {
        lines.push_back({level, std::string(text)});
    }
    /// How many lines of at least this level contain the text.
    int Count(std::string_view text, LogLevel atLeast = LogLevel::Info) const;

    std::vector<Line> lines;
};

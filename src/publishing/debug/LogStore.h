#pragma once
#include "platform/log/CallStack.h"
#include "platform/log/Log.h"

/// Keeps the latest lines of the log for bug reports, as many of each level.
class LogStore : public LogListener {
public:
    /// The newest first, level by level, each with the calls that led to it. What looks like a key or a token
    /// is left out.
    std::vector<std::string> Lines() const;

    bool isStoring = true;

private:
    struct Line {
        std::string text;
        CallStack calls;
    };
    void OnLog(LogLevel level, std::string_view text) override;
    std::vector<Line> lines[3];  // by level
};

#pragma once
#include "platform/log/Log.h"

/// Keeps the latest lines of the log for bug reports, as many of each level.
class LogStore : public LogListener {
public:
    /// The newest first, level by level. What looks like a key or a token is left out.
    std::vector<std::string> Lines() const;

    bool isStoring = true;

private:
    void OnLog(LogLevel level, std::string_view text) override;
    std::vector<std::string> lines[3];  // by level
};

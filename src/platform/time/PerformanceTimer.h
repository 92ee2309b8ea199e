#pragma once
#include <cstdint>
#include <string>

/// Stopwatches for developers, by name. They tell the log what they have measured, and move with the frames,
/// as all clocks do. Scenes time themselves so.
namespace PerformanceTimer {
/// Anew, if there is one of this name.
void Start(const std::string& key);
/// Answers the milliseconds; -1 when nobody has started it.
int64_t Stop(const std::string& key, bool log = true);
int64_t GetElapsed(const std::string& key);  // spare
void ClearAll();                             // spare
}  // namespace PerformanceTimer

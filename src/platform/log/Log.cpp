/*
 * Passes a line to the listeners in the order they were made, then to standard error unless one of
 * them takes lines. Lines of other threads are handed to the main thread, so the listener list and
 * the error count need no lock. Listeners must therefore be made and destroyed on the main thread.
 */
#include "platform/log/Log.h"

#include <algorithm>
#include <cstdio>
#include <thread>

#include "platform/tasks/MainThread.h"

namespace {
std::vector<LogListener*> listeners;
int errorCount = 0;
// Set during static initialisation, so the thread that loads the program counts as the main one.
const std::thread::id mainThread = std::this_thread::get_id();
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    // The text is copied, as the view may be dead when the task runs.
    if (std::this_thread::get_id() != mainThread)
        return MainThread::Run([level, line = std::string(text)] { Write(level, line); });
    // Asked first, so that what listeners do in `OnLog` can't change where this line goes.
    const bool taken = AreLinesTaken();
    // By index, since a listener made during `OnLog` may move the vector's memory.
    for (size_t i = 0; i < listeners.size(); i++) listeners[i]->OnLog(level, text);
    if (taken) return;
    if (level == LogLevel::Error) errorCount++;
    static constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    // The terminal may be closed or the disk full, where `fmt::print` would throw.
    std::fputs(fmt::format("{}{}\n", prefixes[static_cast<int>(level)], text).c_str(), stderr);
}

void Log::Format(LogLevel level, fmt::string_view pattern, fmt::format_args args) {
    Write(level, fmt::vformat(pattern, args));
}

int Log::ErrorCount() { return errorCount; }
bool Log::AreLinesTaken() { return std::ranges::any_of(listeners, &LogListener::takesLines); }

LogListener::LogListener() { listeners.push_back(this); }

LogListener::~LogListener() { std::erase(listeners, this); }

int LogCapture::Count(std::string_view text, LogLevel atLeast) const {
    int count = 0;
    for (const Line& line : lines)
        count += line.level >= atLeast && line.text.find(text) != std::string::npos;
    return count;
}

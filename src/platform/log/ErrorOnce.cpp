#include "platform/log/ErrorOnce.h"

#include <set>

#include "platform/memory/PerGame.h"

namespace {
PER_GAME std::set<std::string> told;
}  // namespace

void Log::WriteOnce(const std::string& error) {
    if (told.insert(error).second) Write(LogLevel::Error, error);
}

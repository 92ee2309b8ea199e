#pragma once
#include "platform/log/Log.h"

namespace Log {
void WriteOnce(const std::string& error);

/// An error that can come back in every frame: each text is logged once in a game.
template <class... Args>
void ErrorOnce(fmt::format_string<Args...> pattern, const Args&... args) {
    WriteOnce(fmt::vformat(pattern, fmt::make_format_args(args...)));
}
}  // namespace Log

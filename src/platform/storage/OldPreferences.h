#pragma once
#include <string>
#include <string_view>

/// Hands over what the game kept in an SQLite file until December 2026. Does nothing when there is none.
void ReadOldPreferences(const std::string& path, void (*onRow)(std::string_view key, std::string_view value));

#pragma once
#include <string>
#include <string_view>

/// Tokens and passwords, apart from the preferences: each in a file that only this user can read. None is
/// ever logged.
namespace Credentials {
/// Keeps them in this folder. Before that, and in tests, they stay in memory.
void Open(const std::string& folder);

/// Empty when there is none.
std::string Get(std::string_view key);
void Set(std::string_view key, std::string_view secret);
void Delete(std::string_view key);
}  // namespace Credentials

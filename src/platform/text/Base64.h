#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Bytes in letters, digits, "+" and "/", with padding.
namespace Base64 {
std::string Encode(std::string_view bytes);
/// None when it is no such text.
std::optional<std::string> Decode(std::string_view text);
}  // namespace Base64

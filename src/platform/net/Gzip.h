#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Gzip {
std::string Compress(std::string_view text);
/// None when the data is damaged or would become longer than this.
std::optional<std::string> Decompress(std::string_view data, size_t mostBytes);
}  // namespace Gzip

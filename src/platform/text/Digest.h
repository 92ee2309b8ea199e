#pragma once
#include <string>
#include <string_view>

/// Tells whether somebody knows a text without keeping the text: SHA-256 in lower-case hexadecimal digits.
std::string Digest(std::string_view text);

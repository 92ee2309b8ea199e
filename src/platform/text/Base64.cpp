/*
 * Turns groups of three bytes into four signs of six bits each and back, and refuses text of a
 * wrong length or with foreign signs.
 */
#include "platform/text/Base64.h"

#include <cstdint>

namespace {
constexpr std::string_view signs = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}  // namespace

std::string Base64::Encode(std::string_view bytes) {
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const std::string_view group = bytes.substr(i, 3);
        uint32_t bits = 0;
        for (size_t j = 0; j < 3; j++) bits = bits << 8 | (j < group.size() ? uint8_t(group[j]) : 0);
        // A group of n bytes fills n + 1 signs: "M" gives the bits 0x4D0000, so the signs 19 and
        // 16 and "TQ==".
        for (size_t j = 0; j < 4; j++) text += j <= group.size() ? signs[bits >> (18 - 6 * j) & 63] : '=';
    }
    return text;
}

std::optional<std::string> Base64::Decode(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    for (int padding = 0; padding < 2 && text.ends_with('='); padding++) text.remove_suffix(1);
    std::string bytes;
    uint32_t bits = 0;
    for (size_t i = 0; i < text.size(); i++) {
        const size_t sign = signs.find(text[i]);
        if (sign == signs.npos) return std::nullopt;
        bits = bits << 6 | static_cast<uint32_t>(sign);
        // Each sign but the first of four completes a byte: 19 and 16 make 1232, and 1232 >> 4 is
        // 77, "M" again. The cast drops older bits.
        if (i % 4) bytes += static_cast<char>(bits >> (6 - 2 * (i % 4)));
    }
    return bytes;
}

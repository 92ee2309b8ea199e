#pragma once
#include <string_view>

inline std::string_view TrimSpaces(std::string_view text) {
    const size_t begin = text.find_first_not_of(" \n\t");
    return begin == text.npos ? std::string_view()
                              : text.substr(begin, text.find_last_not_of(" \n\t") + 1 - begin);
}

/// Calls `take` with each part of a macro's argument text, "speed, owner, rewards".
template <class Take>
void SplitNames(std::string_view text, Take take) {
    while (!text.empty()) {
        const size_t comma = text.find(',');
        if (const std::string_view name = TrimSpaces(text.substr(0, comma)); !name.empty()) take(name);
        text = comma == text.npos ? std::string_view() : text.substr(comma + 1);
    }
}

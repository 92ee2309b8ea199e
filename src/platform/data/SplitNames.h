#pragma once
#include "platform/text/Letters.h"

/// Calls `take` with each part of a macro's argument text, "speed, owner, rewards".
template <class Take>
void SplitNames(std::string_view text, Take take) {
    while (!text.empty()) {
        const size_t comma = text.find(',');
        if (const std::string_view name = Text::Trim(text.substr(0, comma)); !name.empty()) take(name);
        text = comma == text.npos ? std::string_view() : text.substr(comma + 1);
    }
}

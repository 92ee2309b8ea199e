#pragma once
#include <algorithm>

/// The rows of an atlas that have changed since they were last sent to the graphics card.
struct AtlasRows {
    int from = 0, to = 0;

    void Add(int first, int end) {
        if (from == to) from = first, to = end;
        from = std::min(from, first);
        to = std::max(to, end);
    }
};

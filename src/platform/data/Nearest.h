#pragma once
#include <string_view>

/// Finds the name that somebody meant who misspelt it.
class Nearest {
public:
    explicit Nearest(std::string_view written) : written(written), best(written.size() / 2 + 1) {}
    /// Answers whether it is nearer than those before.
    bool Consider(std::string_view name);

    std::string_view found;  // empty when none is near

private:
    std::string_view written;
    size_t best;  // letters that differ
};

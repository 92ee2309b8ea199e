/*
 * Counts the letters to change, add or drop between the written name and each one offered, keeping
 * a single row of the table, and remembers the nearest; on a tie the earlier one stays.
 */
#include "platform/data/Nearest.h"

#include <algorithm>
#include <vector>

namespace {
bool SameLetter(char a, char b) { return (a | 0x20) == (b | 0x20); }

/// How many letters have to change to make one text the other.
size_t Distance(std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); j++) row[j] = j;
    for (size_t i = 1; i <= a.size(); i++) {
        size_t diagonal = row[0];
        row[0] = i;
        for (size_t j = 1; j <= b.size(); j++) {
            const size_t above = row[j];
            row[j] = std::min({row[j - 1] + 1, above + 1, diagonal + !SameLetter(a[i - 1], b[j - 1])});
            diagonal = above;
        }
    }
    return row[b.size()];
}
}  // namespace

bool Nearest::Consider(std::string_view name) {
    const size_t distance = Distance(written, name);
    // Six written letters start `best` at 4, so 3 differences still pass.
    if (distance >= best) return false;
    best = distance;
    found = name;
    return true;
}

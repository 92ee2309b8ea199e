/*
 * Splits each argument at its first equals sign into a map from name to text, from which numbers
 * and sizes are read with a fallback.
 */
#pragma once
#include <algorithm>
#include <glm/vec2.hpp>
#include <map>
#include <string>

#include "platform/text/Parse.h"

/// What a bench is told on its command line: `minutes=9 verbose=1`.
struct Wishes : std::map<std::string, std::string> {
    Wishes(int count, char** arguments) {
        for (int i = 1; i < count; i++) {
            const std::string wish = arguments[i];
            // A word without an equals sign becomes a name with an empty value. Of two equal names
            // the later wins.
            const size_t equals = wish.find('=');
            (*this)[wish.substr(0, equals)] = equals == wish.npos ? "" : wish.substr(equals + 1);
        }
    }
    // Asking adds an empty entry for a name that was not given.
    int Number(const char* name, int usual) { return Parse<int>((*this)[name]).value_or(usual); }
    /// "1080x2400"
    glm::ivec2 Size(const char* name, glm::ivec2 usual) {
        const std::string& size = (*this)[name];
        // Both minima keep substr within the text: in "1080" cross is 4, and the height is read
        // from an empty rest.
        const size_t cross = std::min(size.find('x'), size.size());
        return {Parse<int>(size.substr(0, cross)).value_or(usual.x),
                Parse<int>(size.substr(std::min(cross + 1, size.size()))).value_or(usual.y)};
    }
};

#pragma once
#include <map>
#include <string>

#include "platform/text/Parse.h"

/// What a bench is told on its command line: `minutes=9 verbose=1`.
struct Wishes : std::map<std::string, std::string> {
    Wishes(int count, char** arguments) {
        for (int i = 1; i < count; i++) {
            const std::string wish = arguments[i];
            const size_t equals = wish.find('=');
            (*this)[wish.substr(0, equals)] = equals == wish.npos ? "" : wish.substr(equals + 1);
        }
    }
    int Number(const char* name, int usual) { return Parse<int>((*this)[name]).value_or(usual); }
};

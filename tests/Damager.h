#pragma once
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <numeric>
#include <string>
#include <utility>
#include <vector>

#include "platform/random/Random.h"

/// Damages files as failing disks, killed programs and careless hands do. The same seed gives the same
/// damages.
class Damager {
public:
    explicit Damager(uint64_t seed) : random(seed) {}

    /// The seeds that a test tries: few, unless the environment variable DAMAGES has more, "2000", or certain
    /// ones, "801-900".
    static std::vector<int> Seeds(int few) {
        int first = 1, last = few;
        const char* wanted = std::getenv("DAMAGES");
        if (wanted && std::sscanf(wanted, "%d-%d", &first, &last) == 1) last = std::exchange(first, 1);
        std::vector<int> seeds(std::max(last - first + 1, 0));
        std::iota(seeds.begin(), seeds.end(), first);
        return seeds;
    }

    /// Never answers the text that it was given.
    std::string Damage(const std::string& text) {
        std::string damaged;
        do damaged = Try(text);
        while (damaged == text);
        return damaged;
    }

    Random random;

private:
    std::string Try(std::string text) {
        const int size = static_cast<int>(text.size());
        const int from = random.Range(0, size);
        const int length = random.Range(1, random.Range(0, 2) ? 5000 : 10);
        switch (random.Range(0, 9)) {
            case 0:  // a flipped bit
            case 1:
                if (size > 0) text[from] ^= static_cast<char>(1 << random.Range(0, 8));
                return text;
            case 2:  // the end is missing
                return text.substr(0, from);
            case 3:  // a part is missing
                return text.erase(from, length);
            case 4:  // a part was never written
                return text.replace(from, length, std::min(length, size - from), '\0');
            case 5:  // a part stands twice
                return text.insert(random.Range(0, size), text.substr(from, length));
            case 6:  // a part stands in the place of another
                return text.replace(from, length, text.substr(random.Range(0, size), length));
            case 7:
                return ReplaceNumber(std::move(text), from);
            default:  // something else altogether
                return random.Range(0, 2) ? "" : "<html><body>Please log in.</body></html>\n";
        }
    }

    /// The next number becomes one that nobody expects.
    std::string ReplaceNumber(std::string text, size_t from) {
        constexpr const char* digits = "0123456789.";
        const std::vector<const char*> numbers = {"0",          "-1",          "1e9",
                                                  "2147483647", "-2147483648", "1e308",
                                                  "0.000001",   "1e-320",      "99999999999999999999"};
        const size_t start = text.find_first_of(digits, from);
        if (start == text.npos) return text;
        const size_t end = text.find_first_not_of(digits, start);
        return text.replace(start, end - start, random.Pick(numbers));
    }
};

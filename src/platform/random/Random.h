#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>

/// A source of random numbers. The same seed gives the same ones on every machine; a copy goes on with the
/// same ones as the original.
class Random {
public:
    explicit Random(uint64_t seed);
    /// A seed for play, another one each time, from the system.
    static uint64_t NewSeed();

    /// From `from` to `end` - 1; `from` when there is nothing between.
    int Range(int from, int end);
    /// From `from` to `to`, both included.
    float Range(float from, float to);
    /// From 0 to 1, both included.
    float Value();

    /// One element of a list. An empty one throws.
    template <class List>
    auto& Pick(List& list) {
        if (list.empty()) throw std::invalid_argument("There is nothing to pick from");
        return list[Range(0, static_cast<int>(list.size()))];
    }
    template <class List>
    void Shuffle(List& list) {
        for (int i = static_cast<int>(list.size()); i > 1; i--) {
            using std::swap;
            swap(list[i - 1], list[Range(0, i)]);
        }
    }

    /// A unique identifier (UUID, version 4): "3f2b8c1e-5d4a-4f6b-9a7c-0e1d2c3b4a59".
    std::string UniqueId();

private:
    uint32_t Next();
    uint64_t state = 0;
};

#include "platform/random/Random.h"

#include <fmt/format.h>

#include <bit>
#include <random>

Random::Random(uint64_t seed) {
    Next();
    state += seed;
    Next();
}

uint64_t Random::NewSeed() {
    std::random_device device;
    return uint64_t{device()} << 32 | device();
}

// PCG32: small, fast, and without the patterns of plain congruential numbers.
uint32_t Random::Next() {
    const uint64_t old = state;
    state = old * 6364136223846793005 + 1442695040888963407;
    const auto mixed = static_cast<uint32_t>((old >> 18 ^ old) >> 27);
    return std::rotr(mixed, static_cast<int>(old >> 59));
}

int Random::Range(int from, int end) {
    if (end <= from) return from;
    const uint32_t count = static_cast<uint32_t>(end) - static_cast<uint32_t>(from);
    // The upper half of a product with the count is a fair choice once the few products that would favour
    // some results are drawn again.
    const uint32_t unfair = -count % count;
    uint64_t product;
    do {
        product = uint64_t{Next()} * count;
    } while (static_cast<uint32_t>(product) < unfair);
    return static_cast<int>(static_cast<uint32_t>(from) + static_cast<uint32_t>(product >> 32));
}

float Random::Range(float from, float to) {
#pragma STDC FP_CONTRACT OFF  // a fused sum would differ between processors
    const double width = static_cast<double>(to) - from;
    return static_cast<float>(from + width * Value());
}

float Random::Value() {
    constexpr uint32_t steps = (1 << 24) - 1;  // as many as a float tells apart
    return static_cast<float>(Next() >> 8) / steps;
}

std::string Random::UniqueId() {
    const uint32_t a = Next(), b = Next(), c = Next(), d = Next();
    return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:04x}{:08x}", a, b >> 16, b & 0xFFF, c >> 18 | 0x8000,
                       c & 0xFFFF, d);
}

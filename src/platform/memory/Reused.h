#pragma once
#include <cstddef>

/// Base of small things that come and go in steady play: the memory of one serves the next of its size, so
/// that nothing is allocated.
struct Reused {
    static void* operator new(std::size_t size);
    static void operator delete(void* memory, std::size_t size);
};

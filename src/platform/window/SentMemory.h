#pragma once
#include <array>
#include <cstddef>
#include <mutex>
#include <vector>

/// Memory for what the drawing thread reads. Most is sent anew in each frame, so what it has read is used
/// again, unless it is large.
class SentMemory {
public:
    static void* Take(size_t size);
    static void GiveBack(void* block, size_t size, void* = nullptr);

private:
    static constexpr size_t sizes = 18;  // each twice the one before
    static constexpr size_t most = 4;    // that are kept of each
    static SentMemory& All();

    std::mutex mutex;
    std::array<std::vector<void*>, sizes> read;
};

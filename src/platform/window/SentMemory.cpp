/*
 * Keeps blocks that were given back for the next taker, in lists by the bit width of their size
 * and under one lock. GiveBack needs the same size as Take, or the block lands in the wrong list.
 */
#include "platform/window/SentMemory.h"

#include <bit>
#include <cstdlib>

SentMemory& SentMemory::All() {
    static SentMemory& all = *new SentMemory;  // the last blocks come back when the program ends
    return all;
}

void* SentMemory::Take(size_t size) {
    const auto kind = static_cast<size_t>(std::bit_width(size));
    if (kind >= sizes) return std::malloc(size);
    SentMemory& all = All();
    const std::lock_guard lock(all.mutex);
    std::vector<void*>& blocks = all.read[kind];
    // Allocates the kind's upper bound, so each block fits all its sizes: 100 has width 7 and gets
    // 128 bytes.
    if (blocks.empty()) return std::malloc(size_t{1} << kind);
    void* block = blocks.back();
    blocks.pop_back();
    return block;
}

void SentMemory::GiveBack(void* block, size_t size, void*) {
    const auto kind = static_cast<size_t>(std::bit_width(size));
    if (kind >= sizes) return std::free(block);
    SentMemory& all = All();
    const std::lock_guard lock(all.mutex);
    if (all.read[kind].size() == most) return std::free(block);
    all.read[kind].push_back(block);
}

/*
 * Keeps freed blocks in linked lists, one per multiple of 64 bytes, and hands them out again
 * before asking the heap. The lists have no lock.
 */
#include "platform/memory/Reused.h"

#include <new>

namespace {
#if __has_feature(address_sanitizer)
constexpr bool keepsMemory = false;  // used memory would hide mistakes from it
#else
constexpr bool keepsMemory = true;
#endif
constexpr std::size_t step = 64, largest = 2048;
// Lies in the freed block itself, so the lists need no memory of their own.
struct Free {
    Free* next;
};
constinit Free* freeOnes[largest / step + 1] = {};
}  // namespace

void* Reused::operator new(std::size_t size) {
    if (!keepsMemory || size > largest) return ::operator new(size);
    // Rounds up: 65 bytes give index 2, a block of 128.
    const std::size_t index = (size + step - 1) / step;
    if (Free* used = freeOnes[index]) {
        freeOnes[index] = used->next;
        return used;
    }
    return ::operator new(index* step);
}

void Reused::operator delete(void* memory, std::size_t size) {
    // Must make the same choice as `operator new`, from the same size.
    if (!keepsMemory || size > largest) return ::operator delete(memory);
    Free*& first = freeOnes[(size + step - 1) / step];
    first = new (memory) Free{first};
}

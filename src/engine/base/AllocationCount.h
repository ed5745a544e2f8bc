// How often memory was taken since the program began, and how much of it is still held. For tests and benchmarks
// only, to show that a steady frame takes none: a program one of whose sources includes this counts.
//
//     uint64_t before = AllocationCount();
//     Frame();
//     EXPECT_EQ(AllocationCount(), before);
#pragma once

#include <malloc.h>

#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <new>

namespace Engine {

inline std::atomic<uint64_t> allocationCount;
inline uint64_t AllocationCount() {
    return allocationCount;
}

// In bytes. What libraries take in other ways than `new` isn't among it.
inline std::atomic<size_t> heldMemory;
inline size_t HeldMemory() {
    return heldMemory;
}

}  // namespace Engine

// Weak, so that several sources of one program may include them.
[[gnu::weak]] void* operator new(size_t size) {
    ++Engine::allocationCount;
    void* memory = std::malloc(size);
    if (!memory) throw std::bad_alloc();
    Engine::heldMemory += malloc_usable_size(memory);
    return memory;
}
[[gnu::weak]] void operator delete(void* memory) noexcept {
    Engine::heldMemory -= malloc_usable_size(memory);
    std::free(memory);
}
[[gnu::weak]] void operator delete(void* memory, size_t) noexcept {
    operator delete(memory);
}

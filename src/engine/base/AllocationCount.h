// How often memory was taken since the program began. For tests and benchmarks only, to show that a steady
// frame takes none: a program one of whose sources includes this counts.
//
//     uint64_t before = AllocationCount();
//     Frame();
//     EXPECT_EQ(AllocationCount(), before);
#pragma once

#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <new>

namespace Engine {

inline std::atomic<uint64_t> allocationCount;
inline uint64_t AllocationCount() {
    return allocationCount;
}

}  // namespace Engine

// Weak, so that several sources of one program may include them.
[[gnu::weak]] void* operator new(size_t size) {
    ++Engine::allocationCount;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::weak]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::weak]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

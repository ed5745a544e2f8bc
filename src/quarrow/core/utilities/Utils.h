// Little helpers that many features share.
#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/Enum.h"
#include "engine/base/Random.h"

namespace Infrastructure {

namespace Utils {

// 36 characters, "3f0c1b9a-...."; the same again from the same generator state.
// Nothing in the game uses this yet: it waits for records that need a name of their own.
std::string GenerateUniqueId(Engine::Random& random);
// 1234567 as "1 234 567"
std::string GetSpaceSeparatedNumberString(double number);

}  // namespace Utils

// The value after this one by size; the first follows the last and any value that is not declared.
template <Engine::NamedEnum E>
E Next(E value) {
    auto values = Engine::EnumValues<E>();
    std::sort(values.begin(), values.end());
    auto found = std::find(values.begin(), values.end(), value);
    return found == values.end() || found + 1 == values.end() ? values.front() : found[1];
}

// Bits of a 32-bit word; an index counts modulo 32.
// Nothing in the game uses these yet: they wait for states that are packed into one number.
namespace BitUtils {
constexpr uint32_t Bit(int index) {
    return 1u << (index & 31);
}
constexpr uint32_t SetBit(uint32_t flags, int index, bool value = true) {
    return value ? flags | Bit(index) : flags & ~Bit(index);
}
constexpr uint32_t ClearBit(uint32_t flags, int index) {
    return flags & ~Bit(index);
}
constexpr uint32_t ToggleBit(uint32_t flags, int index) {
    return flags ^ Bit(index);
}
constexpr bool TestBit(uint32_t bits, int index) {
    return (bits & Bit(index)) != 0;
}
constexpr uint32_t ClearLowestSetBit(uint32_t x) {
    return x & (x - 1);
}
constexpr uint32_t IsolateLowestSetBit(uint32_t x) {
    return x & (0 - x);
}
constexpr int CountSetBits(uint32_t x) {
    return std::popcount(x);
}
// -1 when there is none.
constexpr int FindLowestSetBitIndex(uint32_t x) {
    return x == 0 ? -1 : std::countr_zero(x);
}
}  // namespace BitUtils

// Keeps the first value it is given: a view's colour or font before the view changed it.
// Nothing in the game uses this yet: it waits for views that must return to their first look.
template <class T>
class DefaultValue {
public:
    void Set(T value) {
        if (!std::exchange(isCached_, true)) value_ = std::move(value);
    }
    const T& Get() const { return value_; }

private:
    T value_{};
    bool isCached_ = false;
};

}  // namespace Infrastructure

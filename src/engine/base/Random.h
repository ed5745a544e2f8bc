// A generator of random numbers that is handed in, so that a run can be repeated from its seed.
#pragma once

#include <cstdint>
#include <utility>

namespace Engine {

class Random {
public:
    explicit Random(uint64_t seed = 1) : state_(seed * 2 + 1) {
        Next();
        Next();
    }

    uint32_t Next() {  // PCG-XSH-RR
        uint64_t old = state_;
        state_ = old * 6364136223846793005ULL + 1442695040888963407ULL;
        uint32_t shifted = static_cast<uint32_t>(((old >> 18) ^ old) >> 27);
        uint32_t turn = static_cast<uint32_t>(old >> 59);
        return (shifted >> turn) | (shifted << ((32 - turn) & 31));
    }
    // 0 up to, not including, 1.
    float Value() { return static_cast<float>(Next() >> 8) * (1.0f / 16777216.0f); }
    float Range(float min, float max) { return min + (max - min) * Value(); }
    // From `min` up to, not including, `end`; `min` when there is no room.
    int Range(int min, int end) {
        if (end <= min) return min;
        return min +
               static_cast<int>((static_cast<uint64_t>(Next()) * static_cast<uint32_t>(end - min)) >> 32);
    }
    template <class List>
    void Shuffle(List& list) {
        for (int i = static_cast<int>(list.size()) - 1; i > 0; --i) {
            using std::swap;
            swap(list[i], list[Range(0, i + 1)]);
        }
    }

private:
    uint64_t state_;
};

}  // namespace Engine

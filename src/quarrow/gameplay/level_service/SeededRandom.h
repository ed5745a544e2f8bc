// Draws the same numbers from a seed on every device and in every run (Knuth's subtractive generator). They
// decide which levels players meet: keep it as it is.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace Features::LevelSequence {

class SeededRandom {
public:
    explicit SeededRandom(int32_t seed);
    // From `min` up to, not including, `end`.
    int Next(int min, int end);

private:
    int32_t state_[56] = {};  // the first is not used
    int next_ = 0, nextp_ = 21;
};

template <class T>
void Shuffle(std::vector<T>& items, int32_t seed) {
    SeededRandom random(seed);
    for (size_t i = items.size(); i > 1; --i)
        std::swap(items[i - 1], items[static_cast<size_t>(random.Next(0, static_cast<int>(i)))]);
}

}  // namespace Features::LevelSequence

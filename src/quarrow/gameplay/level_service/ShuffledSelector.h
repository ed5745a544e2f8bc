// Picks from a list so that every item comes once before any comes again. With a seed it picks in the same
// order on every device and in every run; without one, by the random numbers of the game.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace Features::LevelSequence {

// Knuth's subtractive generator. What it draws from a seed decides which levels players meet: keep it as it
// is.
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
class ShuffledSelector {
public:
    ShuffledSelector(std::vector<T> items, Engine::Random& random, std::optional<int32_t> seed = {})
        : items_(std::move(items)), random_(random) {
        if (seed) seeded_.emplace(*seed);
        Reset();
    }
    void ResetWithSeed(int32_t seed) {
        seeded_.emplace(seed);
        Reset();
    }

    bool HasItems() const { return currentIndex_ < items_.size(); }
    size_t Count() const { return items_.size(); }
    // Before it starts over.
    size_t RemainingCount() const { return items_.size() - currentIndex_; }

    void Reset() {
        shuffledIndices_.resize(items_.size());
        for (size_t i = 0; i < items_.size(); ++i) shuffledIndices_[i] = i;
        for (size_t i = items_.size(); i > 1;) {
            size_t j = RandomBelow(i);
            --i;
            std::swap(shuffledIndices_[i], shuffledIndices_[j]);
        }
        currentIndex_ = 0;
    }

    // The same place gets the same item again. There must be items.
    template <class IsExcluded>
    const T& GetRandomItem(int index, IsExcluded isExcluded) {
        if (index != cachedIndex_ || !currentItem_) {
            currentItem_ = &GetRandomItem(isExcluded);
            cachedIndex_ = index;
        }
        return *currentItem_;
    }

    // Passes over excluded items while there is a choice; the last one gives way to any of the list.
    template <class IsExcluded>
    const T& GetRandomItem(IsExcluded isExcluded) {
        while (true) {
            if (!HasItems()) {
                Engine::Log::Warning("Все элементы были выбраны!");
                Reset();
            }
            const T& item = items_[shuffledIndices_[currentIndex_++]];
            if (!isExcluded(item)) return item;
            if (currentIndex_ + 1 >= items_.size())
                return items_[shuffledIndices_[random_.Range(0, static_cast<int>(items_.size()))]];
        }
    }

private:
    size_t RandomBelow(size_t end) {
        int limit = static_cast<int>(end);
        return static_cast<size_t>(seeded_ ? seeded_->Next(0, limit) : random_.Range(0, limit));
    }

    std::vector<T> items_;
    std::vector<size_t> shuffledIndices_;
    size_t currentIndex_ = 0;
    const T* currentItem_ = nullptr;
    int cachedIndex_ = 0;
    Engine::Random& random_;
    std::optional<SeededRandom> seeded_;
};

}  // namespace Features::LevelSequence

// Counts experience and tells when it reaches the next level. The points of a level come on top of those
// before it: {0, 10, 20, 30} means level 2 from 10, level 3 from 30, level 4 from 60.
#pragma once

#include <vector>

#include "engine/base/Event.h"

namespace Features::Level {

class ExperienceBase {
public:
    explicit ExperienceBase(std::vector<int> config) : config_(std::move(config)) {}

    // Exactly one of them for each Add.
    Engine::Event<> OnLevelUp;
    Engine::Event<> OnExpAdded;

    void Initialize() { InitExpTargets(); }
    void Add(int value);
    void Reset();

    int Level() const { return level_; }
    int CurrentExp() const { return currentExp_; }
    // 0 at the last level.
    int NextExp() const { return nextExpTarget_; }
    int GetNextLevelExperience() const { return nextExpTarget_ - currentExp_; }
    bool IsLastLevel() const { return level_ >= static_cast<int>(config_.size()); }
    // The share of the way from this level to the next; 1 at the last one.
    float GetCurrentProgress() const;

private:
    int GetLevelByConfig() const;
    void InitExpTargets();
    int SumUpTo(int last) const;

    std::vector<int> config_;
    int level_ = 1;
    int currentExp_ = 0;
    int prevExpTarget_ = 0;
    int nextExpTarget_ = 0;
};

}  // namespace Features::Level

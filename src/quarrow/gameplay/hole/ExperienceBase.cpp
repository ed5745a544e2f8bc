#include "quarrow/gameplay/hole/ExperienceBase.h"

#include <numeric>

#include "engine/base/Log.h"

namespace Features::Level {

int ExperienceBase::SumUpTo(int last) const {
    int count = std::min(last + 1, static_cast<int>(config_.size()));
    return std::accumulate(config_.begin(), config_.begin() + count, 0);
}

void ExperienceBase::InitExpTargets() {
    bool hasNext = config_.size() >= 2 && !IsLastLevel();
    prevExpTarget_ = hasNext ? SumUpTo(level_ - 1) : 0;
    nextExpTarget_ = hasNext ? SumUpTo(level_) : 0;
}

int ExperienceBase::GetLevelByConfig() const {
    if (currentExp_ == 0) return 1;
    int sum = 0;
    for (size_t k = 0; k < config_.size(); ++k) {
        sum += config_[k];
        if (currentExp_ < sum) return static_cast<int>(k);
    }
    return static_cast<int>(config_.size());
}

float ExperienceBase::GetCurrentProgress() const {
    if (nextExpTarget_ == 0) return 1;
    return static_cast<float>(currentExp_ - prevExpTarget_) /
           static_cast<float>(nextExpTarget_ - prevExpTarget_);
}

void ExperienceBase::Add(int value) {
    if (value < 0) {
        Engine::Log::Error("GAME DESIGN Exp value cannot be less than zero");
        return;
    }
    currentExp_ += value;
    if (IsLastLevel() || nextExpTarget_ == 0 || currentExp_ < nextExpTarget_) {
        OnExpAdded.Raise();
        return;
    }
    level_ = std::max(level_, GetLevelByConfig());
    InitExpTargets();
    OnLevelUp.Raise();
}

void ExperienceBase::Reset() {
    level_ = 1;
    currentExp_ = 0;
    InitExpTargets();
}

}  // namespace Features::Level

#include "quarrow/toolkit/tweens/BroTweenService.h"

#include "engine/scene/World.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"
#include "quarrow/toolkit/tweens/TweenPools.h"

namespace Infrastructure {

BroTweenService::BroTweenService() = default;
BroTweenService::~BroTweenService() = default;

void BroTweenService::Construct(ConfigProvider& configs, Engine::Random& random) {
    config_ = &configs.Get<BroTweenConfig>();
    random_ = &random;
}

void BroTweenService::Initialize() {
    if (std::exchange(isInit_, true)) return;
    pools_ = std::make_unique<BroPoolRegistry>();
    playing_[BroTweenBase::Scaled].reserve(config_->ActiveScaledStartCapacity());
    playing_[BroTweenBase::Unscaled].reserve(config_->ActiveUnscaledStartCapacity());
}

void BroTweenService::Deinitialize() {
    if (!std::exchange(isInit_, false)) return;
    for (auto& items : playing_) items.clear();
    isCompleteBetweenScenes_ = false;
    // The tweens themselves stay until the next start: this may be called from one's callback.
}

BroPoolRegistry& BroTweenService::Pools() const {
    if (!pools_) throw std::logic_error("a tween was asked for before BroTweenService was initialised");
    return *pools_;
}

BroPoolRegistry& TweenPools() {
    return BroTweenService::I()->Pools();
}

bool BroTweenService::TryPlay(BroTweenBase& tween) {
    if (!isInit_ || !tween.TrySetProcessing()) return false;
    // It may still be listed from an earlier play; each list then finds out for itself whether the tween is
    // its own.
    tween.clock_ = tween.IsUnscaledDt() ? BroTweenBase::Unscaled : BroTweenBase::Scaled;
    if (!std::exchange(tween.isListed_[tween.clock_], true)) playing_[tween.clock_].push_back(&tween);
    return true;
}

void BroTweenService::Tick() {
    if (std::exchange(isCompleteBetweenScenes_, false)) {
        for (auto& items : playing_) CompleteItems(items);
    }
    const Engine::FrameClock& time = GetWorld().Clock();
    TickItems(BroTweenBase::Scaled, time.Delta());
    TickItems(BroTweenBase::Unscaled, time.UnscaledDelta());
}

void BroTweenService::CompleteItems(std::vector<BroTweenBase*>& items) {
    for (size_t i = 0, count = items.size(); i < count && i < items.size(); ++i) {
        if (items[i]->isProcessing_ && !items[i]->IsLiveBetweenScenes()) items[i]->Complete(true);
    }
}

void BroTweenService::TickItems(Clock clock, float dt) {
    if (dt <= 0) return;
    dt = std::min(dt, config_->MaxDeltaTime());
    auto& items = playing_[clock];
    // Any callback may play, end and reuse tweens, or end the service. The last tween takes the place of one
    // that is removed and has its next tick a frame later.
    for (size_t i = 0, count = items.size(); i < count && i < items.size(); ++i) {
        BroTweenBase& tween = *items[i];
        if (tween.IsPlayingOn(clock)) {
            const int32_t life = tween.generation_;
            tween.Tick(dt);
            if (tween.generation_ == life && tween.IsTimeComplete()) tween.Finish(true, false);
            if (tween.IsPlayingOn(clock) || items.empty()) continue;
        }
        tween.isListed_[clock] = false;
        items[i] = items.back();
        items.pop_back();
        count = items.size();
    }
}

}  // namespace Infrastructure

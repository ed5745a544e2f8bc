/*
 * Plays a list of tweens on one clock: a tick advances the items whose start time has come, and
 * the sequence runs out only when all of them are done. A callback run by an item may end the
 * sequence and send it back to its pool, so longer steps remember generation_ and stop once it
 * differs. The loop adds a pause after each cycle, then resets the same items for the next.
 */
#include "quarrow/toolkit/tweens/BroSequence.h"

#include "engine/base/Log.h"
#include "quarrow/toolkit/tweens/TweenPools.h"

namespace Infrastructure {

void BroSequence::AddItem(float at, BroTweenBase& tween) {
    // A finished item must stay out of its pool so that TryReset can replay it; OnReturnToPool
    // releases it with the rest.
    tween.SetAutoKill(false);
    items_.push_back({&tween, tween.Generation(), at});
}

BroSequence& BroSequence::Insert(float at, BroTweenBase& tween) {
    // Length and delay are read now, so set them before inserting. With 0.35 s so far, a 0.2 s
    // tween at 0.3 gives 0.5, and one at 0 leaves 0.35.
    SetDuration(std::max(duration_, at + tween.Duration() + tween.Delay()));
    AddItem(at, tween);
    return *this;
}
BroSequence& BroSequence::Insert(float at, const BroTweenSafe& tween) {
    return tween.IsValid() ? Insert(at, *tween.Get()) : *this;
}
BroSequence& BroSequence::AppendInterval(float seconds) {
    SetDuration(duration_ + seconds);
    return *this;
}

BroSequence& BroSequence::AddCallback(float at, TweenCallback<> callback) {
    if (at > duration_) SetDuration(at);
    AddItem(at, TweenPools().Get<BroCallback>().OnComplete(std::move(callback)));
    return *this;
}

template <class Function>
void BroSequence::ForEachItem(Function act) {
    const int32_t life = generation_;
    for (size_t i = 0; generation_ == life && i < items_.size(); ++i) {
        if (BroTweenBase* tween = items_[i].Get()) act(*tween);
    }
}

void BroSequence::OnTick(float dt) {
    if (allItemsCompleted_) return;
    const int32_t life = generation_;
    size_t done = 0;
    for (size_t i = 0; i < items_.size(); ++i) {
        if (currentTime_ < items_[i].startTime) continue;
        if (BroTweenBase* tween = items_[i].Get(); tween && !tween->IsTimeComplete()) tween->Tick(dt);
        if (generation_ != life) return;
        // Looked up again, because Tick may have run a callback that ended the item.
        if (BroTweenBase* tween = items_[i].Get(); tween && !tween->IsCompleted() && tween->IsTimeComplete())
            tween->Complete(true);
        if (generation_ != life) return;
        BroTweenBase* tween = items_[i].Get();
        if (!tween || tween->IsCompleted()) ++done;
    }
    allItemsCompleted_ = done == items_.size();
}

bool BroSequence::TrySetProcessing() {
    if (IsProcessing() || IsInPool()) return false;
    // An item that is playing on its own keeps the sequence from playing.
    for (const Item& item : items_) {
        if (BroTweenBase* tween = item.Get(); tween && tween->IsProcessing()) return false;
    }
    ForEachItem([](BroTweenBase& tween) {
        if (!tween.IsCompleted()) tween.TrySetProcessing();
    });
    return BroTweenBase::TrySetProcessing();
}

bool BroSequence::TryReset() {
    // Items ended from outside are dropped for good; with none left there is nothing to replay.
    std::erase_if(items_, [](const Item& item) { return !item.Get(); });
    if (items_.empty() || !BroTweenBase::TryReset()) return false;
    allItemsCompleted_ = false;
    ForEachItem([](BroTweenBase& tween) { tween.TryReset(); });
    return true;
}

void BroSequence::Complete(bool withCallback) {
    if (IsInPool() || IsCompleted()) return;
    const int32_t life = generation_;
    ForEachItem([&](BroTweenBase& tween) { tween.Complete(withCallback); });
    // An item's callback may have ended this life, and Finish would then act on the next one.
    if (generation_ != life) return;
    allItemsCompleted_ = true;
    Finish(withCallback, false);
}

void BroSequence::Stop() {
    if (IsInPool() || IsCompleted()) return;
    ForEachItem([](BroTweenBase& tween) { tween.Stop(); });
    BroTweenBase::Stop();
}

void BroSequence::OnReturnToPool() {
    for (const Item& item : items_) {
        if (BroTweenBase* tween = item.Get()) tween->ReleaseToPool();
    }
    items_.clear();
    allItemsCompleted_ = false;
}

BroSequenceLoop& BroSequenceLoop::SetParams(float betweenDelay, int repeatCount, LoopType type) {
    betweenDelay_ = betweenDelay;
    repeatCount_ = repeatCount;
    type_ = type;
    if (repeatCount == 0) Engine::Log::Warning("[BroTween]. Set repeatCount > 0");
    return *this;
}

void BroSequenceLoop::OnTick(float dt) {
    if (!isPausing_) {
        const int32_t life = Generation();
        BroSequence::OnTick(dt);
        // The base version asks about this cycle; the override counts cycles.
        if (Generation() == life) isPausing_ = BroSequence::IsTimeComplete();
        return;
    }
    pause_ += dt;
    if (pause_ < betweenDelay_) return;
    pause_ = 0;
    // With two repeats and a 0.5 s delay, the count is 1 after the first pause and 2 after the
    // second, which ends the loop. Endless loops are not counted.
    if (repeatCount_ >= 0) ++cyclesDone_;
    if (IsTimeComplete()) return;
    if (type_ == LoopType::Yoyo) {
        ForEachItem([](BroTweenBase& tween) { tween.SetPlayBackwards(!tween.IsPlayBackwards()); });
    }
    isPausing_ = false;
    // Zero against zero makes IsTimeComplete true, which ends even an endless loop.
    if (!BroSequence::TryReset()) repeatCount_ = cyclesDone_ = 0;  // nothing is left to play
}

bool BroSequenceLoop::TryReset() {
    pause_ = 0;
    isPausing_ = false;
    // Only a full reset clears the count; the restart in OnTick calls the base version to keep it.
    cyclesDone_ = 0;
    return BroSequence::TryReset();
}

void BroSequenceLoop::OnReturnToPool() {
    repeatCount_ = cyclesDone_ = 0;
    betweenDelay_ = pause_ = 0;
    isPausing_ = false;
    BroSequence::OnReturnToPool();
}

}  // namespace Infrastructure

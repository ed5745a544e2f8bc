// Several tweens and calls on one timeline, itself a tween:
//
//     open_ = BroTween::Sequence().SetUpdate(true)
//                 .Append(BroTween::Scale(tray, Vec3(0.7f), Vec3(1), 0.35f).SetEase(Ease::OutBack))
//                 .Insert(0, BroTween::FadeCanvasGroup(group, 0, 1, 0.2f))
//                 .AppendCallback(*this, [this] { ShowButton(); })
//                 .Play();
//
// What is put in lives and ends with the sequence. Killing a sequence runs none of its callbacks; completing
// it jumps every item to its end in order. A loop plays its items again and again.
#pragma once

#include <vector>

#include "quarrow/toolkit/tweens/BroTweenBase.h"

namespace Infrastructure {

class BroSequence : public BroTweenBase {
public:
    BroSequence& Append(BroTweenBase& tween) { return Insert(duration_, tween); }
    BroSequence& Insert(float at, BroTweenBase& tween);
    // A handle to a tween that has ended adds nothing.
    BroSequence& Append(const BroTweenSafe& tween) { return Insert(duration_, tween); }
    BroSequence& Insert(float at, const BroTweenSafe& tween);
    BroSequence& AppendInterval(float seconds);

    // (callback) or (owner, callback), like OnComplete.
    template <class... Callback>
    BroSequence& AppendCallback(Callback&&... callback) {
        return InsertCallback(duration_, std::forward<Callback>(callback)...);
    }
    template <class... Callback>
    BroSequence& InsertCallback(float at, Callback&&... callback) {
        return AddCallback(at, TweenCallback<>(std::forward<Callback>(callback)...));
    }

    // As those of every tween, for the chain to go on.
    BroSequence& WithDelay(float seconds) { return BroTweenBase::WithDelay(seconds), *this; }
    BroSequence& SetUpdate(bool isUnscaled) { return BroTweenBase::SetUpdate(isUnscaled), *this; }
    BroSequence& SetAutoKill(bool isAutoKill) { return BroTweenBase::SetAutoKill(isAutoKill), *this; }
    BroSequence& SetLiveBetweenScenes(bool isLive) {
        return BroTweenBase::SetLiveBetweenScenes(isLive), *this;
    }
    template <class... Callback>
    BroSequence& OnComplete(Callback&&... callback) {
        return BroTweenBase::OnComplete(std::forward<Callback>(callback)...), *this;
    }

    bool IsTimeComplete() const override { return allItemsCompleted_ && BroTweenBase::IsTimeComplete(); }
    void Complete(bool withCallback) override;
    void Stop() override;
    // False for one without items.
    bool TryReset() override;

protected:
    bool TrySetProcessing() override;
    void OnTick(float dt) override;
    void OnReturnToPool() override;
    // Calls `act` for each item's tween, as long as none of them ends the sequence.
    template <class Function>
    void ForEachItem(Function act);

private:
    // An item whose tween was ended from outside counts as done.
    struct Item {
        BroTweenBase* tween;
        int32_t generation;
        float startTime;
        BroTweenBase* Get() const { return tween->Generation() == generation ? tween : nullptr; }
    };
    void AddItem(float at, BroTweenBase& tween);
    BroSequence& AddCallback(float at, TweenCallback<> callback);

    std::vector<Item> items_;
    bool allItemsCompleted_ = false;
};

enum class LoopType : uint8_t {
    Restart = 0,
    Yoyo = 1,  // there and back
};

class BroSequenceLoop final : public BroSequence {
public:
    // Below 0 the loop is endless. It pauses for `betweenDelay` seconds after each cycle, the last one too.
    BroSequenceLoop& SetParams(float betweenDelay, int repeatCount, LoopType type);

    bool IsTimeComplete() const override { return repeatCount_ >= 0 && cyclesDone_ >= repeatCount_; }
    bool TryReset() override;

protected:
    void OnTick(float dt) override;
    void OnReturnToPool() override;

private:
    int repeatCount_ = 0;
    int cyclesDone_ = 0;
    float betweenDelay_ = 0;
    float pause_ = 0;
    bool isPausing_ = false;
    LoopType type_ = LoopType::Restart;
};

}  // namespace Infrastructure

// One step of the ladder: what it gives, and the button that takes it.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/toolkit/ui/Buttons.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Features::FreePaidOffer {

class FreePaidOfferSlot final : public Engine::Component {
public:
    static constexpr Engine::Vec2 Size{860, 270};
    enum class State : uint8_t { Claimed, Current, Locked };
    struct Pieces {
        Infrastructure::Card& card;
        Infrastructure::GameButton& button;
        Infrastructure::Icon& lock;
        Infrastructure::Sign& tick;
        Infrastructure::Sign& notifier;
        bool isFree;
    };
    FreePaidOfferSlot(const Pieces& pieces, std::vector<Economy::RewardItemVisualData> rewards)
        : pieces_(pieces), rewards_(std::move(rewards)) {}

    Infrastructure::GameButton& Button() const { return pieces_.button; }
    Infrastructure::Icon& Lock() const { return pieces_.lock; }
    const std::vector<Economy::RewardItemVisualData>& Rewards() const { return rewards_; }

    void SetState(State state);
    void PlayTick(float duration, const Engine::Curve& scale) const;
    void PlayLocked() const;

private:
    Pieces pieces_;
    std::vector<Economy::RewardItemVisualData> rewards_;
};

FreePaidOfferSlot& AddFreePaidOfferSlot(Engine::SceneObject& parent,
                                        std::vector<Economy::RewardItemVisualData> rewards, bool isFree);

}  // namespace Features::FreePaidOffer

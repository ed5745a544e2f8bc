// A reward's picture that rises from where it was won, shows itself and fades, above every popup. It goes
// back to its pool by itself.
#pragma once

#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {
class FloatingTextAnimatorTween;
}

namespace Features::Economy {

class PurchaseRewardItemView;
struct RewardItemVisualData;

class PoolableFloatingPurchaseRewardItemView final : public Infrastructure::Pool::PoolableObject {
public:
    PoolableFloatingPurchaseRewardItemView(Infrastructure::FloatingTextAnimatorTween& anim,
                                           PurchaseRewardItemView& rewardItemView);

    // Its flight, not played yet: alone or in a sequence of several.
    Infrastructure::BroTweenSafe GetFloatTween(const RewardItemVisualData& item, Engine::Vec2 position,
                                               float scale);

private:
    void OnCreate() override;
    void OnPoolRelease() override;

    Engine::Ref<Infrastructure::FloatingTextAnimatorTween> anim_;
    Engine::Ref<PurchaseRewardItemView> rewardItemView_;
};

class FloatingPurchaseRewardItemViewPool final
    : public Infrastructure::Pool::ComponentPoolSingle<PoolableFloatingPurchaseRewardItemView> {
public:
    FloatingPurchaseRewardItemViewPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Features::Economy

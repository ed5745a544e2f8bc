/*
 * Builds, plays and recycles the flying reward pictures. The pool makes each object with Build;
 * GetFloatTween fills and places it and returns its animation, whose callbacks switch the object
 * on and later give it back to the pool. A caller therefore has to play the tween it gets, or the
 * object stays hidden and out of the pool.
 */
#include "quarrow/economy/rewards/FloatingPurchaseRewardItemView.h"

#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/toolkit/tweens/FloatingTextAnimator.h"

namespace Features::Economy {

using namespace Engine;
using namespace Infrastructure;

namespace {

// The outer object stands where the reward was won, the inner one rises and fades.
PoolableFloatingPurchaseRewardItemView& Build(SceneObject& object) {
    // The animator moves and fades this child alone, so the position and scale that GetFloatTween
    // sets on the outer object stay as they are.
    SceneObject& moving = Place(object.AddChild("Moving")).Size(130);
    FloatAnimationParams params;
    params.showPosOffset.y = 120;
    params.hidePosOffset.y = 80;
    auto& group = moving.Add<CanvasGroup>();
    group.SetBlocksRaycasts(false);  // the next reward may lie below
    auto& anim = object.Add<FloatingTextAnimatorTween>(params, moving, group);
    return object.Add<PoolableFloatingPurchaseRewardItemView>(anim, AddRewardItem(moving));
}

}  // namespace

PoolableFloatingPurchaseRewardItemView::PoolableFloatingPurchaseRewardItemView(
    FloatingTextAnimatorTween& anim, PurchaseRewardItemView& rewardItemView)
    : anim_(anim), rewardItemView_(rewardItemView) {}

BroTweenSafe PoolableFloatingPurchaseRewardItemView::GetFloatTween(const RewardItemVisualData& item,
                                                                   Vec2 position, float scale) {
    rewardItemView_->Show(item);
    GetTransform().SetPosition({position, 0});
    GetTransform().SetLocalScale(scale);
    // Clears what an earlier flight left on this reused object before the new sequence is made.
    anim_->ResetState();
    // Its turn in a sequence may come later.
    Object().SetActive(false);
    // The sound is handed over as a callback, so it belongs to the flight and isn't heard while
    // the tween is being prepared.
    return anim_->GetSequence([] { Feel(SfxType::Ding); });
}

void PoolableFloatingPurchaseRewardItemView::OnCreate() {
    // The first callback undoes the SetActive(false) of GetFloatTween; the second ends the
    // object's use.
    anim_->Bind([this] { Object().SetActive(true); }, [this] { ReleaseToPool(); });
}

void PoolableFloatingPurchaseRewardItemView::OnPoolRelease() {
    PoolableObject::OnPoolRelease();
    anim_->ResetState();
}

FloatingPurchaseRewardItemViewPool::FloatingPurchaseRewardItemViewPool() : ComponentPoolSingle(Build) {}

void FloatingPurchaseRewardItemViewPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().OverPopupRoot());
}

}  // namespace Features::Economy

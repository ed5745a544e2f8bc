#include "quarrow/live_events/season_pass/SeasonPassTrackList.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/live_events/season_pass/SeasonPassAnimationConfig.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;
using Points = SeasonPassRewardController::Points;

void SeasonPassTrackList::Construct(SeasonPassManager& manager,
                                    const Economy::RewardVisualDataService& rewardVisuals,
                                    const Pool::PoolService& poolService,
                                    const ConfigProvider& configProvider) {
    manager_ = &manager;
    rewardVisuals_ = &rewardVisuals;
    poolService_ = &poolService;
    times_ = &configProvider.Get<SeasonPassAnimationConfig>().StatePopupParams();
}

SeasonPassRewardController& SeasonPassTrackList::Track() const {
    return manager_->GetRewardController();
}

void SeasonPassTrackList::ListSteps() {
    SceneObject& list = scroller_.ElementsRoot();
    const auto& rewards = Track().Rewards();
    for (int i = 0; i < static_cast<int>(rewards.size()); ++i) {
        const SeasonPassRewardData& step = rewards[static_cast<size_t>(i)];
        SeasonPassSlotContainer& row =
            AddSlotContainer(list, i, step.collectCount > 0 ? std::to_string(step.stepNumber) : "");
        for (SlotViewType type : EnumValues<SlotViewType>()) {
            SeasonPassSlotView& slot = row.SlotView(type);
            slot.SetClaimText(TextOf(LocKeys::SeasonPass::Claim));
            slot.RewardItemView().SetRewardData(rewardVisuals_->GetContainerData(
                type == SlotViewType::Free ? step.rewardJson : step.premiumRewardJson));
            taps_ += slot.OnClicked.Subscribe([this, i, &slot] { OnSlotTapped.Raise(i, slot); });
        }
        scroller_.AddElement(row);
        rows_.push_back(&row);
    }
    border_ = &AddBorder(list);
    scroller_.AddElement(*border_);
    bonusBankView_ = &AddBonusBankView(list);
    scroller_.AddElement(*bonusBankView_);
}

SceneObject& SeasonPassTrackList::Page() const {
    return Object().FindAbove<PopupBase>()->Object();
}

// ---- How it stands

void SeasonPassTrackList::Show() {
    LayoutNow(scroller_.Object());
    RefreshSlots();
    const int reached = Track().GetCurrentStepIdx(Points::Shown);
    PlaceBorder(reached);
    scroller_.Scroll(false, {0, scroller_.GetPosition(reached + 1, scroller_.ViewportHeight() / 2)});
}

bool SeasonPassTrackList::IsAdOffered() const {
    return std::ranges::any_of(rows_, [](const SeasonPassSlotContainer* row) {
        return row->SlotView(SlotViewType::Free).StateType() == SlotViewState::ReadyToClaimAds;
    });
}

void SeasonPassTrackList::RefreshSlots() {
    for (int i = 0; i < static_cast<int>(rows_.size()); ++i) RefreshSlots(i);
}

void SeasonPassTrackList::RefreshSlots(int stepIdx) {
    SeasonPassSlotContainer& row = Row(stepIdx);
    row.SetReached(stepIdx <= Track().GetCurrentStepIdx(Points::Shown));
    for (SlotViewType type : EnumValues<SlotViewType>())
        row.SlotView(type).SetSlotState(Track().GetSlotState(stepIdx, type));
}

// Above the first step that is not reached; nowhere when all are.
void SeasonPassTrackList::PlaceBorder(int reachedIdx) {
    border_->Object().SetActive(reachedIdx + 1 < static_cast<int>(rows_.size()));
    MoveBorderTo(reachedIdx + 1);
}

void SeasonPassTrackList::MoveBorderTo(int elementIdx) {
    scroller_.MoveElementToIndex(*border_, elementIdx);
    border_->Object().SetAsLastSibling();  // over its neighbours
    scroller_.RefreshVerticalLayout();
}

// ---- What was won since the last visit

// The padlock opens and flies off.
Task<> SeasonPassTrackList::UnlockBorderAsync(const Component& bar) {
    const Transform& lock = border_->LockObject().GetTransform();
    auto& particles = poolService_->Get<Pool::ParticlesPool>();
    if (auto* trail = particles.TryGetItem(Pool::PoolableParticleType::TrailSphere)) {
        const Ref<Pool::PoolableParticleSystem> flying = *trail;
        trail->SetParent(Page());
        const Vec3 from = bar.GetTransform().Position();
        trail->GetTransform().SetPosition(from);
        co_await PlayOut(
            BroTween::Position(trail->GetTransform(), from, lock.Position(), times_->trailFxMoveDuration)
                .SetEase(Ease::InSine));
        if (flying) flying->ReleaseToPool();
    }
    Sparkle(border_->LockObject());
    Feel(SfxType::LockerOpen);
    auto& icons = poolService_->Get<Pool::FloatingIconPool>();
    if (auto* icon = icons.TryGetItem(Pool::FloatingIconType::FreePaidOfferSlotLock)) {
        icon->SetParent(Page());
        icon->ShowAndFly({}, lock, times_->lockFinishPosShiftedFromStart);
    }
    border_->LockObject().Object().SetActive(false);
}

// The list goes with the border. Each step opens as the border passes it.
Task<> SeasonPassTrackList::MoveBorderAsync(int fromIdx, int toIdx, const Component& bar) {
    const float time = times_->ScrollDuration(toIdx - fromIdx);
    scroller_.SetScrollEnabled(false);
    co_await UnlockBorderAsync(bar);

    const Vec2 start = border_->GetRectTransform().AnchoredPosition();
    const float height = border_->RectHeight();
    MoveBorderTo(toIdx + 1);
    BroSequence& moves = BroTween::Sequence();
    auto move = [&](ScrollElementBase& element, Vec2 from) {
        element.GetRectTransform().SetAnchoredPosition(from);
        moves.Insert(0, BroTween::AnchoredPosition(element.GetRectTransform(), from,
                                                   element.AnchoredPosDefault(), time)
                            .SetEase(Ease::InOutSine));
    };
    for (int i = fromIdx + 1; i <= toIdx; ++i) {
        SeasonPassSlotContainer& row = Row(i);
        move(row, row.AnchoredPosDefault() - Vec2(0, height));
    }
    move(*border_, start);
    const float middle = scroller_.GetPosition(toIdx + 1, scroller_.ViewportHeight() / 2);
    moves.Insert(0, scroller_.GetScrollTween({0, middle}, time).SetEase(Ease::InOutSine));
    constexpr float BetweenSounds = 0.2f;
    auto pass = [this, next = fromIdx + 1, toIdx](float share) mutable {
        const float line = border_->GetRectTransform().AnchoredPosition().y;
        for (; next <= toIdx; ++next) {
            SeasonPassSlotContainer& row = Row(next);
            if (share < 1 && line > row.GetRectTransform().AnchoredPosition().y - row.RectHeight() / 2)
                return;
            RefreshSlots(next);
            for (SlotViewType type : EnumValues<SlotViewType>()) {
                if (row.SlotView(type).StateType() == SlotViewState::ReadyToClaim)
                    row.SlotView(type).PlayReady(*times_);
            }
            Vibrate(HapticType::CExtraLight);
            PlaySoundSparsely(SfxType::Roller, false, BetweenSounds);
        }
    };
    moves.Insert(0, BroTween::Float(*this, pass, time));
    co_await PlayOut(moves);
    PlaceBorder(toIdx);
    Icon& lock = border_->LockObject();
    lock.GetTransform().SetLocalScale(0);
    lock.Object().SetActive(true);
    BroTween::Scale(lock.GetTransform(), Vec3(0), Vec3(1), times_->frameScaleDuration)
        .SetEase(Ease::OutBack)
        .SetUpdate(true)
        .Play();
    scroller_.SetScrollEnabled(true);
}

void SeasonPassTrackList::Sparkle(const Component& at) const {
    auto* sparks =
        poolService_->Get<Pool::ParticlesPool>().TryGetItem(Pool::PoolableParticleType::FreePaidOfferSparks);
    if (!sparks) return;
    sparks->SetParent(Page());
    sparks->GetTransform().SetPosition(at.GetTransform().Position());
}

}  // namespace Features::SeasonPass

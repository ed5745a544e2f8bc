#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/ads/RewardedAds.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardTooltip.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/live_events/season_pass/SeasonPassAnimationConfig.h"
#include "quarrow/live_events/season_pass/SeasonPassInfoPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;
using Points = SeasonPassRewardController::Points;

namespace {

std::string Localized(std::string_view key) {
    return Infrastructure::TextOf(key);
}

BroTweenAwaiter PlayOut(BroTweenBase& tween) {
    return tween.SetUpdate(true).Play().ToAwaitable(BroTweenCancelBehaviour::CompleteWithCallback, {});
}

}  // namespace

void SeasonPassStatePopup::Construct(SeasonPassManager& manager, SeasonPassOfferController& offerController,
                                     PopupService& popupService,
                                     Economy::RewardVisualDataService& rewardVisuals,
                                     TooltipService& tooltipService, const Pool::PoolService& poolService,
                                     RewardedAds& rewardedAds, const ConfigProvider& configProvider) {
    manager_ = &manager;
    offerController_ = &offerController;
    popupService_ = &popupService;
    rewardVisuals_ = &rewardVisuals;
    tooltipService_ = &tooltipService;
    poolService_ = &poolService;
    rewardedAds_ = &rewardedAds;
    times_ = &configProvider.Get<SeasonPassAnimationConfig>().StatePopupParams();
}

SeasonPassRewardController& SeasonPassStatePopup::Track() const {
    return manager_->GetRewardController();
}

void SeasonPassStatePopup::OnInitialize() {
    pieces_.tray->Title().SetText(Localized(LocKeys::SeasonPass::StatePopupHeader));
    pieces_.freeText->SetText(Localized(LocKeys::SeasonPass::Free));
    pieces_.premiumText->SetText(Localized(LocKeys::SeasonPass::Prem));
    pieces_.premiumActivated->SetText(Localized(LocKeys::SeasonPass::StatePopupPremiumActivated));
    pieces_.premiumRequestBtn->SetText(Localized(LocKeys::SeasonPass::StatePopupPremiumActivate));
    subscriptions_ += pieces_.tray->Info().OnClick.Subscribe([this] { Run(OpenInfoPopupAsync()); });
    if (!manager_->IsFeatureEnabled()) return;
    ListSteps();
    auto requestPremium = [this] {
        offerController_->OpenOffer(PurchaseSystem::OpeningMethod::Yourself, "season_pass_popup");
    };
    subscriptions_ += pieces_.premiumRequestBtn->OnClick.Subscribe(requestPremium);
    subscriptions_ += bonusBankView_->Button().OnClick.Subscribe(requestPremium);
    subscriptions_ += manager_->OnPremiumChanged.Subscribe([this] { RefreshPopupState(); });
    // Its rewards have been paid by then.
    subscriptions_ += manager_->OnReset.Subscribe([this] { Close(); });
}

void SeasonPassStatePopup::ListSteps() {
    SceneObject& list = pieces_.scroller->ElementsRoot();
    const auto& rewards = Track().Rewards();
    for (int i = 0; i < static_cast<int>(rewards.size()); ++i) {
        const SeasonPassRewardData& step = rewards[static_cast<size_t>(i)];
        SeasonPassSlotContainer& row =
            AddSlotContainer(list, i, step.collectCount > 0 ? std::to_string(step.stepNumber) : "");
        for (SlotViewType type : EnumValues<SlotViewType>()) {
            SeasonPassSlotView& slot = row.SlotView(type);
            slot.SetClaimText(Localized(LocKeys::SeasonPass::Claim));
            slot.RewardItemView().SetRewardData(rewardVisuals_->GetContainerData(
                type == SlotViewType::Free ? step.rewardJson : step.premiumRewardJson));
            subscriptions_ += slot.OnClicked.Subscribe([this, i, &slot] { HandleSlotTap(i, slot); });
        }
        pieces_.scroller->AddElement(row);
        slotContainers_.push_back(&row);
    }
    border_ = &AddBorder(list);
    pieces_.scroller->AddElement(*border_);
    bonusBankView_ = &AddBonusBankView(list);
    pieces_.scroller->AddElement(*bonusBankView_);
}

// ---- How it stands

void SeasonPassStatePopup::OnBeginOpen() {
    if (!manager_->IsFeatureEnabled()) return;
    manager_->SendStatePopupOpenAnalytics();
    LayoutNow(pieces_.scroller->Object());
    RefreshPopupState();
    const bool isAdOffered = std::ranges::any_of(slotContainers_, [](SeasonPassSlotContainer* row) {
        return row->SlotView(SlotViewType::Free).StateType() == SlotViewState::ReadyToClaimAds;
    });
    if (isAdOffered) rewardedAds_->TellOffer(AdsKeys::Rewarded::SeasonPassSlot);
    const int reached = Track().GetCurrentStepIdx(Points::Shown);
    PlaceBorder(reached);
    pieces_.scroller->Scroll(
        false, {0, pieces_.scroller->GetPosition(reached + 1, pieces_.scroller->ViewportHeight() / 2)});
}

// Above the first step that is not reached; nowhere when all are.
void SeasonPassStatePopup::PlaceBorder(int reachedIdx) {
    border_->Object().SetActive(reachedIdx + 1 < static_cast<int>(slotContainers_.size()));
    MoveBorderTo(reachedIdx + 1);
}

void SeasonPassStatePopup::MoveBorderTo(int elementIdx) {
    pieces_.scroller->MoveElementToIndex(*border_, elementIdx);
    border_->Object().SetAsLastSibling();  // over its neighbours
    pieces_.scroller->RefreshVerticalLayout();
}

void SeasonPassStatePopup::RefreshPopupState() {
    const bool isPremium = manager_->State().isPremiumBought;
    const bool isOnSale = offerController_->IsOnSale();
    pieces_.premiumActivated->Object().SetActive(isPremium);
    pieces_.premiumRequestBtn->Object().SetActive(isOnSale);
    bonusBankView_->Button().SetEnabled(isOnSale);
    Place(*pieces_.rewardTrackProgress).On(Spot::Top, {isPremium || isOnSale ? -170.0f : 0.0f, -234});
    RefreshProgress();
    RefreshBonusBankView();
    for (int i = 0; i < static_cast<int>(slotContainers_.size()); ++i) RefreshSlots(i);
}

void SeasonPassStatePopup::RefreshSlots(int stepIdx) {
    SeasonPassSlotContainer& row = *slotContainers_[static_cast<size_t>(stepIdx)];
    row.SetReached(stepIdx <= Track().GetCurrentStepIdx(Points::Shown));
    for (SlotViewType type : EnumValues<SlotViewType>())
        row.SlotView(type).SetSlotState(Track().GetSlotState(stepIdx, type));
}

// The step that is under way; after the last one the bank's.
void SeasonPassStatePopup::RefreshProgress() {
    const bool isComplete = Track().IsRewardTrackComplete(Points::Shown);
    const BonusBankState bank = Track().GetBonusBank(Points::Shown);
    const RewardTrackStepData step = Track().GetTargetStep(Points::Shown);
    const int current = isComplete ? bank.GetStepCurrentValue() : step.collectedCountOnStart;
    const int max = isComplete ? bank.GetStepTargetCount() : step.targetCountByConfig;
    pieces_.progressBar->SetShare(RewardTrack::ShareOfStep(current, max));
    pieces_.progressBar->SetText(fmt::format("{}/{}", current, max));
    pieces_.stageIcon->SetPicture(isComplete ? Track().GetBonusBankData().topProgressIconName : "");
    pieces_.stageTxt->SetText(std::to_string(
        isComplete ? bank.GetPerStep() : Track().Rewards()[static_cast<size_t>(step.configIdx)].stepNumber));
}

void SeasonPassStatePopup::RefreshBonusBankView() {
    using namespace LocKeys::SeasonPass;
    const bool isComplete = Track().IsRewardTrackComplete(Points::Shown);
    const bool isPremium = manager_->State().isPremiumBought;
    const BonusBankState bank = Track().GetBonusBank(Points::Shown);
    bonusBankView_->SetTexts(Localized(BonusBankHeader),
                             Localized(!isPremium   ? BonusBankBodyTextNeedPremium
                                       : isComplete ? BonusBankBodyTextUnlocked
                                                    : BonusBankBodyTextWaitStages));
    bonusBankView_->SetRewardView(Track().GetBonusBankData().bottomProgressIconName);
    bonusBankView_->SetUnlocked(isComplete && isPremium);
    bonusBankView_->RefreshProgress(bank.GetRewardCount(), bank.GetTargetCount());
}

void SeasonPassStatePopup::Update() {
    untilNextSecond_ -= GetWorld().Clock().UnscaledDelta();
    if (untilNextSecond_ > 0) return;
    untilNextSecond_ = 1;
    pieces_.timeTxt->SetText(TimeUtils::GetTimeStringForWidget(manager_->GetTimeRest()));
}

Task<> SeasonPassStatePopup::OpenInfoPopupAsync() {
    co_await popupService_->OpenAsync<SeasonPassInfoPopup>();
}

// ---- Taking rewards

void SeasonPassStatePopup::HandleSlotTap(int stepIdx, SeasonPassSlotView& slot) {
    switch (slot.StateType()) {
        case SlotViewState::ReadyToClaim:
            return Claim(stepIdx, slot);
        case SlotViewState::ReadyToClaimAds:
            return Run(ClaimForAdAsync(stepIdx, slot));
        default:
            ShowTooltip(slot);
    }
}

void SeasonPassStatePopup::Claim(int stepIdx, SeasonPassSlotView& slot) {
    const bool isPaid = Track().SetSlotClaimed(stepIdx, slot.ViewType()).has_value();
    slot.SetSlotState(Track().GetSlotState(stepIdx, slot.ViewType()));
    if (!isPaid) return;
    Run(rewardVisuals_->PlayFloatingIconsAsync(slot.RewardItemView().RewardData(),
                                               Vec2(slot.GetTransform().Position()), {}));
    Infrastructure::Vibrate(Infrastructure::HapticType::Selection);
    Infrastructure::PlaySound(SfxType::ClickUI);
}

Task<> SeasonPassStatePopup::ClaimForAdAsync(int stepIdx, SeasonPassSlotView& slot) {
    if (co_await rewardedAds_->WatchAsync({.placement = AdsKeys::Rewarded::SeasonPassSlot,
                                           .screen = Object().Name(),
                                           .element = slot.Object().Name(),
                                           .warningPlace = Vec2(slot.GetTransform().Position()),
                                           .isGivenWithoutAd = true}))
        Claim(stepIdx, slot);
}

void SeasonPassStatePopup::ShowTooltip(const SeasonPassSlotView& slot) const {
    Tooltip* tip = tooltipService_->TryGetTooltip(
        slot.ViewType() == SlotViewType::Free ? TooltipType::WhiteBlue : TooltipType::GoldGold);
    if (!tip) return;
    using namespace LocKeys::SeasonPass;
    const RectTransform& target = slot.RewardItemView().TooltipTarget();
    const auto& reward = slot.RewardItemView().RewardData();
    const SlotViewState state = slot.StateType();
    if (state == SlotViewState::Claimed) {
        tip->Show(Localized(AlreadyClaimedTooltip), target);
        return;
    }
    slot.ShakeLock(*times_);
    if (reward.haveContainer) {
        Economy::ShowRewards(*tip, reward, target);
    } else {
        tip->Show(Localized(state == SlotViewState::LockedByProgress ? LockProgressTooltip
                            : state == SlotViewState::LockedByInApp  ? LockInAppTooltip
                                                                     : LockInAppAndProgressTooltip),
                  target);
    }
}

// ---- What was won since the last visit

// The points count from the beginning: a player who leaves early finds them there the next time.
Task<> SeasonPassStatePopup::PlayProgressAsync() {
    if (!manager_->IsFeatureEnabled()) co_return;
    const auto progress = Track().PrepareProgress();
    const int before = Track().GetCurrentStepIdx(Points::Shown);
    manager_->ApplyScheduledCount();
    const int after = Track().GetCurrentStepIdx(Points::Shown);
    for (const RewardTrackStepData& step : progress.main) {
        pieces_.stageTxt->SetText(
            std::to_string(Track().Rewards()[static_cast<size_t>(step.configIdx)].stepNumber));
        co_await FillBarAsync(step);
    }
    if (!progress.bonusBank.empty()) {
        RefreshProgress();  // its look
        for (const RewardTrackStepData& step : progress.bonusBank) co_await FillBarAsync(step);
    }
    RefreshProgress();
    RefreshBonusBankView();
    if (after > before) co_await MoveBorderAsync(before, after);
}

Task<> SeasonPassStatePopup::FillBarAsync(RewardTrackStepData step) {
    const int max = step.targetCountByConfig;
    auto share = [max](int count) { return RewardTrack::ShareOfStep(count, max); };
    auto write = [this, max](int count) { pieces_.progressBar->SetText(fmt::format("{}/{}", count, max)); };
    pieces_.progressBar->SetShare(share(step.collectedCountOnStart));
    write(step.collectedCountOnStart);
    Infrastructure::Feel(SfxType::MissionSlotFly);
    const float time = Style::Motion::BarTime;
    co_await PlayOut(
        BroTween::Sequence()
            .Append(BroTween::SliderMove(pieces_.progressBar->Value(), share(step.collectedCountOnEnd), time))
            .Insert(0,
                    BroTween::Int(*this, write, step.collectedCountOnStart, step.collectedCountOnEnd, time)));
    if (!step.CanGiveReward()) co_return;
    static const Curve Pulse = Curve::Through({{0, 1}, {0.4f, 1.3f}, {1, 1}});
    Infrastructure::Feel(SfxType::MissionClaim);
    Sparkle(*pieces_.stageIcon);
    co_await PlayOut(BroTween::ScaleByCurve(pieces_.stageIcon->GetTransform(), Vec3(1), 0.3f, Pulse));
}

// A spark runs from the bar to the border's padlock, which opens and flies off.
Task<> SeasonPassStatePopup::UnlockBorderAsync() {
    const Transform& lock = border_->LockObject().GetTransform();
    auto& particles = poolService_->Get<Pool::ParticlesPool>();
    if (auto* trail = particles.TryGetItem(Pool::PoolableParticleType::TrailSphere)) {
        const Ref<Pool::PoolableParticleSystem> flying = *trail;
        trail->GetTransform().SetPosition(pieces_.stageIcon->GetTransform().Position());
        co_await PlayOut(BroTween::Position(trail->GetTransform(),
                                            pieces_.stageIcon->GetTransform().Position(), lock.Position(),
                                            times_->trailFxMoveDuration)
                             .SetEase(Ease::InSine));
        if (flying) flying->ReleaseToPool();
    }
    Sparkle(border_->LockObject());
    Infrastructure::Feel(SfxType::LockerOpen);
    auto& icons = poolService_->Get<Pool::FloatingIconPool>();
    if (auto* icon = icons.TryGetItem(Pool::FloatingIconType::FreePaidOfferSlotLock))
        icon->ShowAndFly({}, lock, times_->lockFinishPosShiftedFromStart);
    border_->LockObject().Object().SetActive(false);
}

// The list goes with the border. Each step opens as the border passes it.
Task<> SeasonPassStatePopup::MoveBorderAsync(int fromIdx, int toIdx) {
    const float time = times_->ScrollDuration(toIdx - fromIdx);
    ScrollElementList<int>& list = *pieces_.scroller;
    list.SetScrollEnabled(false);
    co_await UnlockBorderAsync();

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
        SeasonPassSlotContainer& row = *slotContainers_[static_cast<size_t>(i)];
        move(row, row.AnchoredPosDefault() - Vec2(0, height));
    }
    move(*border_, start);
    moves.Insert(0, list.GetScrollTween({0, list.GetPosition(toIdx + 1, list.ViewportHeight() / 2)}, time)
                        .SetEase(Ease::InOutSine));
    auto pass = [this, next = fromIdx + 1, toIdx](float share) mutable {
        const float line = border_->GetRectTransform().AnchoredPosition().y;
        for (; next <= toIdx; ++next) {
            SeasonPassSlotContainer& row = *slotContainers_[static_cast<size_t>(next)];
            if (share < 1 && line > row.GetRectTransform().AnchoredPosition().y - row.RectHeight() / 2)
                return;
            RefreshSlots(next);
            for (SlotViewType type : EnumValues<SlotViewType>()) {
                if (row.SlotView(type).StateType() == SlotViewState::ReadyToClaim)
                    row.SlotView(type).PlayReady(*times_);
            }
            Infrastructure::Feel(SfxType::Roller);
        }
    };
    moves.Insert(0, BroTween::Float(*this, pass, time));
    co_await PlayOut(moves);
    PlaceBorder(toIdx);
    Icon& lock = border_->LockObject();
    lock.Object().SetActive(true);
    BroTween::Scale(lock.GetTransform(), Vec3(0), Vec3(1), times_->frameScaleDuration)
        .SetEase(Ease::OutBack)
        .SetUpdate(true)
        .Play();
    list.SetScrollEnabled(true);
}

void SeasonPassStatePopup::Sparkle(const Component& at) const {
    auto* sparks =
        poolService_->Get<Pool::ParticlesPool>().TryGetItem(Pool::PoolableParticleType::FreePaidOfferSparks);
    if (sparks) sparks->GetTransform().SetPosition(at.GetTransform().Position());
}

SeasonPassStatePopup& BuildSeasonPassStatePopup(SceneObject& popup) {
    return popup.Add<SeasonPassStatePopup>(SeasonPassStatePopup::LayOut(popup));
}

}  // namespace Features::SeasonPass

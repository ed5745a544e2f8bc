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
#include "quarrow/live_events/season_pass/SeasonPassTrackList.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;
using Points = SeasonPassRewardController::Points;

namespace {

constexpr float StepPulseTime = 0.3f;

}  // namespace

void SeasonPassStatePopup::Construct(SeasonPassManager& manager, SeasonPassOfferController* offerController,
                                     PopupService& popupService,
                                     Economy::RewardVisualDataService& rewardVisuals,
                                     TooltipService& tooltipService, RewardedAds& rewardedAds,
                                     const ConfigProvider& configProvider) {
    manager_ = &manager;
    offerController_ = offerController;
    popupService_ = &popupService;
    rewardVisuals_ = &rewardVisuals;
    tooltipService_ = &tooltipService;
    rewardedAds_ = &rewardedAds;
    times_ = &configProvider.Get<SeasonPassAnimationConfig>().StatePopupParams();
}

SeasonPassRewardController& SeasonPassStatePopup::Track() const {
    return manager_->GetRewardController();
}

void SeasonPassStatePopup::OnInitialize() {
    pieces_.timeTxt->Object().Add<EverySecond>(
        [this] { pieces_.timeTxt->SetText(TimeUtils::GetTimeStringForWidget(manager_->GetTimeRest())); });
    pieces_.tray->Title().SetText(TextOf(LocKeys::SeasonPass::StatePopupHeader));
    pieces_.freeText->SetText(TextOf(LocKeys::SeasonPass::Free));
    pieces_.premiumText->SetText(TextOf(LocKeys::SeasonPass::Prem));
    pieces_.premiumActivated->SetText(TextOf(LocKeys::SeasonPass::StatePopupPremiumActivated));
    pieces_.premiumRequestBtn->SetText(TextOf(LocKeys::SeasonPass::StatePopupPremiumActivate));
    subscriptions_ += pieces_.tray->Info().OnClick.Subscribe([this] { Run(OpenInfoPopupAsync()); });
    if (!manager_->IsFeatureEnabled()) return;
    pieces_.track->ListSteps();
    subscriptions_ += pieces_.track->OnSlotTapped.Subscribe(
        [this](int stepIdx, SeasonPassSlotView& slot) { HandleSlotTap(stepIdx, slot); });
    auto requestPremium = [this] {
        offerController_->OpenOffer(PurchaseSystem::OpeningMethod::Yourself, "season_pass_popup");
    };
    subscriptions_ += pieces_.premiumRequestBtn->OnClick.Subscribe(requestPremium);
    subscriptions_ += pieces_.track->BonusBank().Button().OnClick.Subscribe(requestPremium);
    subscriptions_ += manager_->OnPremiumChanged.Subscribe([this] { RefreshPopupState(); });
    subscriptions_ +=
        manager_->OnStateChanged.Subscribe([this](SeasonPassStateType) { RefreshPopupState(); });
    // Its rewards have been paid by then.
    subscriptions_ += manager_->OnReset.Subscribe([this] { Close(); });
}

// ---- How it stands

void SeasonPassStatePopup::OnBeginOpen() {
    if (!manager_->IsFeatureEnabled()) return;
    manager_->SendStatePopupOpenAnalytics();
    RefreshPopupState();
    pieces_.track->Show();
    if (pieces_.track->IsAdOffered()) rewardedAds_->TellOffer(AdsKeys::Rewarded::SeasonPassSlot);
}

void SeasonPassStatePopup::RefreshPopupState() {
    const bool isPremium = manager_->State().isPremiumBought;
    const bool isOnSale = offerController_ && offerController_->IsOnSale();
    pieces_.premiumActivated->Object().SetActive(isPremium);
    pieces_.premiumRequestBtn->Object().SetActive(isOnSale);
    pieces_.track->BonusBank().Button().SetEnabled(isOnSale);
    Place(*pieces_.rewardTrackProgress).On(Spot::Top, {isPremium || isOnSale ? -170.0f : 0.0f, -234});
    RefreshProgress();
    RefreshBonusBankView();
    pieces_.track->RefreshSlots();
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
    SeasonPassBonusBankView& view = pieces_.track->BonusBank();
    view.SetTexts(TextOf(BonusBankHeader), TextOf(!isPremium   ? BonusBankBodyTextNeedPremium
                                                  : isComplete ? BonusBankBodyTextUnlocked
                                                               : BonusBankBodyTextWaitStages));
    view.SetRewardView(Track().GetBonusBankData().bottomProgressIconName);
    view.SetUnlocked(isComplete && isPremium);
    view.RefreshProgress(bank.GetRewardCount(), bank.GetTargetCount());
}

Task<> SeasonPassStatePopup::OpenInfoPopupAsync() {
    co_await popupService_->OpenAsync<SeasonPassInfoPopup>();
}

// ---- Taking rewards

void SeasonPassStatePopup::HandleSlotTap(int stepIdx, SeasonPassSlotView& slot) {
    pieces_.track->RefreshSlots(stepIdx);  // the border may still be on its way to it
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
    Vibrate(HapticType::Selection);
    PlaySound(SfxType::ClickUI);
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
        tip->Show(TextOf(AlreadyClaimedTooltip), target);
        return;
    }
    slot.ShakeLock(*times_);
    if (reward.haveContainer) {
        Economy::ShowRewards(*tip, reward, target);
    } else {
        tip->Show(TextOf(state == SlotViewState::LockedByProgress ? LockProgressTooltip
                         : state == SlotViewState::LockedByInApp  ? LockInAppTooltip
                                                                  : LockInAppAndProgressTooltip),
                  target);
    }
}

// ---- What was won since the last visit

// The points count from the beginning: a player who leaves early finds them there the next time.
Task<> SeasonPassStatePopup::PlayProgressAsync() {
    if (!manager_->IsFeatureEnabled()) co_return;
    auto progress = Track().PrepareProgress();
    const int before = Track().GetCurrentStepIdx(Points::Shown);
    manager_->ApplyScheduledCount();
    const int after = Track().GetCurrentStepIdx(Points::Shown);
    std::vector<RewardTrackStepData> steps = std::move(progress.main);
    std::erase_if(steps, [](const RewardTrackStepData& step) {
        return step.targetCountByConfig == 0;  // a gift that needs no points
    });
    const size_t bankBegin = steps.size();
    steps.insert(steps.end(), progress.bonusBank.begin(), progress.bonusBank.end());
    if (!steps.empty()) co_await FillBarAsync(std::move(steps), bankBegin);
    RefreshProgress();
    RefreshBonusBankView();
    if (after > before) co_await pieces_.track->MoveBorderAsync(before, after, *pieces_.stageIcon);
}

// The more steps, the faster each: the player wants to take what was reached.
Task<> SeasonPassStatePopup::FillBarAsync(std::vector<RewardTrackStepData> steps, size_t bankBegin) {
    constexpr float LongestTime = 1.2f;
    const bool isLastFull = steps.back().CanGiveReward();
    const auto count = static_cast<float>(steps.size());
    auto show = [this, bankBegin, steps = std::move(steps), next = size_t{0}](float filled) mutable {
        const size_t current = std::min(static_cast<size_t>(filled), steps.size() - 1);
        for (; next <= current; ++next) {
            if (next > 0) CelebrateStep();
            if (next < bankBegin) {
                const auto idx = static_cast<size_t>(steps[next].configIdx);
                pieces_.stageTxt->SetText(std::to_string(Track().Rewards()[idx].stepNumber));
            } else if (next == bankBegin) {
                RefreshProgress();  // the bank has a look of its own
            }
        }
        const RewardTrackStepData& step = steps[current];
        const auto from = static_cast<float>(step.collectedCountOnStart),
                   to = static_cast<float>(step.collectedCountOnEnd);
        const float points = std::lerp(from, to, filled - static_cast<float>(current));
        pieces_.progressBar->SetShare(points / static_cast<float>(step.targetCountByConfig));
        pieces_.progressBar->SetText(
            fmt::format("{}/{}", static_cast<int>(points), step.targetCountByConfig));
    };
    {
        const SoundLoop filling(SfxType::MissionSlotFly);
        Vibrate(HapticType::CExtraLight);
        co_await PlayOut(BroTween::Float(*this, std::move(show), 0, count,
                                         std::min(count * Style::Motion::BarTime, LongestTime)));
    }
    if (!isLastFull) co_return;
    CelebrateStep();
    co_await UnscaledSeconds(StepPulseTime);
}

void SeasonPassStatePopup::CelebrateStep() {
    if (pulse_.IsPlaying()) return;  // one is enough for steps that go by so fast
    static const Curve Pulse = Curve::Through({{0, 1}, {0.4f, 1.3f}, {1, 1}});
    Feel(SfxType::MissionClaim);
    pieces_.track->Sparkle(*pieces_.stageIcon);
    pulse_ = BroTween::ScaleByCurve(pieces_.stageIcon->GetTransform(), Vec3(1), StepPulseTime, Pulse)
                 .SetUpdate(true)
                 .Play();
}

SeasonPassStatePopup& BuildSeasonPassStatePopup(SceneObject& popup) {
    return popup.Add<SeasonPassStatePopup>(SeasonPassStatePopup::LayOut(popup));
}

}  // namespace Features::SeasonPass

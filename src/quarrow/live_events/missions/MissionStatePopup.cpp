#include "quarrow/live_events/missions/MissionStatePopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardTooltip.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/live_events/missions/MissionAnimationConfig.h"
#include "quarrow/live_events/missions/MissionInfoPopup.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Missions {

using namespace Engine;
using namespace Infrastructure;
using ChestState = MissionRewardChestView::State;
using ObjectState = MissionCharacterAnimation::ObjectState;
using SlotState = MissionStatePopupSlotView::State;

void MissionStatePopup::Construct(MissionManager& manager, PopupService& popupService,
                                  Economy::RewardVisualDataService& rewardVisuals,
                                  TooltipService& tooltipService, const Pool::PoolService& poolService,
                                  const Level::WarningService& warningService,
                                  const ConfigProvider& configProvider) {
    manager_ = &manager;
    popupService_ = &popupService;
    rewardVisuals_ = &rewardVisuals;
    tooltipService_ = &tooltipService;
    poolService_ = &poolService;
    warningService_ = &warningService;
    times_ = &configProvider.Get<MissionAnimationConfig>().StatePopupParams();
}

void MissionStatePopup::OnInitialize() {
    pieces_.timerText->Object().Add<EverySecond>(
        [this] { pieces_.timerText->SetText(TimeUtils::GetTimeStringForWidget(manager_->GetTimeRest())); });
    subscriptions_ += pieces_.tray->Info().OnClick.Subscribe([this] { Run(OpenInfoPopupAsync()); });
    subscriptions_ += pieces_.tabs->OnChosen.Subscribe([this](int) { ShowStage(true); });
    for (const auto& slot : pieces_.slots) {
        subscriptions_ += slot->Button().OnClick.Subscribe([this, &slot = *slot] { HandleSlotTap(slot); });
        subscriptions_ += slot->ClaimButton().OnClick.Subscribe([this, &slot = *slot] { Claim(slot); });
    }
    // What it shows is gone with its event.
    subscriptions_ += manager_->OnReset.Subscribe([this] { Close(); });
    AddChests();
}

void MissionStatePopup::AddChests() {
    const auto& rewards = manager_->GetRewardController().Rewards();
    for (int i = 0; i < static_cast<int>(rewards.size()); ++i) {
        auto& chest = AddMissionChest(*pieces_.chests, rewards[static_cast<size_t>(i)].targetCount);
        Place(chest).On({(static_cast<float>(i) + 0.5f) / static_cast<float>(rewards.size()), 0.5f});
        subscriptions_ += chest.OpenButton().OnClick.Subscribe([this, i] { OpenChest(i); });
        subscriptions_ += chest.Button().OnClick.Subscribe([this, i, &chest] {
            const auto& row = manager_->GetRewardController().Rewards()[static_cast<size_t>(i)];
            if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue))
                Economy::ShowRewards(*tip, rewardVisuals_->GetContainerData(row.rewardJson),
                                     chest.TooltipRect());
        });
        chests_.push_back(&chest);
    }
}

// ---- How it stands

void MissionStatePopup::OnBeginOpen() {
    pieces_.tray->SkipEntrance();  // the rows come in below
    const MissionCycleItemData* cycle = manager_->CurrentCycle();
    if (!cycle) return;
    pieces_.tray->Title().SetText(TextOf(cycle->eventNameKey));
    pieces_.currencyIcon->SetPicture(cycle->mainIconName);
    pieces_.tabs->Choose(manager_->GetUnlockedStageNumber() - 1);
    ShowStage(true);
    const MissionRewardController& chests = manager_->GetRewardController();
    const int points = shownPoints_ = chests.GetCurrentProgress();
    RefreshChests(false);
    RefreshProgress(points, chests.GetMaxProgress());
    const bool isOver = !chests.Rewards().empty() && points >= chests.Rewards().back().targetCount;
    pieces_.character->UpdateCharacterObject(isOver                                ? ObjectState::Destroyed
                                             : manager_->HasProgressToNextReward() ? ObjectState::LowerHalf
                                                                                   : ObjectState::Whole);
    manager_->Analytics().SendStatePopupFirstOpen();
}

void MissionStatePopup::ShowStage(bool isAnimated) {
    const auto missions = manager_->Stages().OfStage(pieces_.tabs->Chosen() + 1);
    const std::string trackIcon = manager_->GetMissionRewardTrackIcon();
    for (size_t i = 0; i < pieces_.slots.size(); ++i) {
        SlotView& slot = *pieces_.slots[i];
        slot.Object().SetActive(i < missions.size());
        if (i >= missions.size()) continue;
        const Mission& mission = missions[i];
        const SlotState state = mission.stageNumber > manager_->GetUnlockedStageNumber() ? SlotState::Locked
                                : manager_->IsSlotClaimed(mission) ? SlotState::RewardClaimed
                                : mission.IsCompleted()            ? SlotState::Completed
                                                                   : SlotState::Progress;
        const bool isOfTrack = mission.data.type == MissionType::WinRewardTrack && !trackIcon.empty();
        slot.Refresh({mission, state, isOfTrack ? trackIcon : mission.data.iconId,
                      pieces_.currencyIcon->PictureName()});
        if (isAnimated) slot.PlayOpen(static_cast<int>(i), *times_);
    }
}

void MissionStatePopup::RefreshProgress(int current, int max) {
    pieces_.progressSlider->SetShare(static_cast<float>(current) / static_cast<float>(std::max(max, 1)));
    pieces_.progressSlider->SetText(fmt::format("{}/{}", current, max));
}

void MissionStatePopup::RefreshChests(bool isAnimated) {
    const MissionRewardController& rewards = manager_->GetRewardController();
    for (int i = 0; i < static_cast<int>(chests_.size()); ++i) {
        MissionRewardChestView& chest = *chests_[static_cast<size_t>(i)];
        const bool isReached = rewards.Rewards()[static_cast<size_t>(i)].targetCount <= shownPoints_;
        const ChestState state = rewards.IsRewardClaimed(i) ? ChestState::Claimed
                                 : isReached                ? ChestState::Unclaimed
                                                            : ChestState::Progress;
        const bool isChanged = chest.GetState() != state;
        chest.UpdateState(state);
        if (!isAnimated || !isChanged) continue;
        chest.PlayTransition(*times_);
        poolService_->Get<Pool::ParticlesPool>().Play(Pool::PoolableParticleType::WinStreakSplash,
                                                      chest.GetTransform().Position());
        Feel(SfxType::LockerOpen);
    }
}

// ---- Taps that only tell

Task<> MissionStatePopup::OpenInfoPopupAsync() {
    co_await popupService_->OpenAsync<MissionInfoPopup>();
}

void MissionStatePopup::ShowTooltip(std::string text, const RectTransform& target) const {
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue))
        tip->Show(std::move(text), target);
}

void MissionStatePopup::HandleSlotTap(SlotView& slot) {
    switch (slot.GetState()) {
        case SlotState::Progress:
            slot.PlayBounce(*times_);
            return ShowTooltip(slot.DescriptionTooltipText(), slot.IconRect());
        case SlotState::Locked:
            slot.PlayLocked();
            return ShowTooltip(TextOf(LocKeys::Missions::MissionStatePopupLockedTooltip), slot.LockRect());
        case SlotState::RewardClaimed:
            slot.PlayBounce(*times_);
            return warningService_->ShowAlert(
                TextOf(LocKeys::Missions::MissionStatePopupMissionCollectedText),
                Pool::FloatingTextType::MissionsCompletedText, Vec2(slot.GetTransform().Position()), false);
        case SlotState::Completed:
            return Claim(slot);
    }
}

// ---- Ticking off a mission

void MissionStatePopup::Claim(SlotView& slot) {
    const MissionRewardController& chests = manager_->GetRewardController();
    const int from = chests.GetCurrentProgress(), max = chests.GetMaxProgress();
    const int stage = manager_->GetUnlockedStageNumber();
    if (!manager_->SetSlotClaimed(slot.StageNumber(), slot.MissionIndex())) return;
    const int to = chests.GetCurrentProgress(), newMax = chests.GetMaxProgress();
    const bool isPassed = newMax > max;
    manager_->SetProgressToNextReward(!isPassed);
    if (isPassed) {
        progressQueue_.push_back({from, max, max, CharacterAction::DestroyObjectReappear});
        progressQueue_.push_back({0, to, newMax, CharacterAction::None});
    } else {
        const bool isReached = from < max && to >= max;
        progressQueue_.push_back(
            {from, to, max, isReached ? CharacterAction::DestroyObjectComplete : CharacterAction::Work});
    }
    Feel(SfxType::MissionClaim);
    Run(FlyPointsAsync(Vec2(slot.ClaimButton().GetTransform().Position()),
                       manager_->GetUnlockedStageNumber() > stage));
    ShowStage(false);
    slot.PlayBounce(*times_);
}

Task<> MissionStatePopup::FlyPointsAsync(Vec2 start, bool opensStage) {
    constexpr int Count = 4;
    const Vec2 bar(pieces_.currencyIcon->GetTransform().Position());
    for (int i = 0; i < Count; ++i) {
        co_await UnscaledSeconds(times_->completeRewardFlightInterval);
        auto* icon =
            poolService_->Get<Pool::FloatingIconPool>().TryGetItem(Pool::FloatingIconType::MissionCurrency);
        if (!icon) continue;
        Feel(SfxType::MissionSlotFly);
        icon->SetParent(Object());  // and closes with it
        icon->ShowAndFly(pieces_.currencyIcon->PictureName(), start, bar);
        icon->SetOnCompleteCallback(*this, [this, bar] {
            Feel(SfxType::MissionBarImpact);
            auto* sparks = poolService_->Get<Pool::ParticlesPool>().TryGetItem(
                Pool::PoolableParticleType::FreePaidOfferSparks);
            if (!sparks) return;
            sparks->SetParent(Object());
            sparks->GetTransform().SetPosition({bar, 0});
        });
    }
    // The first has arrived by now.
    Run(PlayProgressAsync());
    co_await UnscaledSeconds(Style::Motion::FlyTime);
    if (opensStage) ShowOpenedStage();
}

// Its padlocks drop out of the screen.
void MissionStatePopup::ShowOpenedStage() {
    constexpr Vec2 Fall{0, -2000};
    pieces_.tabs->Choose(manager_->GetUnlockedStageNumber() - 1);
    Feel(SfxType::LockerOpen);
    auto& icons = poolService_->Get<Pool::FloatingIconPool>();
    for (const auto& slot : pieces_.slots) {
        if (!slot->Object().IsActive()) continue;
        auto* lock = icons.TryGetItem(Pool::FloatingIconType::FreePaidOfferSlotLock);
        if (!lock) continue;
        lock->SetParent(Object());
        lock->ShowAndFly({}, slot->LockRect(), Fall);
    }
}

Task<> MissionStatePopup::PlayProgressAsync() {
    if (std::exchange(isFilling_, true)) co_return;
    while (!progressQueue_.empty()) {
        const ProgressStep step = progressQueue_.front();
        progressQueue_.pop_front();
        PlayCharacter(step.action);
        RefreshProgress(step.from, step.max);
        const float share = static_cast<float>(step.to) / static_cast<float>(std::max(step.max, 1));
        auto write = [this, max = step.max](int points) {
            pieces_.progressSlider->SetText(fmt::format("{}/{}", points, max));
        };
        const float time = Style::Motion::BarTime;
        co_await BroTween::Sequence()
            .SetUpdate(true)
            .Append(BroTween::SliderMove(pieces_.progressSlider->Value(), std::min(share, 1.0f), time))
            .Insert(0, BroTween::Int(*this, write, step.from, step.to, time))
            .Play()
            .ToAwaitable(BroTweenCancelBehaviour::Kill, {});
        RefreshProgress(step.to, step.max);
        shownPoints_ = std::max(shownPoints_, step.to);
        RefreshChests(true);
    }
    isFilling_ = false;
}

void MissionStatePopup::PlayCharacter(CharacterAction action) {
    if (action == CharacterAction::None) return;
    if (action == CharacterAction::Work) return pieces_.character->PlayCharacterWorkAnimation(*times_);
    pieces_.character->PlayCharacterObjectDestroyAnimation(action == CharacterAction::DestroyObjectReappear,
                                                           *times_);
}

// ---- Opening a chest

void MissionStatePopup::OpenChest(int idx) {
    MissionRewardController& rewards = manager_->GetRewardController();
    if (!rewards.ClaimReward(idx)) return;
    Run(rewardVisuals_->PlayFloatingIconsAsync(
        rewardVisuals_->GetContainerData(rewards.Rewards()[static_cast<size_t>(idx)].rewardJson),
        Vec2(chests_[static_cast<size_t>(idx)]->GetTransform().Position()), {}));
    RefreshChests(true);
    ShowStage(false);  // its coins count as earned
}

MissionStatePopup& BuildMissionStatePopup(SceneObject& popup) {
    return popup.Add<MissionStatePopup>(MissionStatePopup::LayOut(popup));
}

}  // namespace Features::Missions

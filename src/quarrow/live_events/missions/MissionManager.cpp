#include "quarrow/live_events/missions/MissionManager.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/RowOfDay.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Missions {

using Engine::DateTime;
using Infrastructure::TimeCycleType;
namespace TimeUtils = Infrastructure::TimeUtils;
using enum MissionsStateType;

MissionManager::MissionManager(
    const Infrastructure::ConfigProvider& configProvider,
    Infrastructure::TimeCyclesService& timeCyclesService, Infrastructure::DateTimeService& dateTimeService,
    Events::LevelFinishEvent& levelFinishEvent, Economy::Wallet& wallet, Level::LevelService& levelService,
    Economy::RewardApplyController& rewardApplyController, Economy::UnseenRewards& unseenRewards,
    RewardTrack::RewardTrackStateController* rewardTrack, Infrastructure::AnalyticSender& analytics,
    const Social::AnalyticsContextCreator& context, const Infrastructure::AppTimeTracker& appTimeTracker)
    : config_(configProvider.Get<MissionConfig>()),
      timeCyclesService_(timeCyclesService),
      dateTimeService_(dateTimeService),
      levelFinishEvent_(levelFinishEvent),
      wallet_(wallet),
      levelService_(levelService),
      unseenRewards_(unseenRewards),
      rewardTrack_(rewardTrack),
      rewardController_(config_, stages_, rewardApplyController),
      analytics_(analytics, context, appTimeTracker, stages_, rewardController_) {}

void MissionManager::Load(Infrastructure::Progress& progress) {
    saveState_ = &progress.gameState.missionState.Open<MissionSaveState>();
    rewardController_.SetState(*saveState_);
    analytics_.SetState(*saveState_);
}

void MissionManager::Initialize() {
    if (!IsFeatureEnabled()) return;
    InitCurrentState();
    if (IsUnlocked()) return ListenToGame();
    unlock_ = levelService_.OnLevelIncremented.Subscribe([this] {
        if (!IsUnlocked()) return;
        unlock_.Dispose();
        InitCurrentState();
        ListenToGame();
    });
}

void MissionManager::Deinitialize() {
    unlock_.Dispose();
    subscriptions_.Clear();
    scheduledEvents_.clear();
    stages_.Clear();
}

// ---- How it stands

bool MissionManager::IsUnlocked() const {
    return levelService_.CurrentLevelNumber() >= GetUnlockLevel();
}
bool MissionManager::CanShowWidget() const {
    return currentCycle_ && levelService_.CurrentLevelNumber() >= config_.Feature().showWidgetLevel;
}
double MissionManager::GetTimeRest() const {
    return std::max(saveState_->endDate - dateTimeService_.TryGetServerTime().now, 0.0);
}
std::string MissionManager::GetMissionRewardTrackIcon() const {
    return rewardTrack_ ? config_.GetRewardTrackIcon(rewardTrack_->GetCurrentTargetConfig().item) : "";
}
bool MissionManager::IsSlotClaimed(const Mission& mission) const {
    return saveState_->IsSlotClaimed(mission.stageNumber, mission.missionIndex);
}
bool MissionManager::HasUnclaimedMission() const {
    return std::ranges::any_of(stages_.All(), [this](const Mission& mission) {
        return mission.IsCompleted() && !IsSlotClaimed(mission);
    });
}

// ---- One event after another

std::optional<MissionManager::Window> MissionManager::FindWindow(DateTime endOfDay) const {
    const auto [cycle, endDate] = Infrastructure::FindRowOfDay(config_.Cycles(), endOfDay.AddDays(-1));
    return cycle ? std::optional(Window{*cycle, endDate}) : std::nullopt;
}

// What the device's clock did while it was ahead.
void MissionManager::CorrectEnd() {
    DateTime& end = saveState_->endDate;
    if (!dateTimeService_.IsSurelyAhead(end)) return;
    // An event further off than a week ends on the same weekday.
    end = end.AddDays(-7 * static_cast<int>(GetTimeRest() / (7 * 86400.0)));
    if (IsFinishedTimeState()) SetState(InProgress);
}

void MissionManager::InitCurrentState() {
    const bool wasThere = currentCycle_.has_value();
    CorrectEnd();
    const Infrastructure::ITimeCycleReadable* day =
        timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Daily);
    const auto today = day ? FindWindow(day->NextResetDate()) : std::nullopt;
    const bool isNew = today && IsUnlocked() && saveState_->endDate < today->endDate &&
                       dateTimeService_.TryGetServerTime().now < today->endDate;
    if (isNew && saveState_->currentState == None) return BeginCycle(*today);

    // An event that has begun stays as it is until it is closed, even when its time is over.
    const auto shown = saveState_->currentState == None ? today : FindWindow(saveState_->endDate);
    if (shown) LoadCycle(*shown);
    UpdateUnlockedStageNumber();
    if (isNew && saveState_->currentState == InProgress) {
        analytics_.SendFinished();
        SetState(FinishedTime);
    }
    if (!today && !IsFinishedTimeState()) currentCycle_.reset();
    if (currentCycle_.has_value() != wasThere) OnChangeState.Raise();
}

void MissionManager::BeginCycle(const Window& window) {
    saveState_->Reset();
    saveState_->endDate = window.endDate;
    saveState_->currentState = InProgress;
    scheduledEvents_.clear();
    LoadCycle(window);
    analytics_.SendAvailable();
    UpdateUnlockedStageNumber();
    OnReset.Raise();
}

void MissionManager::LoadCycle(const Window& window) {
    currentCycle_ = window.cycle;
    const DateTime end = window.endDate;
    analytics_.SetCycleId(
        TimeUtils::GetDayOfWeekBeforeOrEqual(end, window.cycle.startDay, end.Hour(), end.Minute(), 0)
            .ToIso8601()
            .substr(0, 10));
    stages_.Load(config_, window.cycle.startDay, saveState_->goalStates);
}

void MissionManager::StartNextCycle() {
    if (!IsFeatureEnabled() || !IsFinishedTimeState()) return;
    const std::string eventName = currentCycle_ ? currentCycle_->eventNameKey : "";
    auto rewards = rewardController_.ForceApplyAllUnclaimedRewards();
    SetState(None);
    InitCurrentState();
    unseenRewards_.Add({.rewards = std::move(rewards),
                        .header = std::string(Infrastructure::LocKeys::Missions::RewardPopupHeader),
                        .headerValue = eventName,
                        .body = std::string(Infrastructure::LocKeys::Missions::RewardPopupBody)});
}

void MissionManager::SetState(MissionsStateType state) {
    saveState_->currentState = state;
    OnChangeState.Raise();
}

void MissionManager::UpdateUnlockedStageNumber() {
    auto isClaimed = [this](const Mission& mission) { return IsSlotClaimed(mission); };
    auto isCompleted = [&](int stage) {
        const auto missions = stages_.OfStage(stage);
        return !missions.empty() && std::ranges::all_of(missions, isClaimed);
    };
    unlockedStageNumber_ = 1;
    while (unlockedStageNumber_ < MissionStages::StagesMax && isCompleted(unlockedStageNumber_))
        ++unlockedStageNumber_;
    if (saveState_->currentState == InProgress) analytics_.SendStageAvailable(unlockedStageNumber_);
}

// ---- What counts

void MissionManager::ListenToGame() {
    subscriptions_ += levelFinishEvent_.Subscribe([this] {
        if (levelFinishEvent_.isWin) CountWonLevel();
    });
    subscriptions_ += wallet_.OnChange.Subscribe([this](const Economy::Transaction& transaction) {
        if (transaction.action == Economy::TransactionType::Add &&
            transaction.currency == Economy::CurrencyType::Coins)
            TrackProgress(MissionType::EarnGold, transaction.amount);
    });
    if (rewardTrack_) {
        subscriptions_ +=
            rewardTrack_->OnRewardGiven.Subscribe([this] { TrackProgress(MissionType::WinRewardTrack, 1); });
    }
    subscriptions_ += stages_.OnMissionCompleted.Subscribe(
        [this](const MissionCompletedEvent& completed) { HandleMissionCompleted(completed); });
    subscriptions_ += rewardController_.OnRewardApplied.Subscribe(
        [this](int idx, bool isManualTap) { analytics_.SendRewardClaimed(idx, isManualTap); });
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType cycle) {
        if (cycle == TimeCycleType::Daily) InitCurrentState();
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { InitCurrentState(); });
}

void MissionManager::CountWonLevel() {
    using enum Level::LevelDifficulty;
    switch (levelFinishEvent_.difficulty) {
        case Hard:
            TrackProgress(MissionType::WinHardLevels, 1);
            break;
        case VeryHard:
            TrackProgress(MissionType::WinVeryHardLevels, 1);
            break;
        case Insane:
            TrackProgress(MissionType::WinInsaneLevels, 1);
            break;
        case Default:
            break;
    }
    TrackProgress(MissionType::WinLevelsNoDeath, 1);
    if (levelFinishEvent_.loseCount == 0) TrackProgress(MissionType::WinLevelsFirstTry, 1);
}

void MissionManager::TrackProgress(MissionType type, int amount) {
    if (amount <= 0) return;
    auto& goals = saveState_->goalStates;
    auto goal = std::ranges::find(goals, type, &GoalState::missionType);
    if (goal == goals.end()) goal = goals.insert(goals.end(), {type, 0});
    constexpr int32_t Max = std::numeric_limits<int32_t>::max();
    goal->currentState += std::min(amount, Max - goal->currentState);
    stages_.TrackProgress(type, amount);
}

void MissionManager::HandleMissionCompleted(const MissionCompletedEvent& completed) {
    analytics_.SendMissionCompleted(completed.mission);
    if (completed.mission.stageNumber > unlockedStageNumber_) return;
    scheduledEvents_.push_back(completed);
    OnMissionScheduled.Raise();
}

std::optional<MissionCompletedEvent> MissionManager::TakeScheduled() {
    if (scheduledEvents_.empty()) return {};
    MissionCompletedEvent first = std::move(scheduledEvents_.front());
    scheduledEvents_.erase(scheduledEvents_.begin());
    return first;
}

bool MissionManager::SetSlotClaimed(int stageNumber, int missionIndex) {
    const auto missions = stages_.OfStage(stageNumber);
    auto mission = std::ranges::find(missions, missionIndex, &Mission::missionIndex);
    if (mission == missions.end() || stageNumber > unlockedStageNumber_ || !mission->IsCompleted() ||
        IsSlotClaimed(*mission))
        return false;
    saveState_->GetOrAddSlotState(stageNumber, missionIndex).isClaimed = 1;
    analytics_.SendMissionClaimed(*mission);
    analytics_.SendRewardsAvailable();
    UpdateUnlockedStageNumber();
    return true;
}

}  // namespace Features::Missions

#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"

#include "engine/base/Random.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/wallet/Reason.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::LavaQuest {

using Engine::DateTime;
using Infrastructure::TimeCycleType;

namespace {

constexpr std::string_view AnalyticsTag = "lava_quest";

}  // namespace

LavaQuestStateController::LavaQuestStateController(
    const Infrastructure::ConfigProvider& configProvider, Infrastructure::DateTimeService& dateTimeService,
    Infrastructure::TimeCyclesService& timeCyclesService, const Level::LevelService& levelService,
    Events::LevelStartedEvent& levelStartedEvent, Economy::RewardApplyController& rewardApplyController,
    const Economy::RewardVisualDataService& rewardVisualDataService,
    const Level::LevelSessionStateService& levelSessionStateService,
    Infrastructure::AnalyticSender& analytics, Engine::Random& random)
    : config_(configProvider.Get<LavaQuestConfig>()),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService),
      levelService_(levelService),
      levelStartedEvent_(levelStartedEvent),
      rewardApplyController_(rewardApplyController),
      rewardVisualDataService_(rewardVisualDataService),
      levelSessionStateService_(levelSessionStateService),
      analytics_(analytics),
      random_(random) {}

void LavaQuestStateController::Load(Infrastructure::Progress& progress) {
    state_ = &progress.gameState.lavaQuest.Open<LavaQuestState>();
}

void LavaQuestStateController::Initialize() {
    if (isInit_ || !config_.Feature().isFeatureEnabled) return;
    isInit_ = true;
    // A level that was lost without an event, as when the game was closed in it.
    if (IsStartedState() && state_->levelBeginCount > 0 &&
        levelSessionStateService_.IsGameLevelLost(state_->startedLevelNumber)) {
        state_->scheduledAction = LQScheduledAction::LevelLoose;
        state_->levelBeginCount = 0;
    }
    InitCurrentState();
    subscriptions_ += levelStartedEvent_.Subscribe([this] { OnLevelStarted(); });
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType cycle) {
        if (cycle == TimeCycleType::Daily) InitCurrentState();
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { HealDates(); });
}

void LavaQuestStateController::Deinitialize() {
    subscriptions_.Clear();
    isInit_ = false;
}

// ---- How it stands

// A run that has begun is played to its end, even if the table asks for a higher level by now.
bool LavaQuestStateController::IsUnlocked() const {
    return levelService_.CurrentLevelNumber() >= UnlockLevel() || IsStartedState() ||
           CurrentState() == LQStateType::FinishedInRuntime;
}
bool LavaQuestStateController::CanShowWidget() const {
    return levelService_.CurrentLevelNumber() >= config_.Feature().showWidgetLevel;
}
DateTime LavaQuestStateController::Now() const {
    return dateTimeService_.TryGetServerTime().now;
}

float LavaQuestStateController::TimeRest() const {
    return std::max(static_cast<float>(state_->endDate - Now()), 0.0f);
}

int LavaQuestStateController::GetPlayersFakeCount(int stepIdx) const {
    const auto& counts = state_->playersFakeCounts;
    if (counts.empty()) return 0;
    return counts[static_cast<size_t>(std::clamp(stepIdx, 0, static_cast<int>(counts.size()) - 1))];
}

int LavaQuestStateController::GetDividedByPlayersAmount(int rewardAmount, int rivals) {
    return (rewardAmount + rivals) / (rivals + 1);
}

bool LavaQuestStateController::IsWon() const {
    return state_->scheduledAction == LQScheduledAction::LevelWin && CurrentStepIdx() + 1 >= MaxStepIdx();
}

bool LavaQuestStateController::IsInvitationDue() const {
    return IsFeatureEnabled() && IsUnlocked() && CurrentState() == LQStateType::ReadyStart &&
           lastInvitation_ != state_->readyStartTimes;
}

// ---- One run after another

void LavaQuestStateController::InitCurrentState() {
    if (!IsFeatureEnabled()) return;
    const DateTime now = Now();
    HealDates();
    LoadChain();
    if (const auto reset = FindReset(now)) {
        SetReadyStartState(now, *reset);
        return;
    }
    if (state_->playersFakeCounts.size() != steps_.size()) DrawPlayers();
}

// What the device's clock did while it was wrong: it ended runs, and set dates that would hold the quest for
// years. Dates up to a day too late stay: the table may have become stricter during a run.
void LavaQuestStateController::HealDates() {
    const auto [now, isTrusted] = dateTimeService_.TryGetServerTime();
    if (!isTrusted) return;
    constexpr double Day = 86400;
    const int longest = std::max(config_.Feature().durationSec, config_.Feature().loseCdSec);
    if (state_->endDate - now > longest + Day) state_->endDate = now.AddSeconds(longest);
    if (const auto* day = timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Daily))
        dateTimeService_.Limit(state_->nextDailyReset, day->NextResetDate());
    if (CurrentState() == LQStateType::FinishedInRuntime && dateTimeService_.IsSurelyAhead(state_->endDate))
        SetState(LQStateType::Started);
}

std::optional<LavaQuestStateController::Reset> LavaQuestStateController::FindReset(DateTime now) const {
    if (!IsUnlocked() || IsWon()) return {};
    const Infrastructure::ITimeCycleReadable* day =
        timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Daily);
    if (!day) return {};
    const Reset reset{day->NextResetDate(), now >= state_->nextDailyReset};
    // The day is over, but the cycle has not noticed yet.
    if (reset.isNewDay && reset.nextDailyReset <= state_->nextDailyReset) return {};
    const bool isNextChain = CurrentState() == LQStateType::Complete && reset.isNewDay;
    const bool isOver = CurrentState() != LQStateType::ReadyStart && now >= state_->endDate;
    return isNextChain || isOver ? std::optional(reset) : std::nullopt;
}

void LavaQuestStateController::SetReadyStartState(DateTime now, const Reset& reset) {
    if (reset.isNewDay && ++state_->chainIdx >= static_cast<int>(config_.Chain().size()))
        state_->chainIdx = 0;
    state_->stepIndex = 0;
    state_->nextDailyReset = reset.nextDailyReset;
    ++state_->readyStartTimes;
    state_->endDate = now;
    state_->scheduledAction = LQScheduledAction::None;
    state_->levelBeginCount = 0;
    LoadChain();
    DrawPlayers();
    SetState(LQStateType::ReadyStart);
}

void LavaQuestStateController::LoadChain() {
    const auto& chains = config_.Chain();
    if (state_->chainIdx < 0) return;
    const int chainId = chains[std::min(static_cast<size_t>(state_->chainIdx), chains.size() - 1)].id;
    steps_ = config_.GetSteps(chainId);
    // The table may have become shorter since.
    state_->stepIndex = std::min(state_->stepIndex, MaxStepIdx());
    const LavaQuestRewardData& row = *config_.FindReward(chainId);
    billboardRewardIcon_ = row.billboardRewardIcon;
    reward_ = Economy::RewardUtils::ConvertFromJson(row.rewardJson).value_or(Economy::ComplexReward());
    rewardVisual_ =
        rewardVisualDataService_.GetFirstRewardVisualData(reward_).value_or(Economy::RewardItemVisualData());
}

void LavaQuestStateController::DrawPlayers() {
    state_->playersFakeCounts.clear();
    for (const LavaQuestStepData& step : steps_)
        state_->playersFakeCounts.push_back(random_.Range(step.minPlayers, step.maxPlayers + 1));
}

void LavaQuestStateController::SetState(LQStateType state) {
    if (std::exchange(state_->currentState, state) == state) return;
    OnChangeState.Raise();
    const bool isReady = state == LQStateType::ReadyStart;
    if (!isReady && state != LQStateType::Started) return;
    analytics_.SendEvent(
        isReady ? "lava_quest_available" : "lava_quest_opened",
        {.tag = std::to_string(levelService_.CurrentLevelNumber()), .number1 = state_->readyStartTimes});
}

void LavaQuestStateController::StartWaiting(LQStateType state, int seconds) {
    state_->endDate = Now().AddSeconds(seconds);
    SetState(state);
}

void LavaQuestStateController::SetStartedState() {
    if (CurrentState() == LQStateType::ReadyStart)
        StartWaiting(LQStateType::Started, config_.Feature().durationSec);
}

void LavaQuestStateController::SetReadyToStart() {
    if (CurrentState() == LQStateType::FinishedInRuntime) InitCurrentState();
}

void LavaQuestStateController::Tick() {
    // A run that is over waits until the player has seen it.
    if (!IsFeatureEnabled() || CurrentState() == LQStateType::FinishedInRuntime ||
        dateTimeService_.IsTimeOnItsWay())
        return;
    const DateTime now = Now();
    const auto reset = FindReset(now);
    if (!reset) return;
    if (IsStartedState() && CurrentStepIdx() < MaxStepIdx()) {
        SetState(LQStateType::FinishedInRuntime);
    } else {
        SetReadyStartState(now, *reset);
    }
}

// ---- What levels bring

void LavaQuestStateController::OnLevelStarted() {
    if (!IsStartedState()) return;
    const int level = levelStartedEvent_.LevelNumber();
    if (state_->startedLevelNumber < level) state_->levelBeginCount = 0;
    ++state_->levelBeginCount;
    state_->startedLevelNumber = level;
    analytics_.TrackLevelExtra("LevelExtraStarted", level, 0, state_->stepIndex, AnalyticsTag);
}

void LavaQuestStateController::ScheduleActionWin() {
    if (!IsFeatureEnabled() || !IsStartedState() || IsWon()) return;
    state_->levelBeginCount = 0;
    state_->scheduledAction = LQScheduledAction::LevelWin;
    if (state_->stepIndex + 1 >= MaxStepIdx()) ApplyReward();
    analytics_.TrackLevelExtra("LevelExtraCompleted", state_->startedLevelNumber, state_->stepIndex, 0,
                               AnalyticsTag);
}

void LavaQuestStateController::ScheduleActionLose() {
    if (IsFeatureEnabled() && IsStartedState()) state_->scheduledAction = LQScheduledAction::LevelLoose;
}

void LavaQuestStateController::ApplyScheduledAction() {
    if (!IsFeatureEnabled()) return;
    const LQScheduledAction action = std::exchange(state_->scheduledAction, LQScheduledAction::None);
    if (action == LQScheduledAction::None) return;
    if (action == LQScheduledAction::LevelLoose) {
        StartWaiting(LQStateType::LooseCooldown, config_.Feature().loseCdSec);
        analytics_.TrackLevelExtra("LevelExtraFailed", state_->startedLevelNumber, state_->stepIndex, 0,
                                   AnalyticsTag);
    } else {
        ++state_->stepIndex;
    }
    OnChangeProgress.Raise();
    if (state_->stepIndex >= MaxStepIdx()) {
        SetState(LQStateType::Complete);
        InitCurrentState();
    }
}

void LavaQuestStateController::ApplyReward() const {
    Economy::ComplexReward share = reward_;
    const int rivals = GetPlayersFakeCount(static_cast<int>(steps_.size()) - 1);
    for (Economy::CurrencyOfferReward& currency : share.currencyOfferRewards)
        currency.amount = GetDividedByPlayersAmount(currency.amount, rivals);
    rewardApplyController_.ApplyComplexReward(share, Economy::Reason::In::LavaQuest);
}

}  // namespace Features::LavaQuest

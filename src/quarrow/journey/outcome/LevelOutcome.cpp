#include "quarrow/journey/outcome/LevelOutcome.h"

#include "engine/container/Scope.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/lifecycle/With.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/journey/outcome/LevelReward.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Infrastructure;
using enum LevelStage;
using Economy::CurrencyType;
using LavaQuest::LavaQuestEventPopupController;
using LavaQuest::LavaQuestStateController;
using RewardTrack::RewardTrackCollectController;
using WinStreak::WinStreakStateController;

namespace {
// Seconds that may pass between the end of a level and what shows it.
constexpr float LongestSilence = 5;
}  // namespace

template <class T>
T& LevelOutcome::Get() const {
    return services_.Resolve<T>();
}

// ---- What follows, in this order

void LevelOutcome::BookWin() const {
    struct Reward {
        int coins = 0, treatMultiplier = 1, difficultyMultiplier = 1;
    };
    auto& levels = Get<LevelService>();
    const int losses = levels.CurrentLevelLoseCount();
    const int eatenTreats =
        With<RewardTrackCollectController>(services_, [](auto& treats) { return treats.CollectedCount(); });

    // It counts for the events that run by now, wherever the player was when the last ones ended.
    With<SeasonPass::SeasonPassManager>(services_, [](auto& season) { season.ResetToProgressState(); });
    With<Missions::MissionManager>(services_, [](auto& missions) { missions.StartNextCycle(); });

    levels.ScheduleIncrement();
    With<WinStreakStateController>(services_, [](auto& streak) { streak.HandleWin(); });
    const Reward reward = With<LevelReward>(services_, [](auto& level) {
        return Reward{level.Coins(), level.TreatMultiplier(), level.DifficultyMultiplier()};
    });
    Get<Economy::Wallet>().Increase(CurrencyType::Coins, reward.coins, Economy::Reason::In::LevelComplete,
                                    false, true);
    Get<Economy::CurrencyHudFxService>().Schedule(CurrencyType::Coins, reward.coins);
    const int countedTreats = With<RewardTrackCollectController>(
        services_, [&](auto& treats) { return treats.GetMultipliedCollectedItems(reward.treatMultiplier); });
    Get<Events::LevelFinishEvent>().ExecuteWithWin(
        levels.GetCurrentLevelId(), levels.CurrentLevelNumber(), eatenTreats, countedTreats,
        WinStreak::RewardMultiplier(services_.TryResolve<WinStreakStateController>()),
        reward.difficultyMultiplier, levels.GetCurrentLevelData().difficulty, losses);
    Get<SuperSpeed::SuperSpeedController>().HandleLevelFinish(true);
    Get<ProgressSaver>().Save();
}

void LevelOutcome::BookLoss(LoseReason reason) const {
    const auto& levels = Get<LevelService>();

    Get<Events::LevelFinishEvent>().ExecuteWithFail(levels.GetCurrentLevelId(), levels.CurrentLevelNumber(),
                                                    reason, levels.GetCurrentLevelData().difficulty,
                                                    levels.CurrentLevelLoseCount());
    Get<SuperSpeed::SuperSpeedController>().HandleLevelFinish(false);
    Get<Economy::LifeController>().LoseLife();
    With<LavaQuestStateController>(services_, [](auto& quest) { quest.ScheduleActionLose(); });
    Get<ProgressSaver>().Save();
}

Engine::Task<> LevelOutcome::ShowLavaQuestAsync() {
    return WithAsync<LavaQuestEventPopupController>(
        services_, [](auto& quest) { return quest.PlayScheduledActionAsync(); }, {});
}

Engine::Task<> LevelOutcome::ShowLossAsync() {
    co_await ShowLavaQuestAsync();
    co_await TellAsync(OnLost);
}

Engine::Task<> LevelOutcome::TellAsync(const Engine::Event<>& end) {
    bool isShown = false;
    Engine::Subscription popups = Get<PopupService>().OnChangeState.Subscribe(
        [&isShown](PopupBase&, PopupState state) { isShown |= state == PopupState::BeginOpen; });
    end.Raise();
    co_await Engine::UnscaledSeconds(LongestSilence);
    if (isShown) co_return;
    Engine::Log::Error("[Level] nothing shows how the level ended, so the next scene comes");
    GoOn();
}

Engine::Task<> LevelOutcome::GoOnAsync() {
    co_await ShowLavaQuestAsync();
    co_await Get<LevelService>().ApplyScheduledAsync({});
    Get<SceneLoadController>().LoadNextScene();
}

// ---- The steps

void LevelOutcome::Initialize() {
    const auto& session = Get<LevelSessionStateService>();
    isLeaving_ = false;
    SetStage(!session.IsGameLevelInProcess()                                ? Waiting
             : session.CurrentState() == SessionStateType::PendingResurrect ? Dying
             : Get<LevelTaskManager>().GetCurrentTasks().empty()            ? Eaten
                                                                            : Playing);
    subscriptions_ += Get<Events::LevelStartedEvent>().Subscribe([this] {
        if (stage_ == Waiting) SetStage(Playing);
    });
    subscriptions_ += Get<LevelTaskManager>().OnListEaten.Subscribe([this] { Eat(); });
    subscriptions_ += Get<Events::AllTaskCompleteEvent>().Subscribe([this] { Win(); });
}

void LevelOutcome::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    SetStage(Waiting);
}

void LevelOutcome::SetStage(LevelStage stage) {
    stage_ = stage;
    auto& hud = Get<MainUIProvider>().Hud().Part<Engine::CanvasGroup>();
    hud.SetBlocksRaycasts(IsOpen());
    hudLock_.reset();
    if (IsOpen()) return;
    hudLock_.emplace(hud.Object());
    Get<LevelTimeManager>().StopTimer(TimerHold::Level);
    if (stage != Eaten) Get<InputService>().DisableInput();
}

void LevelOutcome::Eat() {
    if (!IsOpen()) return;
    SetStage(Eaten);
    // A quest that ends before the last icon has landed is won.
    With<LavaQuestStateController>(services_, [](auto& quest) { quest.ScheduleActionWin(); });
    Get<ProgressSaver>().SaveSoon();  // a level that is interrupted now is won when it goes on
}

void LevelOutcome::Win() {
    Eat();  // a list that was eaten with a bomb
    if (stage_ != Eaten) return;
    SetStage(Won);
    BookWin();
    tasks_.Run(TellAsync(OnWon));
}

bool LevelOutcome::Die() {
    if (!IsOpen()) return false;
    SetStage(Dying);
    Get<Events::SecondChanceEvent>().Execute(true);
    return true;
}

bool LevelOutcome::OfferSecondChance() {
    if (stage_ != Dying) return false;
    SetStage(Offered);
    return true;
}

bool LevelOutcome::Revive(int addedSeconds) {
    if (stage_ != Offered) return false;
    SetStage(Playing);
    Get<LevelTimeManager>().AddTimeOnResurrect(addedSeconds);
    Get<InputService>().EnableInput();
    Get<Events::SecondChanceEvent>().Execute(false);
    Get<LevelTaskManager>().ExecuteScheduled();  // the list may have been eaten with the bomb
    return true;
}

bool LevelOutcome::Lose(LoseReason reason) {
    const bool isInPlay = stage_ == Playing || stage_ == Dying || stage_ == Offered;
    if (reason == LoseReason::LevelExit ? !isInPlay : stage_ != Offered) return false;
    SetStage(Lost);
    BookLoss(reason);
    tasks_.Run(ShowLossAsync());
    return true;
}

void LevelOutcome::GoOn() {
    if (!std::exchange(isLeaving_, true)) tasks_.Run(GoOnAsync());
}

}  // namespace Features::Level

#include "quarrow/live_events/reward_track/RewardTrackUiController.h"

#include "engine/base/FrameClock.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/live_events/reward_track/RewardTrackHud.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackStatePopup.h"
#include "quarrow/live_events/reward_track/TextKeys.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::RewardTrack {

using namespace Infrastructure;

RewardTrackUiController::RewardTrackUiController(
    RewardTrackStateController& track, const WinStreak::WinStreakStateController* winStreak,
    Economy::RewardVisualDataService& rewardVisuals, const ConfigProvider& configProvider,
    const MainUIProvider& mainUIProvider, Economy::CurrencyHudService& currencyHud,
    PopupService& popupService, DateTimeService& dateTimeService, const Engine::FrameClock& clock)
    : track_(track),
      winStreak_(winStreak),
      rewardVisuals_(rewardVisuals),
      configProvider_(configProvider),
      currencyHud_(currencyHud),
      popupService_(popupService),
      dateTimeService_(dateTimeService),
      clock_(clock),
      progressHud_(mainUIProvider.Hud().Part<RewardTrackHudProgress>()) {}

void RewardTrackUiController::Initialize() {
    if (!track_.IsEnabledByConfig()) return;
    for (const RewardTrackStepData& step : track_.GetLastCollectedProgress().steps) {
        if (!step.CanGiveReward()) continue;
        const std::string& json = track_.GetRewardsConfig()[static_cast<size_t>(step.configIdx)].rewardJson;
        std::map<Economy::CurrencyType, int> amounts;
        for (const auto& part : Economy::RewardUtils::ConvertFromJson(json)
                                    .value_or(Economy::ComplexReward())
                                    .currencyOfferRewards)
            amounts[part.currencyType] += part.amount;
        coming_.emplace_back(currencyHud_, std::move(amounts));
    }
    Refresh();
    subscriptions_ += track_.OnTrackStateChanged.Subscribe([this] {
        tasks_.Clear();
        coming_.clear();
        Refresh();
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { RefreshTimer(); });
    subscriptions_ += progressHud_.Button().OnClick.Subscribe([this] { OpenStatePopup(); });
}

void RewardTrackUiController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    track_.ClearLastCollectedProgress();
    coming_.clear();
    progressHud_.Object().SetActive(false);
}

// A gain that is still to be shown begins where it began.
void RewardTrackUiController::Refresh() {
    const auto& gain = track_.GetLastCollectedProgress().steps;
    const auto step = gain.empty() ? track_.TryGetCurrentProgress() : gain.front();
    progressHud_.Object().SetActive(step.has_value());
    if (!step) return;
    ShowStep(*step);
    if (!track_.IsUnlocked())
        progressHud_.SetLocked(TextOf(LocKeys::RewardTrack::Lock, std::to_string(track_.GetUnlockLevel())));
    RefreshTimer();
}

void RewardTrackUiController::ShowStep(const RewardTrackStepData& step) {
    progressHud_.SetTarget(
        configProvider_.Get<Level::CollectablesConfig>().IconName(track_.GetCurrentTargetConfig().item),
        RewardOf(step.configIdx));
    progressHud_.RefreshProgress(step.collectedCountOnStart, step.targetCountByConfig);
}

Economy::RewardItemVisualData RewardTrackUiController::RewardOf(int stepIdx) const {
    const std::string& reward = track_.GetRewardsConfig()[static_cast<size_t>(stepIdx)].rewardJson;
    return rewardVisuals_.GetFirstRewardVisualData(reward).value_or(Economy::RewardItemVisualData());
}

// ---- The time left

void RewardTrackUiController::Tick() {
    hudRefreshSeconds_ -= clock_.UnscaledDelta();
    if (hudRefreshSeconds_ <= 0) RefreshTimer();
}

void RewardTrackUiController::RefreshTimer() {
    constexpr double AnHour = 3600;
    const double left = std::max(track_.GetTimeUntilReset(), 0.0);
    progressHud_.SetTimeLeft(TimeUtils::GetTimeString(left, 100, false, true));
    hudRefreshSeconds_ = left >= AnHour ? 60 : 1;
}

// ---- What a level has brought

Engine::Task<> RewardTrackUiController::ExecuteScheduledAsync(Engine::CancellationToken token) {
    const auto gain = track_.GetLastCollectedProgress();
    if (gain.steps.empty()) co_return;
    co_await Engine::Until([this] { return popupService_.IsScreenFree(); }, token);
    co_await Engine::UnscaledSeconds(0.3f, token);
    struct Showing {
        explicit Showing(RewardTrackHudProgress& hud) : hud(hud) { hud.SetShowingGain(true); }
        ~Showing() {
            if (hud) hud->SetShowingGain(false);
        }
        Engine::Ref<RewardTrackHudProgress> hud;
    } showing(progressHud_);
    co_await progressHud_.FlyGainAsync(gain.itemCount / WinStreak::RewardMultiplier(winStreak_),
                                       gain.itemCount, token);
    // The next track may begin during any wait, and a day may have none; the rows of this one are gone then.
    auto isOver = [this] { return track_.GetLastCollectedProgress().steps.empty(); };
    for (const RewardTrackStepData& step : gain.steps) {
        if (isOver()) break;
        co_await progressHud_.SliderAnimatedMoveAsync(step.collectedCountOnStart, step.collectedCountOnEnd,
                                                      step.targetCountByConfig, token);
        if (isOver()) break;
        if (!step.CanGiveReward()) continue;
        std::function<void()> change;
        if (!step.isLast) {
            change = [this, isOver, next = step.configIdx + 1] {
                if (isOver()) return;
                const RewardTrackRewardData& row = track_.GetRewardsConfig()[static_cast<size_t>(next)];
                ShowStep({.configIdx = next, .targetCountByConfig = row.collectCount});
            };
        }
        tasks_.Run(rewardVisuals_.PlayFloatingIconAsync(RewardOf(step.configIdx),
                                                        progressHud_.RewardPosition(), token));
        co_await progressHud_.PlayFxOnRewardIconAsync(std::move(change), token);
        if (!coming_.empty()) coming_.pop_front();
    }
    track_.ClearLastCollectedProgress();
    Refresh();
}

void RewardTrackUiController::OpenStatePopup() {
    if (!track_.IsUnlocked()) return;
    tasks_.Run([](PopupService& popups) -> Engine::Task<> {
        co_await popups.OpenAsync<RewardTrackStatePopup>();
    }(popupService_));
}

}  // namespace Features::RewardTrack

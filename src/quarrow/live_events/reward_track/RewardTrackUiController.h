// The reward track in the menu: keeps its HUD up to date, shows what the last level has collected, and opens
// the list of all steps.
#pragma once

#include <deque>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"

namespace Engine {
class FrameClock;
}
namespace Infrastructure {
class ConfigProvider;
class DateTimeService;
class MainUIProvider;
class PopupService;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardVisualDataService;
struct RewardItemVisualData;
}  // namespace Features::Economy
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::RewardTrack {

class RewardTrackHudProgress;
class RewardTrackStateController;
struct RewardTrackStepData;

class RewardTrackUiController final : public Infrastructure::ISystemInitializable,
                                      public Infrastructure::ISystemDeinitializable,
                                      public Infrastructure::ISystemTickable {
public:
    RewardTrackUiController(
        RewardTrackStateController& track, const WinStreak::WinStreakStateController* winStreak,
        Economy::RewardVisualDataService& rewardVisuals, const Infrastructure::ConfigProvider& configProvider,
        const Infrastructure::MainUIProvider& mainUIProvider, Economy::CurrencyHudService& currencyHud,
        Infrastructure::PopupService& popupService, Infrastructure::DateTimeService& dateTimeService,
        const Engine::FrameClock& clock);

    // When the menu is in view: what a won level has brought.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;

private:
    void Refresh();
    void ShowStep(const RewardTrackStepData& step);
    Economy::RewardItemVisualData RewardOf(int stepIdx) const;
    void RefreshTimer();
    void OpenStatePopup();

    RewardTrackStateController& track_;
    const WinStreak::WinStreakStateController* winStreak_;
    Economy::RewardVisualDataService& rewardVisuals_;
    const Infrastructure::ConfigProvider& configProvider_;
    Economy::CurrencyHudService& currencyHud_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::DateTimeService& dateTimeService_;
    const Engine::FrameClock& clock_;
    RewardTrackHudProgress& progressHud_;

    std::deque<Economy::CurrencyOnItsWay> coming_;  // one for each step that has paid
    float hudRefreshSeconds_ = 0;                   // until the time is written anew
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::RewardTrack

#include "quarrow/live_events/season_pass/SeasonPassMetaSceneController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassStartEndPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::SeasonPass {

using namespace Infrastructure;

SeasonPassMetaSceneController::SeasonPassMetaSceneController(
    SeasonPassManager& manager, MainMenu::WidgetManager& widgetManager, PopupService& popupService,
    FreeScreen& freeScreen, Scoring::ScoringVisualizeService* scoringVisualizeService,
    const Economy::RewardVisualDataService& rewardVisuals)
    : manager_(manager),
      popupService_(popupService),
      freeScreen_(freeScreen),
      rewardVisuals_(rewardVisuals),
      widgetController_(manager, widgetManager, scoringVisualizeService) {}

Engine::Task<> SeasonPassMetaSceneController::InitializeAsync(Engine::CancellationToken token) {
    if (!manager_.IsFeatureEnabled()) co_return;
    auto open = [this] {
        tasks_.Run([](PopupService& popups) -> Engine::Task<> {
            co_await popups.OpenAsync<SeasonPassStatePopup>();
        }(popupService_));
    };
    co_await widgetController_.InitializeAsync(open, token);
    popupChanges_ = popupService_.OnChangeState.Subscribe([this](PopupBase& popup, PopupState state) {
        if (state == PopupState::BeginClose && dynamic_cast<SeasonPassStatePopup*>(&popup))
            widgetController_.Refresh();
    });
}

void SeasonPassMetaSceneController::Deinitialize() {
    popupChanges_.Dispose();
    tasks_.Clear();
    widgetController_.Deinitialize();
}

// ---- From one season to the next

bool SeasonPassMetaSceneController::IsForceActionsScheduled() const {
    return manager_.IsFeatureEnabled() && manager_.IsFinishedTime();
}

// Of what everybody can win in the whole season, added up: coins, endless lives and what else comes first.
std::vector<Economy::RewardItemVisualData> SeasonPassMetaSceneController::BestPrizes() const {
    constexpr size_t Count = 4;
    std::vector<Economy::ComplexReward> rewards;
    for (const SeasonPassRewardData& step : manager_.GetRewardController().Rewards()) {
        if (auto reward = Economy::RewardUtils::ConvertFromJson(step.rewardJson))
            rewards.push_back(std::move(*reward));
    }
    std::vector<Economy::RewardItemVisualData> prizes = rewardVisuals_.GetAllItems(rewards);
    prizes.resize(std::min(prizes.size(), Count));
    return prizes;
}

Engine::Task<> SeasonPassMetaSceneController::ExecuteScheduledAsync(Engine::CancellationToken token) {
    if (!manager_.IsFeatureEnabled() || !manager_.IsInProgress() || manager_.State().startPopupShownTimes > 0)
        co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    auto popup = co_await popupService_.GetAsync<SeasonPassStartEndPopup>(token);
    popup->SetStart(BestPrizes(), manager_.GetTimeRest());
    popup->Initialize();
    popup->Open();
    manager_.ApplyStartPopupShown();
    co_await UntilClosed(popup, token);
}

}  // namespace Features::SeasonPass

#include "quarrow/live_events/season_pass/SeasonPassMetaSceneController.h"

#include "engine/base/FrameClock.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/live_events/season_pass/SeasonPassBonusBankRewardPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassStartEndPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::SeasonPass {

using namespace Infrastructure;

namespace {

Engine::Task<> UntilClosed(Engine::Ref<PopupBase> popup, Engine::CancellationToken token) {
    co_await Engine::Until([&popup] { return !popup || !popup->IsOpened(); }, token);
}

}  // namespace

SeasonPassMetaSceneController::SeasonPassMetaSceneController(
    SeasonPassManager& manager, MainMenu::WidgetManager& widgetManager, PopupService& popupService,
    FreeScreen& freeScreen, Scoring::ScoringVisualizeService& scoringVisualizeService,
    Economy::RewardVisualDataService& rewardVisuals, const Engine::FrameClock& clock)
    : manager_(manager),
      popupService_(popupService),
      freeScreen_(freeScreen),
      rewardVisuals_(rewardVisuals),
      clock_(clock),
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

void SeasonPassMetaSceneController::Tick() {
    widgetController_.Tick(clock_.UnscaledDelta());
}

// ---- From one season to the next

bool SeasonPassMetaSceneController::IsForceActionsScheduled() const {
    return manager_.IsFeatureEnabled() && manager_.IsFinishedTime();
}
bool SeasonPassMetaSceneController::IsGreetingDue() const {
    return manager_.IsFeatureEnabled() && manager_.IsInProgress() &&
           manager_.State().startPopupShownTimes <= 0;
}

Engine::Task<> SeasonPassMetaSceneController::ExecuteScheduledForcedAsync(Engine::CancellationToken token) {
    if (!IsForceActionsScheduled()) co_return;
    auto unclaimed = manager_.ResetToProgressState();
    co_await ShowStartEndPopup(false, token);
    co_await ShowRewardPopupsAsync(std::move(unclaimed), token);
}

Engine::Task<> SeasonPassMetaSceneController::ExecuteScheduledAsync(Engine::CancellationToken token) {
    if (IsGreetingDue()) co_await ShowStartEndPopup(true, token);
}

Engine::Task<> SeasonPassMetaSceneController::ShowStartEndPopup(bool isStart,
                                                                Engine::CancellationToken token) {
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    auto popup = co_await popupService_.GetAsync<SeasonPassStartEndPopup>(token);
    popup->SetUp(isStart, manager_.GetTimeRest());
    popup->Initialize();
    popup->Open();
    if (isStart) manager_.ApplyStartPopupShown();
    co_await UntilClosed(popup, token);
}

Engine::Task<> SeasonPassMetaSceneController::ShowRewardPopupsAsync(
    SeasonPassRewardController::Unclaimed unclaimed, Engine::CancellationToken token) {
    if (unclaimed.bonusBank) co_await ShowBonusBankPopupAsync(*unclaimed.bonusBank, token);
    std::vector<Economy::RewardItemVisualData> items;
    for (const Economy::ComplexReward& reward : unclaimed.rewards) {
        for (auto& item : rewardVisuals_.GetContainerData(reward).GetAllItems())
            items.push_back(std::move(item));
    }
    if (items.empty()) co_return;
    Economy::RewardVisualHelpers::MergeEqualItems(items);
    Economy::RewardVisualHelpers::SortByDefaultOrder(items);
    co_await Economy::RewardApplyPopup::PresentAsync(
        popupService_, std::move(items), Infrastructure::TextOf(LocKeys::SeasonPass::RewardPopupHeader),
        Infrastructure::TextOf(LocKeys::SeasonPass::RewardPopupBody), token);
}

Engine::Task<> SeasonPassMetaSceneController::ShowBonusBankPopupAsync(Economy::ComplexReward reward,
                                                                      Engine::CancellationToken token) {
    auto popup = co_await popupService_.GetAsync<SeasonPassBonusBankRewardPopup>(token);
    if (auto visual = rewardVisuals_.GetFirstRewardVisualData(reward))
        popup->SetUp(visual->icon, visual->amount, widgetController_.GetWidgetPosition());
    popup->Initialize();
    popup->Open();
    co_await UntilClosed(popup, token);
}

}  // namespace Features::SeasonPass

#include "quarrow/live_events/competition/CompetitionWidgetController.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/live_events/competition/CompetitionInfoPopup.h"
#include "quarrow/live_events/competition/CompetitionRewardController.h"
#include "quarrow/live_events/competition/CompetitionStatePopupController.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/live_events/competition/CompetitionWidget.h"
#include "quarrow/live_events/competition/TextKeys.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Competition {

using Engine::CancellationToken;
using Engine::Task;
using namespace Infrastructure;
using Pool::FloatingTextType;
using enum CStateType;

CompetitionWidgetController::CompetitionWidgetController(
    CompetitionManager& manager, const CompetitionRewardController& rewardController,
    CompetitionStatePopupController& statePopupController, CompetitionUIDataController& uiDataController,
    MainMenu::WidgetManager& widgetManager, PopupService& popupService,
    Events::StartLevelRequest& startLevelRequest, const Level::WarningService& warningService,
    Economy::RewardVisualDataService& rewardVisualDataService)
    : manager_(manager),
      rewardController_(rewardController),
      statePopupController_(statePopupController),
      uiDataController_(uiDataController),
      widgetManager_(widgetManager),
      popupService_(popupService),
      startLevelRequest_(startLevelRequest),
      warningService_(warningService),
      rewardVisualDataService_(rewardVisualDataService) {}

void CompetitionWidgetController::Initialize() {
    if (manager_.CanShowWidget()) tasks_.Run(CreateWidgetAsync());
}

Task<> CompetitionWidgetController::CreateWidgetAsync() {
    auto widget = co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = MainMenu::WidgetId::Competition, .asset = "CompetitionWidget"}, {});
    widget_ = dynamic_cast<CompetitionWidget*>(widget.Get());
    if (!widget_) co_return;
    widget_->SetAction([this] { DoWidgetActionByState(); });
    RefreshWidgetView();
    subscriptions_ += manager_.OnStateChanged.Subscribe([this] { RefreshWidgetView(); });
    subscriptions_ += uiDataController_.OnUiDataChanged.Subscribe([this] { RefreshWidgetView(); });
}

void CompetitionWidgetController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    if (widget_) widget_->Detach();
    widget_ = nullptr;
}

// ---- What it shows

void CompetitionWidgetController::RefreshWidgetView() {
    // A race that is over and paid has nothing to show until the next one.
    widget_->SetUnlocked(!manager_.Is(Completed));
    widgetManager_.ShowWidgets();
    widget_->Show(
        {.place = uiDataController_.LeaderboardWidgetPosition(),
         .newRewardCount = manager_.State().notifierRewardCount,
         .isLocked = !manager_.IsUnlocked(),
         .isHighlighted = uiDataController_.HaveNewReward() || uiDataController_.IsFinishedWithPrize()});
    widget_->SetText([this] { return GetLabel(); });
}

std::string CompetitionWidgetController::GetLabel() const {
    using namespace LocKeys::Competition;
    if (!manager_.IsUnlocked()) return TextOf(WidgetLevel, std::to_string(manager_.GetUnlockLevel()));
    if (uiDataController_.HaveNewReward() || uiDataController_.IsFinishedWithPrize())
        return TextOf(WidgetOpen);
    if (manager_.Is(FinishedTime)) return TextOf(WidgetFinished);
    if (!manager_.IsTimerState()) return TextOf(WidgetStart);
    return TimeUtils::GetTimeStringForWidget(std::max(manager_.GetTimeRest(), 0.0));
}

// ---- What a tap does

void CompetitionWidgetController::DoWidgetActionByState() {
    using namespace LocKeys::Competition;
    if (isBusyOnTap_) {
        warningService_.ShowAlert(TextOf(AlertWait), FloatingTextType::RewAdsText,
                                  Engine::Vec2(widget_->IconPosition()), false);
    } else if (!manager_.IsUnlocked()) {
        widget_->ShowTooltip(TextOf(WidgetTooltip, std::to_string(manager_.GetUnlockLevel())));
    } else if (manager_.Is(None)) {
        ShowAlertNoConnect(AlertNoConnection);
        manager_.EnterQualificationIfStateIsNone();
    } else {
        tasks_.Run(OpenByStateAsync());
    }
}

void CompetitionWidgetController::ShowAlertNoConnect(std::string_view key) const {
    warningService_.ShowAlert(TextOf(key), FloatingTextType::WhiteAlert, {0, 0}, true);
}

Task<> CompetitionWidgetController::OpenByStateAsync() {
    struct Busy {
        explicit Busy(bool& flag) : flag(flag) { flag = true; }
        ~Busy() { flag = false; }
        bool& flag;
    } busy(isBusyOnTap_);
    co_await manager_.ResyncTimeTillResetByServerAsync({});
    if (manager_.Is(Qualification)) {
        tasks_.Run(OpenBeginPopupAsync());
    } else if (!manager_.Is(FinishedTime)) {
        co_await statePopupController_.OpenStatePopupAsync({});
    } else if (!co_await statePopupController_.OpenFinishStatePopupAsync({})) {
        ShowAlertNoConnect(LocKeys::Competition::AlertNoConnection);
    }
}

Task<> CompetitionWidgetController::OpenBeginPopupAsync() {
    auto popup = co_await popupService_.OpenAsync<CompetitionBeginPopup>();
    manager_.SendStartPopupShownAnalytics();
    co_await UntilClosed(popup);
    if (co_await manager_.HaveInternetConnectAsync({})) {
        startLevelRequest_.Execute();
    } else {
        ShowAlertNoConnect(LocKeys::Competition::AlertNoConnectionStart);
    }
}

// ---- What the last level has changed

Task<> CompetitionWidgetController::ExecuteScheduledAsync(CancellationToken token) {
    if (!widget_) co_return;
    if (uiDataController_.HaveFirstRewardTrack()) {
        const Economy::RewardItemVisualData reward = rewardController_.StepReward(0);
        tasks_.Run(FloatRewardAsync(reward));
        co_await widget_->PlayPanelAsync(fmt::format("<sprite name={}>", reward.icon), {}, token);
    }
    const MultiplierStateDto multiplier = manager_.GetMultiplierState();
    if (multiplier.IsMultiplierChanged()) {
        co_await widget_->PlayPanelAsync(fmt::format("x{}", multiplier.multiplierPrevNum),
                                         fmt::format("x{}", multiplier.multiplierCurNum), token);
    }
}

Task<> CompetitionWidgetController::FloatRewardAsync(Economy::RewardItemVisualData reward) {
    co_await Engine::UnscaledSeconds(CompetitionWidget::PanelChangeTime);
    co_await rewardVisualDataService_.PlayFloatingIconAsync(std::move(reward), widget_->PanelPosition(), {});
}

}  // namespace Features::Competition

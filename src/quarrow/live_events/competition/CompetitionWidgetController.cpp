#include "quarrow/live_events/competition/CompetitionWidgetController.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/warnings/TextKeys.h"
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
    CompetitionManager& manager, CompetitionRewardController& rewardController,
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
    server_.Clear();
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
    if (!manager_.TakesPoints()) return TextOf(manager_.Is(FinishedTime) ? WidgetFinished : WidgetStart);
    return TimeUtils::GetTimeStringForWidget(std::max(manager_.GetTimeRest(), 0.0));
}

// ---- What a tap does

// From a tap until what it asked for is open. A player who has opened something else meanwhile keeps that.
class CompetitionWidgetController::Request {
public:
    explicit Request(CompetitionWidgetController& widget)
        : isBusy_(widget.isBusyOnTap_),
          others_(widget.popupService_.OnChangeState.Subscribe([this](const PopupBase&, PopupState state) {
              if (state == PopupState::BeginOpen) isOvertaken_ = true;
          })),
          patience_(widget.AskForPatienceAsync()) {
        isBusy_ = true;
    }
    ~Request() { isBusy_ = false; }
    Request(const Request&) = delete;
    Request& operator=(const Request&) = delete;

    bool IsOvertaken() const { return isOvertaken_; }

private:
    bool& isBusy_;
    bool isOvertaken_ = false;
    Engine::Subscription others_;
    Task<> patience_;
};

void CompetitionWidgetController::DoWidgetActionByState() {
    if (isBusyOnTap_) {
        ShowAlertBusy();
    } else if (!manager_.IsUnlocked()) {
        widget_->ShowTooltip(
            TextOf(LocKeys::Competition::WidgetTooltip, std::to_string(manager_.GetUnlockLevel())));
    } else {
        tasks_.Run(OpenByStateAsync());
    }
}

void CompetitionWidgetController::ShowAlert(std::string_view key) const {
    warningService_.ShowAlert(TextOf(key), FloatingTextType::WhiteAlert, {0, 0}, true);
}
void CompetitionWidgetController::ShowAlertBusy() const {
    warningService_.ShowAlert(TextOf(LocKeys::Competition::AlertWait), FloatingTextType::RewAdsText,
                              Engine::Vec2(widget_->IconPosition()), false);
}

Task<> CompetitionWidgetController::AskForPatienceAsync() const {
    co_await Engine::UnscaledSeconds(0.5f);
    if (!popupService_.IsAnyOpened()) ShowAlertBusy();
}

Task<> CompetitionWidgetController::OpenByStateAsync() {
    constexpr float LongestWait = 1.5f;  // then what was last seen is shown
    const Request request(*this);
    if (server_.IsIdle()) server_.Run(AskServerAsync());
    co_await Engine::Until([this] { return server_.IsIdle(); }, LongestWait);
    if (request.IsOvertaken()) co_return;
    if (manager_.Is(None)) {
        ShowAlert(isOnline_ ? LocKeys::Competition::AlertWait : LocKeys::Competition::AlertNoConnection);
    } else if (manager_.Is(Qualification)) {
        tasks_.Run(OpenBeginPopupAsync());
    } else if (manager_.Is(FinishedTime)) {
        co_await OpenFinishPopupAsync(request);
    } else {
        co_await statePopupController_.OpenStatePopupAsync({});
    }
}

Task<> CompetitionWidgetController::AskServerAsync() {
    if (manager_.Is(None)) {
        manager_.EnterQualificationIfStateIsNone();
        isOnline_ = false;
        isOnline_ = co_await manager_.HaveInternetConnectAsync({});
        co_await Engine::Until([this] { return !manager_.IsEntering(); });
    } else {
        co_await manager_.ResyncTimeTillResetByServerAsync({});
        if (manager_.Is(InProgress) || manager_.Is(FinishedTime))
            co_await manager_.GetLeaderboardPositionsStateAsync({});
    }
}

Task<> CompetitionWidgetController::OpenBeginPopupAsync() {
    auto popup = co_await popupService_.OpenAsync<CompetitionBeginPopup>();
    manager_.SendStartPopupShownAnalytics();
    co_await UntilClosed(popup);
    const Request request(*this);
    const bool isOnline = co_await manager_.HaveInternetConnectAsync({});
    if (request.IsOvertaken()) co_return;
    if (isOnline) {
        startLevelRequest_.Execute();
    } else {
        ShowAlert(LocKeys::Competition::AlertNoConnectionStart);
    }
}

Task<> CompetitionWidgetController::OpenFinishPopupAsync(const Request& request) {
    RaceResult result = co_await rewardController_.FinishRaceAsync({});
    if (request.IsOvertaken()) co_return;
    switch (result.obstacle) {
        case FinishObstacle::None:
            co_return co_await statePopupController_.OpenFinishStatePopupAsync(std::move(result), {});
        case FinishObstacle::PlacesNotSettled:
            co_return ShowAlert(LocKeys::Competition::AlertWait);
        case FinishObstacle::NoConnection:
            co_return ShowAlert(LocKeys::Competition::AlertNoConnection);
        case FinishObstacle::FullDisk:
            co_return ShowAlert(LocKeys::Warning::FullDisk);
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

#include "quarrow/live_events/missions/MissionWidgetController.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::Missions {

using namespace Infrastructure;
using MainMenu::WidgetId;

Engine::Task<> MissionWidgetController::InitializeAsync(std::function<void()> open,
                                                        Engine::CancellationToken token) {
    if (!manager_.CanShowWidget()) co_return;
    open_ = std::move(open);
    haveUnclaimedMission_ = manager_.HasUnclaimedMission();
    Show(co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = WidgetId::Missions, .asset = manager_.CurrentCycle()->widgetGuid}, std::move(token)));
    subscriptions_ += manager_.OnReset.Subscribe([this] { tasks_.Run(RecreateAsync()); });
    subscriptions_ +=
        manager_.OnChangeState.Subscribe([this] { SetUnclaimedMission(manager_.HasUnclaimedMission()); });
}

void MissionWidgetController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    if (widget_) widget_->Detach();
    widget_ = nullptr;
}

// Each event has a widget of its own.
Engine::Task<> MissionWidgetController::RecreateAsync() {
    haveUnclaimedMission_ = false;
    Show(co_await widgetManager_.RecreateWidgetAsync(
        {.id = WidgetId::Missions, .asset = manager_.CurrentCycle()->widgetGuid}, {}));
}

void MissionWidgetController::Show(const Engine::Ref<MainMenu::Widget>& widget) {
    widget_ = dynamic_cast<MissionWidget*>(widget.Get());
    if (!widget_) return;
    widget_->SetAction([this] { HandleTap(); });
    Refresh();
    manager_.Analytics().SendAnnounced();
}

void MissionWidgetController::SetUnclaimedMission(bool haveUnclaimedMission) {
    haveUnclaimedMission_ = haveUnclaimedMission;
    if (widget_) Refresh();
}

void MissionWidgetController::Refresh() {
    const MissionRewardController& chests = manager_.GetRewardController();
    // With every chest open there is nothing left to win.
    widget_->SetUnlocked(manager_.CurrentCycle() && !chests.AllRewardClaimed());
    widgetManager_.ShowWidgets();
    widget_->SetLocked(!manager_.IsUnlocked());
    widget_->SetNews(chests.GetUnclaimedRewardCount(), haveUnclaimedMission_);
    if (manager_.IsUnlocked()) {
        widget_->SetText([this] { return TimeUtils::GetTimeStringForWidget(manager_.GetTimeRest()); });
    } else {
        widget_->SetText(TextOf(LocKeys::Missions::WidgetLevel, std::to_string(manager_.GetUnlockLevel())));
    }
}

void MissionWidgetController::HandleTap() const {
    if (manager_.IsUnlocked()) {
        open_();
    } else {
        widget_->ShowTooltip(
            TextOf(LocKeys::Missions::WidgetTooltip, std::to_string(manager_.GetUnlockLevel())));
    }
}

}  // namespace Features::Missions

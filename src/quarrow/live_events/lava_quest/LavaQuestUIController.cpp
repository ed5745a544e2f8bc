#include "quarrow/live_events/lava_quest/LavaQuestUIController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestPopups.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/Meters.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::LavaQuest {

using Engine::CancellationToken;
using Engine::Task;
using namespace Infrastructure;
using enum LQStateType;

void LavaQuestWidget::SetProgress(float progress) {
    GetHole().SetFill(progress);
}
void LavaQuestWidget::SetUnlockedState(bool isUnlocked) {
    GetHole().SetLocked(!isUnlocked);
}
LavaQuestWidget& BuildLavaQuestWidget(Engine::SceneObject& widget) {
    return widget.Add<LavaQuestWidget>(MainMenu::Widget::LayOut(widget, "lava-quest"));
}

LavaQuestUIController::LavaQuestUIController(LavaQuestStateController& stateController,
                                             LavaQuestEventPopupController& eventPopupController,
                                             MainMenu::WidgetManager& widgetManager,
                                             PopupService& popupService, FreeScreen& freeScreen)
    : stateController_(stateController),
      eventPopupController_(eventPopupController),
      widgetManager_(widgetManager),
      popupService_(popupService),
      freeScreen_(freeScreen) {}

void LavaQuestUIController::Initialize() {
    if (!stateController_.IsFeatureEnabled() || !stateController_.CanShowWidget()) return;
    tasks_.Run(CreateWidgetAsync());
    subscriptions_ += stateController_.OnChangeState.Subscribe([this] {
        RefreshWidget();
        if (startPopup_ && startPopup_->IsOpened()) RefreshStartPopup();
    });
    subscriptions_ += stateController_.OnChangeProgress.Subscribe([this] { RefreshWidget(); });
}

void LavaQuestUIController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    // A win or a fall that the player didn't look at still counts.
    stateController_.ApplyScheduledAction();
    if (lavaQuestWidget_) lavaQuestWidget_->Detach();
    lavaQuestWidget_ = nullptr;
}

// ---- The widget

Task<> LavaQuestUIController::CreateWidgetAsync() {
    auto widget = co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = MainMenu::WidgetId::LavaQuest, .asset = "LavaQuestWidget"}, {});
    lavaQuestWidget_ = dynamic_cast<LavaQuestWidget*>(widget.Get());
    if (!lavaQuestWidget_) co_return;
    lavaQuestWidget_->SetAction([this] { DoWidgetActionByState(); });
    RefreshWidget();
}

void LavaQuestUIController::RefreshWidget() {
    if (!lavaQuestWidget_) return;
    const LQStateType state = stateController_.CurrentState();
    const bool isUnlocked = stateController_.IsUnlocked();
    lavaQuestWidget_->SetUnlocked(state != Complete);
    widgetManager_.ShowWidgets();
    lavaQuestWidget_->SetUnlockedState(isUnlocked);
    lavaQuestWidget_->SetNotifierActive(isUnlocked && (state == ReadyStart || stateController_.IsOver()));
    lavaQuestWidget_->SetProgress(!isUnlocked        ? 1
                                  : state == Started ? static_cast<float>(stateController_.CurrentStepIdx()) /
                                                           static_cast<float>(stateController_.MaxStepIdx())
                                                     : 0);
    lavaQuestWidget_->SetText([this] { return GetWidgetText(); });
}

std::string LavaQuestUIController::GetWidgetText() const {
    using namespace LocKeys::LavaQuest;
    if (!stateController_.IsUnlocked())
        return TextOf(WidgetLevel, std::to_string(stateController_.UnlockLevel()));
    if (stateController_.IsOver() || stateController_.IsScheduledLose()) return TextOf(Finish);
    if (stateController_.IsTimerState())
        return TimeUtils::GetTimeString(stateController_.TimeRest(), ":", false);
    return TextOf(Start);
}

void LavaQuestUIController::DoWidgetActionByState() {
    const LQStateType state = stateController_.CurrentState();
    if (!stateController_.IsUnlocked()) {
        lavaQuestWidget_->ShowTooltip(
            TextOf(LocKeys::LavaQuest::WidgetTooltip, std::to_string(stateController_.UnlockLevel())));
    } else if (!tasks_.IsIdle()) {
        return;  // on its way
    } else if (state == ReadyStart || state == LooseCooldown) {
        tasks_.Run(OpenStartPopupAsync());
    } else if (state == FinishedInRuntime || stateController_.AnyActionScheduled()) {
        tasks_.Run(eventPopupController_.PlayScheduledActionAsync());
    } else if (state == Started) {
        tasks_.Run(eventPopupController_.OpenPopupAsync());
    }
}

// ---- Setting out

Task<> LavaQuestUIController::ExecuteScheduledAsync(CancellationToken token) {
    if (!lavaQuestWidget_ || !stateController_.IsInvitationDue()) co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    if (stateController_.IsInvitationDue()) co_await OpenStartPopupAsync();
}

Task<> LavaQuestUIController::OpenStartPopupAsync() {
    startPopup_ = co_await popupService_.GetAsync<LavaQuestStartPopup>();
    startPopup_->Initialize();
    RefreshStartPopup();
    bool isRequested = false;
    auto request = startPopup_->OnStartRequested.Subscribe([&isRequested] { isRequested = true; });
    startPopup_->Open();
    stateController_.SetInvited();
    co_await UntilClosed(startPopup_);
    if (!isRequested || stateController_.CurrentState() != ReadyStart) co_return;
    stateController_.SetStartedState();
    co_await eventPopupController_.OpenConnectPlayersPopupAsync();
    co_await eventPopupController_.OpenPopupAsync();
}

void LavaQuestUIController::RefreshStartPopup() {
    using namespace LocKeys::LavaQuest;
    if (stateController_.CurrentState() == LooseCooldown) {
        startPopup_->Refresh(TextOf(StartPopupFail), stateController_.TimeRest());
    } else {
        startPopup_->Refresh(TextOf(StartPopupDescr, std::to_string(stateController_.MaxStepIdx())), 0);
    }
}

}  // namespace Features::LavaQuest

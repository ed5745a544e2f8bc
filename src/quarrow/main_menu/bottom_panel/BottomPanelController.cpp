#include "quarrow/main_menu/bottom_panel/BottomPanelController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/economy/boosters/PreBoostersPopup.h"
#include "quarrow/main_menu/bottom_panel/BottomPanelBase.h"
#include "quarrow/main_menu/bottom_panel/TeamScreen.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::MainMenu {

using Infrastructure::PopupState;

BottomPanelController::BottomPanelController(Infrastructure::PopupService& popupService,
                                             const Infrastructure::ConfigProvider& configProvider,
                                             TeamUiController& teamUiController,
                                             const Infrastructure::MainUIProvider& mainUIProvider,
                                             Infrastructure::AnalyticSender& analyticSender)
    : popupService_(popupService),
      config_(configProvider.Get<BottomPanelConfiguration>()),
      teamUiController_(teamUiController),
      bottomPanel_(mainUIProvider.BottomPanel()),
      analyticSender_(analyticSender),
      actionMap_{{BUTTON_PLAY, &BottomPanelController::GoToPlay},
                 {BUTTON_TEAM, &BottomPanelController::GoToTeam}} {}

void BottomPanelController::Initialize() {
    bottomPanel_.Object().SetActive(config_.IsEnabled());
    bottomPanel_.Clear();
    for (const BottomPanelButtonData& data : config_.Buttons()) {
        auto action = actionMap_.find(data.id);
        if (action == actionMap_.end()) {
            Engine::Log::Warning(
                "[BottomPanelController] No action for the tab '{}' of BottomPanelConfiguration; it is left "
                "out.",
                data.id);
            continue;
        }
        bottomPanel_.CreateButton(data, [this, go = action->second] { (this->*go)(); });
    }
    GoToPlay();
    popupStates_ = popupService_.OnChangeState.Subscribe(
        [this](const Infrastructure::PopupBase& popup, PopupState state) { OnPopupState(popup, state); });
}

void BottomPanelController::Deinitialize() {
    popupStates_.Dispose();
    bottomPanel_.Clear();
    bottomPanel_.Object().SetActive(false);
}

void BottomPanelController::GoToPlay() {
    bottomPanel_.ToggleButton(BUTTON_PLAY);
    teamUiController_.CloseTeamPopup();
    analyticSender_.TrackScreen("main_screen");
}

void BottomPanelController::GoToTeam() {
    bottomPanel_.ToggleButton(BUTTON_TEAM);
    teamUiController_.ShowTeamPopup();
    analyticSender_.TrackScreen("team_screen");
}

void BottomPanelController::OnPopupState(const Infrastructure::PopupBase& popup, PopupState state) {
    const bool isBeforeALevel = dynamic_cast<const Boosters::PreBoostersPopup*>(&popup);
    if (isBeforeALevel && state == PopupState::BeginOpen) GoToPlay();
    if (!dynamic_cast<const TeamScreen*>(&popup)) return;
    if (state == PopupState::BeginOpen) bottomPanel_.ToggleButton(BUTTON_TEAM);
    if (state == PopupState::BeginClose && bottomPanel_.IsToggled(BUTTON_TEAM))
        bottomPanel_.ToggleButton(BUTTON_PLAY);
}

}  // namespace Features::MainMenu

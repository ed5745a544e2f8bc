// The race's widget in the menu: keeps it up to date, and decides what a tap on it opens. After a level it
// tells of a new factor and of the race's first reward.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/TaskScope.h"

namespace Infrastructure {
class PopupService;
}
namespace Features::Economy {
class RewardVisualDataService;
struct RewardItemVisualData;
}  // namespace Features::Economy
namespace Features::Events {
class StartLevelRequest;
}
namespace Features::Level {
class WarningService;
}
namespace Features::MainMenu {
class WidgetManager;
}

namespace Features::Competition {

class CompetitionManager;
class CompetitionRewardController;
class CompetitionStatePopupController;
class CompetitionUIDataController;
class CompetitionWidget;

class CompetitionWidgetController {
public:
    CompetitionWidgetController(CompetitionManager& manager, CompetitionRewardController& rewardController,
                                CompetitionStatePopupController& statePopupController,
                                CompetitionUIDataController& uiDataController,
                                MainMenu::WidgetManager& widgetManager,
                                Infrastructure::PopupService& popupService,
                                Events::StartLevelRequest& startLevelRequest,
                                const Level::WarningService& warningService,
                                Economy::RewardVisualDataService& rewardVisualDataService);

    void Initialize();
    void Deinitialize();
    // When the menu is in view.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);
    // Off: a tap is told to wait.
    void SetBusy(bool isBusy) { isBusyOnTap_ = isBusy; }
    bool IsBusy() const { return isBusyOnTap_; }

private:
    Engine::Task<> CreateWidgetAsync();
    void RefreshWidgetView();
    std::string GetLabel() const;

    class Request;
    void DoWidgetActionByState();
    Engine::Task<> OpenByStateAsync();
    Engine::Task<> AskServerAsync();
    Engine::Task<> OpenBeginPopupAsync();
    Engine::Task<> OpenFinishPopupAsync(const Request& request);
    Engine::Task<> AskForPatienceAsync() const;
    void ShowAlert(std::string_view key) const;
    void ShowAlertBusy() const;
    // Out of the panel.
    Engine::Task<> FloatRewardAsync(Economy::RewardItemVisualData reward);

    CompetitionManager& manager_;
    CompetitionRewardController& rewardController_;
    CompetitionStatePopupController& statePopupController_;
    CompetitionUIDataController& uiDataController_;
    MainMenu::WidgetManager& widgetManager_;
    Infrastructure::PopupService& popupService_;
    Events::StartLevelRequest& startLevelRequest_;
    const Level::WarningService& warningService_;
    Economy::RewardVisualDataService& rewardVisualDataService_;

    Engine::Ref<CompetitionWidget> widget_;
    bool isBusyOnTap_ = false;
    bool isOnline_ = false;  // as the last look has found
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope server_;  // what it is asked for a tap; a slow answer serves the next one
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition

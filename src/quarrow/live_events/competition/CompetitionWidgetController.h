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
    CompetitionWidgetController(
        CompetitionManager& manager, const CompetitionRewardController& rewardController,
        CompetitionStatePopupController& statePopupController, CompetitionUIDataController& uiDataController,
        MainMenu::WidgetManager& widgetManager, Infrastructure::PopupService& popupService,
        Events::StartLevelRequest& startLevelRequest, const Level::WarningService& warningService,
        Economy::RewardVisualDataService& rewardVisualDataService);

    void Initialize();
    void Deinitialize();
    // When the menu is in view.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);
    // Off: a tap is told to wait.
    void SetBusy(bool isBusy) { isBusyOnTap_ = isBusy; }

private:
    Engine::Task<> CreateWidgetAsync();
    void RefreshWidgetView();
    std::string GetLabel() const;

    void DoWidgetActionByState();
    Engine::Task<> OpenByStateAsync();
    Engine::Task<> OpenBeginPopupAsync();
    void ShowAlertNoConnect(std::string_view key) const;
    // Out of the panel.
    Engine::Task<> FloatRewardAsync(Economy::RewardItemVisualData reward);

    CompetitionManager& manager_;
    const CompetitionRewardController& rewardController_;
    CompetitionStatePopupController& statePopupController_;
    CompetitionUIDataController& uiDataController_;
    MainMenu::WidgetManager& widgetManager_;
    Infrastructure::PopupService& popupService_;
    Events::StartLevelRequest& startLevelRequest_;
    const Level::WarningService& warningService_;
    Economy::RewardVisualDataService& rewardVisualDataService_;

    Engine::Ref<CompetitionWidget> widget_;
    bool isBusyOnTap_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition

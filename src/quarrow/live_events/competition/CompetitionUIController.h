// The race in the menu. The menu never waits for it: what the game server knows arrives when it does. A race
// that ended while the player was in a level pays its rewards at once, and presents them as soon as the menu
// has time for it.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class FrameClock;
}

namespace Features::Competition {

class CompetitionManager;
class CompetitionRewardController;
class CompetitionStatePopupController;
class CompetitionUIDataController;
class CompetitionWidgetController;

class CompetitionUIController final : public Infrastructure::ISystemInitializable,
                                      public Infrastructure::ISystemDeinitializable {
public:
    CompetitionUIController(CompetitionManager& manager, CompetitionRewardController& rewardController,
                            CompetitionUIDataController& uiDataController,
                            CompetitionStatePopupController& statePopupController,
                            CompetitionWidgetController& widgetController, const Engine::FrameClock& clock);

    // The rewards of a race that is over are on their way.
    bool IsForceActionsScheduled() const { return isInit_ && isFinishing_; }
    // The player waits for the game server, after a tap on the widget or for those rewards.
    bool IsBusy() const;
    Engine::Task<> ExecuteScheduledForcedAsync(Engine::CancellationToken token);
    // The news on the widget.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> AskServerAsync();

    CompetitionManager& manager_;
    CompetitionRewardController& rewardController_;
    CompetitionUIDataController& uiDataController_;
    CompetitionStatePopupController& statePopupController_;
    CompetitionWidgetController& widgetController_;
    const Engine::FrameClock& clock_;

    bool isInit_ = false;
    bool isFinishing_ = false;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition

// The missions in the menu: their widget, which opens the board, the toasts of missions that are done, and
// the end of an event.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/live_events/missions/MissionWidgetController.h"

namespace Infrastructure {
class ConfigProvider;
class PopupService;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure

namespace Features::Missions {

class MissionToastNotifierAnimationConfig;

class MissionMetaSceneController final : public Infrastructure::ISystemInitializableAsync,
                                         public Infrastructure::ISystemDeinitializable {
public:
    MissionMetaSceneController(MissionManager& manager, MainMenu::WidgetManager& widgetManager,
                               Infrastructure::PopupService& popupService,
                               const Infrastructure::Pool::PoolService& poolService,
                               const Infrastructure::ConfigProvider& configProvider);

    // From now on missions that are done are shown, beside the other news of the menu.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);
    // An event's days are over.
    bool IsForceActionsScheduled() const;

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowToastsAsync();

    MissionManager& manager_;
    Infrastructure::PopupService& popupService_;
    const Infrastructure::Pool::PoolService& poolService_;
    const MissionToastNotifierAnimationConfig& toastAnimations_;
    MissionWidgetController widgetController_;
    bool isShowingToasts_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Missions

#include "quarrow/live_events/missions/MissionMetaSceneController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/live_events/missions/MissionAnimationConfig.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/MissionStatePopup.h"
#include "quarrow/live_events/missions/MissionToast.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Missions {

using namespace Infrastructure;
using Engine::CancellationToken;
using Engine::Task;

MissionMetaSceneController::MissionMetaSceneController(MissionManager& manager,
                                                       MainMenu::WidgetManager& widgetManager,
                                                       PopupService& popupService,
                                                       const Pool::PoolService& poolService,
                                                       const ConfigProvider& configProvider)
    : manager_(manager),
      popupService_(popupService),
      poolService_(poolService),
      toastAnimations_(configProvider.Get<MissionToastNotifierAnimationConfig>()),
      widgetController_(manager, widgetManager) {}

Task<> MissionMetaSceneController::InitializeAsync(CancellationToken token) {
    if (!manager_.IsFeatureEnabled()) co_return;
    auto open = [this] {
        if (!manager_.CurrentCycle()) return;
        tasks_.Run([](PopupService& popups, std::string board) -> Task<> {
            co_await popups.OpenAsync<MissionStatePopup>(std::move(board));
        }(popupService_, manager_.CurrentCycle()->statePopupGuid));
    };
    co_await widgetController_.InitializeAsync(open, std::move(token));
    subscriptions_ += popupService_.OnChangeState.Subscribe([this](PopupBase& popup, PopupState state) {
        if (state == PopupState::BeginClose && dynamic_cast<MissionStatePopup*>(&popup))
            widgetController_.SetUnclaimedMission(false);
    });
}

void MissionMetaSceneController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    isShowingToasts_ = false;
    widgetController_.Deinitialize();
}

// ---- Missions that are done

Task<> MissionMetaSceneController::ExecuteScheduledAsync(CancellationToken) {
    if (!manager_.IsFeatureEnabled()) co_return;
    auto show = [this] {
        if (!isShowingToasts_) tasks_.Run(ShowToastsAsync());
    };
    subscriptions_ += manager_.OnMissionScheduled.Subscribe(show);
    show();
}

Task<> MissionMetaSceneController::ShowToastsAsync() {
    const MissionToastNotifierAnimations& animations = toastAnimations_.Animations();
    isShowingToasts_ = true;
    while (manager_.IsAnyScheduled()) {
        co_await Engine::Until([this] { return popupService_.IsScreenFree(); }, {});
        // An event that ends meanwhile takes the rest with it.
        const std::optional<MissionCompletedEvent> completed = manager_.TakeScheduled();
        MissionToast* toast = completed ? poolService_.Get<MissionToastPool>().TryGetItem() : nullptr;
        if (!toast || !manager_.CurrentCycle()) break;
        co_await toast->ShowAsync(*completed, manager_.CurrentCycle()->mainIconName, animations,
                                  poolService_.Get<Pool::ParticlesPool>());
        co_await Engine::UnscaledSeconds(animations.betweenDelay, {});
        widgetController_.SetUnclaimedMission(manager_.HasUnclaimedMission());
    }
    isShowingToasts_ = false;
}

bool MissionMetaSceneController::IsForceActionsScheduled() const {
    return manager_.IsFeatureEnabled() && manager_.IsFinishedTimeState();
}

}  // namespace Features::Missions

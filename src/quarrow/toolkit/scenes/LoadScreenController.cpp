#include "quarrow/toolkit/scenes/LoadScreenController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/publisher_sdk/SdkService.h"

namespace Infrastructure {

LoadScreenController::LoadScreenController(LoadScreenUI& loadScreenUI, PauseService& pauseService,
                                           SdkService& sdkService)
    : loadScreenUI_(loadScreenUI), pauseService_(pauseService) {
    loadScreenUI_.supportCallback = [&sdkService] { sdkService.OpenSupportPage(); };
}

void LoadScreenController::Open(LoadScreenReason reason, bool showSlider) {
    pauseService_.Pause(this);
    loadScreenUI_.ShowProgressSlider(showSlider);
    loadScreenUI_.Open(reason);
}

Engine::Task<> LoadScreenController::OpenAsync(LoadScreenReason reason, bool showSlider,
                                               Engine::CancellationToken token) {
    if (loadScreenUI_.IsOpened()) co_return;
    pauseService_.Pause(this);
    loadScreenUI_.ShowProgressSlider(showSlider);
    co_await loadScreenUI_.OpenAsync(reason, token);
}

void LoadScreenController::Close(LoadScreenReason reason) {
    std::exchange(closing_, {}).Cancel();
    pauseService_.Resume(this);
    loadScreenUI_.Close(reason);
}

Engine::Task<> LoadScreenController::PlayProgressToStageAsync(float seconds, int stage,
                                                              Engine::CancellationToken token, bool fake) {
    const Engine::CancellationSource end{token, closing_.Token()};
    loadScreenUI_.ShowProgressSlider(true);
    loadScreenUI_.SetProgressPercent(stage, fake, seconds);
    co_await Engine::UnscaledSeconds(seconds, end.Token());
}

}  // namespace Infrastructure

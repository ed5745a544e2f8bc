/*
 * Runs a scene's start and, once a change of scene begins, cancels it and takes the scene's
 * systems down.
 */
#include "quarrow/core/scopes/SceneFlow.h"

#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

Engine::Task<> SceneFlow::StartAsync(Engine::CancellationToken) {
    // Subscribed before the start, so a change of scene during it is noticed.
    leaving_ = sceneLoadController_.SubscribeProcessBeginAsync(
        [this](std::string, SceneLoadMode) { return DeinitializeSystemsAsync(); });
    Engine::CancellationToken token = startCts_.Token();
    try {
        co_await StartSceneAsync(token);
    } catch (const Engine::OperationCancelled&) {
        if (!token.IsCancelled()) throw;
    }
}

Engine::Task<> SceneFlow::DeinitializeSystemsAsync() {
    if (isDeinitializing_) co_return;
    isDeinitializing_ = true;
    // Stops the start before the registry it works with is deinitialised.
    startCts_.Cancel();
    leaving_.Dispose();
    popupService_.CloseActivePopups();
    OnLeave();
    co_await registry_.DeinitializeAsync({});
}

}  // namespace Infrastructure

#include "quarrow/toolkit/scenes/SceneLoadController.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"

namespace Infrastructure {

// Frees the way for the next transition, however this one ends. A task that waits for it may outlive the
// controller.
class SceneLoadController::Transition {
public:
    explicit Transition(SceneLoadController& controller) : controller_(controller) {}
    ~Transition() {
        if (controller_) controller_->isTransitionInProgress_ = false;
    }
    Transition(const Transition&) = delete;

private:
    Engine::Ref<SceneLoadController> controller_;
};

SceneLoadController::SceneLoadController(Engine::World& world, Engine::Scope& rootScope,
                                         IBootLoader& bootLoader, ConfigProvider& configProvider,
                                         SdkService& sdkService, LoadScreenController& loadScreenController)
    : rootScope_(rootScope),
      configProvider_(configProvider),
      sdkService_(sdkService),
      loadScreenController_(loadScreenController),
      sceneLoader_(world, rootScope, bootLoader) {}

SceneLoadController::~SceneLoadController() {
    tasks_.Clear();
}

bool SceneLoadController::IsLoadGameLevel() const {
    for (const INextSceneRule* rule : NextSceneRules()) {
        if (rule->WantsGameScene()) return true;
    }
    return false;
}

bool SceneLoadController::IsShowQuitButton() const {
    return IsGameSceneActive() && std::ranges::none_of(NextSceneRules(), [](const INextSceneRule* rule) {
               return rule->LocksMenu();
           });
}

bool SceneLoadController::TryBeginSceneTransition(const std::string& sceneName, SceneLoadMode mode) {
    if (isTransitionInProgress_) {
        Engine::Log::Warning(
            "Scene transition to '{}' with mode '{}' ignored because another scene transition is already in "
            "progress.",
            sceneName, mode == SceneLoadMode::Additive ? "Additive" : "Single");
        return false;
    }
    return isTransitionInProgress_ = true;
}

Engine::Task<> SceneLoadController::InvokeProcessBeginAsync(std::string sceneName, SceneLoadMode mode) {
    OnProcessBegin.Raise(sceneName, mode);
    std::vector<Engine::Task<>> unfinished;
    OnBeforeUnload.Raise(unfinished);
    for (Engine::Task<>& task : unfinished) {
        try {
            co_await task;
        } catch (...) {
            Engine::Log::Exception("[Scene] the old scene did not end well; the next one comes",
                                   std::current_exception());
        }
    }
}

Engine::Task<std::string> SceneLoadController::SwitchAdditiveScene(std::string target,
                                                                   Engine::CancellationToken token,
                                                                   std::function<void()> onComplete) {
    if (!TryBeginSceneTransition(target, SceneLoadMode::Additive)) co_return GetActiveSceneName();
    Transition transition(*this);
    co_await loadScreenController_.OpenAsync(LoadScreenReason::LoadScene, false, token);
    co_await InvokeProcessBeginAsync(target, SceneLoadMode::Additive);
    if (isRemoteUpdateScheduled_) {
        Engine::Log::Info("[CODE] Delayed remote config update.");
        configProvider_.SetConfigsFromRemoteSource(
            [this](std::string_view table) { return sdkService_.GetConfigText(table); });
        isRemoteUpdateScheduled_ = false;
    }
    std::string loaded = co_await sceneLoader_.SwitchAdditiveScene(target, token, std::move(onComplete));
    OnProcessFinish.Raise(loaded, SceneLoadMode::Additive);
    co_return loaded;
}

Engine::Task<> SceneLoadController::LoadMainSceneAsync() {
    if (!TryBeginSceneTransition(SceneNames::Main, SceneLoadMode::Single)) co_return;
    Transition transition(*this);
    co_await InvokeProcessBeginAsync(SceneNames::Main, SceneLoadMode::Single);
    co_await sceneLoader_.LoadMainScene({});
}

void SceneLoadController::Run(Engine::Task<std::string> transition) {
    tasks_.Run(
        [](Engine::Task<std::string> running) -> Engine::Task<> { co_await running; }(std::move(transition)));
}

}  // namespace Infrastructure

// Every change of scene goes through here: the load screen comes up, the subscribers are told, the old scene
// tears itself down, a remote configuration that arrived meanwhile is applied, the scenes change places. The
// new scene's own flow closes the load screen. One transition runs at a time; another one asked for meanwhile
// is refused.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/scenes/SceneLoader.h"

namespace Infrastructure {

class ConfigProvider;
class LoadScreenController;
class SdkService;

// Which scene comes next. The level session and the menu's unlocking each have a say.
class INextSceneRule {
public:
    virtual ~INextSceneRule() = default;
    virtual bool WantsGameScene() const = 0;
    // Until the menu is unlocked, a level can't be left.
    virtual bool LocksMenu() const { return false; }
};

class SceneLoadController : public Engine::Referable {
public:
    SceneLoadController(Engine::World& world, Engine::Scope& rootScope, IBootLoader& bootLoader,
                        ConfigProvider& configProvider, SdkService& sdkService,
                        LoadScreenController& loadScreenController);
    ~SceneLoadController();

    // When a transition begins, and at its end.
    Engine::Event<const std::string&, SceneLoadMode> OnProcessBegin;
    Engine::Event<const std::string&, SceneLoadMode> OnProcessFinish;
    // After the first: a service with something left to do adds it, and the old scene stands until then.
    Engine::Event<std::vector<Engine::Task<>>&> OnBeforeUnload;

    void LoadNextScene() { Run(SwitchAdditiveScene(NextScene(), cts_.Token())); }
    void LoadGameScene() { Run(SwitchAdditiveScene(SceneNames::Game, cts_.Token())); }
    void LoadMetaScene() { Run(SwitchAdditiveScene(SceneNames::Meta, cts_.Token())); }
    Engine::Task<std::string> LoadNextSceneAsync(Engine::CancellationToken token) {
        return SwitchAdditiveScene(NextScene(), token);
    }
    Engine::Task<std::string> SwitchAdditiveScene(std::string target, Engine::CancellationToken token,
                                                  std::function<void()> onComplete = {});
    // The soft reset: the boot scene alone, from the start.
    Engine::Task<> LoadMainSceneAsync();
    Engine::Task<> UnloadAllAdditiveScenes(Engine::CancellationToken token) {
        return sceneLoader_.UnloadAllAdditiveScenes(token);
    }

    // The remote configuration has changed; it counts from the next change of scene on.
    void ScheduleRemoteUpdate() { isRemoteUpdateScheduled_ = true; }

    // Counts the scenes in a row that couldn't be shown.
    int NoteFailed() { return ++failedInARow_; }
    void NoteShown() { failedInARow_ = 0; }

    bool IsLoadGameLevel() const;
    // Whether the settings offer to leave the level.
    bool IsShowQuitButton() const;
    std::string GetActiveSceneName() const { return sceneLoader_.GetActiveSceneName(); }
    bool IsGameSceneActive() const { return GetActiveSceneName() == SceneNames::Game; }
    bool IsMetaSceneActive() const { return GetActiveSceneName() == SceneNames::Meta; }
    void DisposeCancellationToken() { cts_.Cancel(); }

private:
    class Transition;

    // Made when the first scene is chosen and no sooner: they read tables that the start may still replace.
    const Engine::Collection<INextSceneRule>& NextSceneRules() const {
        return rootScope_.ResolveAll<INextSceneRule>();
    }
    std::string NextScene() const { return IsLoadGameLevel() ? SceneNames::Game : SceneNames::Meta; }
    Engine::Task<> InvokeProcessBeginAsync(std::string sceneName, SceneLoadMode mode);
    bool TryBeginSceneTransition(const std::string& sceneName, SceneLoadMode mode);
    void Run(Engine::Task<std::string> transition);

    Engine::Scope& rootScope_;
    ConfigProvider& configProvider_;
    SdkService& sdkService_;
    LoadScreenController& loadScreenController_;
    SceneLoader sceneLoader_;
    Engine::CancellationSource cts_;
    Engine::TaskScope tasks_;
    bool isRemoteUpdateScheduled_ = false;
    bool isTransitionInProgress_ = false;
    int failedInARow_ = 0;
};

}  // namespace Infrastructure

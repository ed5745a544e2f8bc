// Loads and unloads the game's scenes by name and keeps the one scene that lies above the boot scene. A
// scene's builder puts a SceneScope on the scene's object; the loader builds it as a child of the root scope,
// which starts the scene's flow. Exclusive operations wait for one another.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/container/EntryPoints.h"
#include "engine/scene/World.h"
#include "engine/tasks/Completion.h"

namespace Infrastructure {

struct SceneNames {
    static constexpr const char* Main = "0_main";
    static constexpr const char* Meta = "1_meta";
    static constexpr const char* Game = "2_game";
};

enum class SceneLoadMode : uint8_t { Single = 0, Additive = 1 };

// The dependency scope of a scene and what it runs; ends with the scene. The running scopes are ticked in the
// order in which they were built, the root scope first.
class SceneScope final : public Engine::Component {
public:
    using Configure = std::function<void(Engine::ScopeBuilder&, Engine::SceneObject& scene)>;

    // `demand` asks for what the scene can't do without, such as its flow. When it throws, there is no scene.
    explicit SceneScope(Configure configure, void (*demand)(Engine::Scope&) = nullptr)
        : configure_(std::move(configure)), demand_(demand) {}
    void Build(Engine::Scope* parent);
    Engine::Scope& Services() { return *scope_; }
    void OnDestroyed() override;

    // Every built scope's entry points, oldest first.
    static const std::vector<SceneScope*>& Running();
    Engine::EntryPoints& Entries() { return *entries_; }

private:
    Configure configure_;
    void (*demand_)(Engine::Scope&);
    std::unique_ptr<Engine::Scope> scope_;
    std::unique_ptr<Engine::EntryPoints> entries_;
};

// Starts the application from its boot scene, also anew while it runs. Stands outside every scope, since a
// restart ends them all.
class IBootLoader {
public:
    virtual ~IBootLoader() = default;
    virtual void LoadBootScene() = 0;
    // Ends the program with this error: the game can't start.
    virtual void GiveUp(std::exception_ptr error) = 0;
};

class SceneLoader {
public:
    SceneLoader(Engine::World& world, Engine::Scope& rootScope, IBootLoader& bootLoader)
        : world_(world), rootScope_(rootScope), bootLoader_(bootLoader) {}

    // Replaces the scene above the boot scene, also by a new copy of itself. Returns the name of what is
    // loaded then. If that scene was loaded while the call had to wait, it stays as it is: `onComplete` isn't
    // called.
    Engine::Task<std::string> SwitchAdditiveScene(std::string target, Engine::CancellationToken token,
                                                  std::function<void()> onComplete = {});
    // Loads the boot scene as the only one. Everything else goes first, the caller too: nothing returns.
    Engine::Task<> LoadMainScene(Engine::CancellationToken token);
    Engine::Task<> UnloadAllAdditiveScenes(Engine::CancellationToken token);

    // The scene above the boot scene; empty when there is none.
    std::string GetActiveSceneName() const;

private:
    Engine::Task<> UnloadAdditive();

    Engine::World& world_;
    Engine::Scope& rootScope_;
    IBootLoader& bootLoader_;
    Engine::AsyncGate gate_;
    Engine::Ref<Engine::SceneObject> additive_;
};

}  // namespace Infrastructure

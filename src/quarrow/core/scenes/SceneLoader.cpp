/*
 * Swaps the single scene above the boot scene behind a gate that admits one operation at a time. A
 * switch unloads the old scene, loads the new one and calls Build on its SceneScope, which fills a
 * scope, injects the objects and starts the entry points. Built scopes stand in a shared list
 * until they are destroyed.
 */
#include "quarrow/core/scenes/SceneLoader.h"

namespace Infrastructure {
namespace {

std::vector<SceneScope*>& RunningScopes() {
    static std::vector<SceneScope*> scopes;
    return scopes;
}

}  // namespace

void SceneScope::Build(Engine::Scope* parent) {
    scope_ = std::make_unique<Engine::Scope>(
        [this](Engine::ScopeBuilder& services) { configure_(services, Object()); }, parent);
    Object().InjectAll(*scope_);
    // Comes before the listing below, so a scope whose demand throws never counts as running.
    if (demand_) demand_(*scope_);
    entries_ = std::make_unique<Engine::EntryPoints>(*scope_);
    RunningScopes().push_back(this);
    entries_->Start();
}

void SceneScope::OnDestroyed() {
    std::erase(RunningScopes(), this);
    // The entry points were made from the scope, so they end before it.
    entries_.reset();
    scope_.reset();
}

const std::vector<SceneScope*>& SceneScope::Running() {
    return RunningScopes();
}

Engine::Task<> SceneLoader::UnloadAdditive() {
    // Emptied before the wait, so no active scene is reported while the old one goes.
    auto old = std::exchange(additive_, {});
    if (old) co_await world_.UnloadSceneAsync(old);
}

Engine::Task<std::string> SceneLoader::SwitchAdditiveScene(std::string target,
                                                           Engine::CancellationToken token,
                                                           std::function<void()> onComplete) {
    if (target.empty()) throw std::invalid_argument("Scene name is null or empty!");
    bool hadToWait = gate_.IsTaken();
    auto pass = co_await gate_.Enter(token);
    if (hadToWait && GetActiveSceneName() == target) co_return target;
    co_await UnloadAdditive();
    additive_ = co_await world_.LoadSceneAsync(target, false, token);
    additive_->Get<SceneScope>().Build(&rootScope_);
    if (onComplete) onComplete();
    co_return target;
}

Engine::Task<> SceneLoader::LoadMainScene(Engine::CancellationToken token) {
    auto pass = co_await gate_.Enter(token);
    bootLoader_.LoadBootScene();
    // The condition is never true: only cancelling ends this wait, and the gate stays taken
    // meanwhile.
    co_await Engine::Until([] { return false; }, token);
}

Engine::Task<> SceneLoader::UnloadAllAdditiveScenes(Engine::CancellationToken token) {
    auto pass = co_await gate_.Enter(token);
    co_await UnloadAdditive();
}

std::string SceneLoader::GetActiveSceneName() const {
    return additive_ ? additive_->Name() : std::string();
}

}  // namespace Infrastructure

// All scene objects of a running game, and the calls that move them through a frame. Scenes stand side by
// side: the boot scene stays, others come and go.
//
// One frame, as the game loop calls it:
//     StartNew, then for each physics step: PhysicsStep ... , then Update, LateUpdate, ..., EndFrame
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/FrameClock.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Counters that rise with every change to the interface's rectangles. Layout and drawing compare them, and do
// nothing while nothing has changed.
struct RectChanges {
    uint32_t order = 0;  // came, went, switched on or off, changed parent or place among siblings
    uint32_t size = 0;
    uint32_t place = 0;    // moved, turned or scaled in the world
    uint32_t content = 0;  // told by the interface toolkit: something wishes another size
    uint32_t looks = 0;    // told by the interface toolkit: something is to be painted anew

    bool operator==(const RectChanges&) const = default;
};

class World {
public:
    explicit World(const FrameClock& clock);
    ~World();
    // Removes everything at once, as the program's end does.
    void Clear();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    const FrameClock& Clock() const { return clock_; }
    RectChanges& Changes() { return changes_; }

    // A top-level object of no scene: it survives every scene change.
    SceneObject& AddRoot(std::string name);

    // Scenes are built by a function under their key; what it creates stands below the given object.
    using SceneBuilder = std::function<void(SceneObject& scene)>;
    void RegisterScene(const std::string& key, SceneBuilder build);
    // In single mode the objects of all other scenes are removed before the new ones are made. Takes a frame.
    Task<Ref<SceneObject>> LoadSceneAsync(std::string key, bool single, CancellationToken token = {});
    Task<> UnloadSceneAsync(Ref<SceneObject> scene);
    auto Roots() const { return top_->Children(); }
    // The first active object of that name or path end anywhere.
    SceneObject* FindObject(std::string_view path) const;

    void StartNew();
    void PhysicsStep();
    void Update();
    void LateUpdate();
    // Removes what was destroyed, children first.
    void EndFrame();

    void NotifyPause(bool paused);
    void NotifyFocus(bool focused);

    // Walks the whole tree and throws when a parent, a child, a flag or a tick list is wrong; for tests.
    void CheckTree() const;

private:
    friend class Component;
    friend class SceneObject;
    void JoinTicks(Component& component);
    void LeaveTicks(Component& component);
    void RunTicks(int kind, void (Component::*call)());
    void RemoveDestroyed();
    static void Guard(Component& component, const char* what, const std::function<void()>& call);

    const FrameClock& clock_;
    RectChanges changes_;
    std::unique_ptr<SceneObject> top_;
    std::vector<SceneObject*> scenes_;
    std::map<std::string, SceneBuilder> builders_;
    std::vector<Component*> ticks_[Component::TickCount];
    std::vector<Ref<Component>> starting_, spareStarting_;  // they take turns, so that neither grows anew
    std::vector<SceneObject*> destroyed_;
};

}  // namespace Engine

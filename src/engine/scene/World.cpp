/*
 * Owns the object tree below one nameless top object and runs the frame's calls over it. An
 * enabled component waits in a starting list until StartNew, then joins the tick lists of its
 * kinds. Destroyed objects stay in the tree until RemoveDestroyed, so callbacks may destroy things
 * while lists are being walked. Exceptions from component callbacks run here are logged, and the
 * next component still gets its turn.
 */
#include "engine/scene/World.h"

#include "engine/base/Log.h"
#include "engine/tasks/TaskLoop.h"

namespace Engine {

World::World(const FrameClock& clock) : clock_(clock), top_(new SceneObject(*this, "", false)) {
    // The top has no parent to take its state from; were it inactive, everything below would be
    // too.
    top_->active_ = true;
}

// Tears down while the other members still live: left to themselves, the tick lists and destroyed_
// would go before top_.
World::~World() {
    Clear();
}

void World::Clear() {
    for (size_t i = top_->children_.size(); i-- > 0;) top_->children_[i]->Destroy();
    RemoveDestroyed();
}

SceneObject& World::AddRoot(std::string name) {
    return top_->AddChild(std::move(name));
}

void World::RegisterScene(const std::string& key, SceneBuilder build) {
    builders_[key] = std::move(build);
}

Task<Ref<SceneObject>> World::LoadSceneAsync(std::string key, bool single, CancellationToken token) {
    auto builder = builders_.find(key);
    if (builder == builders_.end())
        throw std::runtime_error("there is no scene '" + key + "'; name it in RegisterScene");
    // The caller may belong to a scene that is about to go, so nothing is removed during its call.
    // The map iterator stays valid if other scenes are registered meanwhile.
    co_await NextFrame(token);
    if (single) {
        std::vector<SceneObject*> old = std::exchange(scenes_, {});
        for (size_t i = old.size(); i-- > 0;) old[i]->Destroy();
        // Not left to EndFrame: the old objects have to be gone before the builder runs.
        RemoveDestroyed();
    }
    SceneObject& scene = AddRoot(key);
    scenes_.push_back(&scene);
    builder->second(scene);
    co_return Ref<SceneObject>(scene);
}

Task<> World::UnloadSceneAsync(Ref<SceneObject> scene) {
    if (!scene) co_return;
    std::erase(scenes_, scene.Get());
    scene->Destroy();
    co_await NextFrame();
}

SceneObject* World::FindObject(std::string_view path) const {
    std::vector<SceneObject*> queue;
    for (SceneObject* root : Roots()) queue.push_back(root);
    for (size_t i = 0; i < queue.size(); ++i) {
        SceneObject* object = queue[i];
        if (!object->active_ || object->destroyed_) continue;
        std::string full = object->Path();
        if (object->name_ == path || full == path) return object;
        // A path must begin at a whole name: "menu/Button" finds "Root/menu/Button", but
        // "enu/Button" does not.
        if (full.size() > path.size() && full.ends_with(path) && full[full.size() - path.size() - 1] == '/')
            return object;
        for (SceneObject* child : object->Children()) queue.push_back(child);
    }
    return nullptr;
}

void World::Guard(Component& component, const char* what, const std::function<void()>& call) {
    try {
        call();
    } catch (...) {
        Log::Exception(fmt::format("[{}] {} of '{}' failed", ShortTypeName(typeid(component)), what,
                                   component.Object().Path()),
                       std::current_exception());
    }
}

// One not yet started is only queued here, perhaps twice; StartNew calls again once started_ is
// set, and skips the second entry.
void World::JoinTicks(Component& component) {
    if (!component.started_) {
        starting_.push_back(&component);
        return;
    }
    for (int kind = 0; kind < Component::TickCount; ++kind) {
        if (!component.ticks_[kind] || component.tickIndex_[kind] >= 0) continue;
        component.tickIndex_[kind] = static_cast<int32_t>(ticks_[kind].size());
        ticks_[kind].push_back(&component);
    }
}

void World::LeaveTicks(Component& component) {
    for (int kind = 0; kind < Component::TickCount; ++kind) {
        // Leaves a hole instead of erasing, since RunTicks may be walking this list and the other
        // components' indexes must stay right.
        if (component.tickIndex_[kind] >= 0)
            ticks_[kind][static_cast<size_t>(component.tickIndex_[kind])] = nullptr;
        component.tickIndex_[kind] = -1;
    }
}

void World::StartNew() {
    if (starting_.empty()) return;
    // Components that arrive during OnStarted land in the other list and wait for the next
    // StartNew.
    auto starting = std::exchange(starting_, std::move(spareStarting_));
    for (const Ref<Component>& item : starting) {
        Component* component = item.Get();
        if (!component || !component->running_ || component->started_) continue;
        component->started_ = true;
        // Joins before OnStarted, so that a component which stops itself there can be taken out
        // again; joined afterwards, it would tick while stopped.
        JoinTicks(*component);
        Guard(*component, "OnStarted", [&] { component->OnStarted(); });
    }
    starting.clear();
    spareStarting_ = std::move(starting);
}

void World::RunTicks(int kind, void (Component::*call)()) {
    auto& list = ticks_[kind];
    // The count is fixed first: what joins during the walk ticks next time. Access is by index, as
    // joining may reallocate the list.
    size_t count = list.size();
    for (size_t i = 0; i < count; ++i) {
        Component* component = list[i];
        if (!component) continue;
        try {
            (component->*call)();
        } catch (...) {
            Log::Exception(fmt::format("[{}] a tick of '{}' failed", ShortTypeName(typeid(*component)),
                                       component->Object().Path()),
                           std::current_exception());
        }
    }
    // Closes the holes in order and renumbers: A, hole, B becomes A at 0 and B at 1.
    size_t kept = 0;
    for (Component* component : list) {
        if (!component) continue;
        component->tickIndex_[kind] = static_cast<int32_t>(kept);
        list[kept++] = component;
    }
    list.resize(kept);
}

void World::PhysicsStep() {
    RunTicks(Component::PhysicsTick, &Component::PhysicsStep);
}
void World::Update() {
    RunTicks(Component::UpdateTick, &Component::Update);
}
void World::LateUpdate() {
    RunTicks(Component::LateTick, &Component::LateUpdate);
}
void World::EndFrame() {
    RemoveDestroyed();
}

void World::RemoveDestroyed() {
    // A callback may destroy more; what stands below something destroyed goes with it.
    for (size_t i = 0; i < destroyed_.size(); ++i) {
        SceneObject* object = destroyed_[i];
        if (!object) continue;
        // Leaves the object to its parent's own removal. With Child queued before Parent, Child is
        // passed over here and goes when Parent is torn down; in the reverse order its entry is
        // blanked below.
        bool parentGoesToo = object->parent_->destroyed_;
        if (parentGoesToo) continue;
        object->TearDown();
        // Deleting the object deletes what stands below it, so later entries for those must go
        // first or they would dangle. This comes after TearDown, whose callbacks may have queued
        // more.
        for (size_t k = i + 1; k < destroyed_.size(); ++k) {
            for (SceneObject* above = destroyed_[k]; above; above = above->parent_) {
                if (above != object) continue;
                destroyed_[k] = nullptr;
                break;
            }
        }
        // A scene destroyed directly, without UnloadSceneAsync, must leave this list too, or the
        // next single load would use a dead pointer.
        std::erase(scenes_, object);
        object->LeaveParent().reset();
        destroyed_[i] = nullptr;
    }
    destroyed_.clear();
}

void World::NotifyPause(bool paused) {
    for (Component* component : top_->FindAllBelow<Component>()) {
        Guard(*component, "OnPause", [&] { component->OnPause(paused); });
    }
}
void World::NotifyFocus(bool focused) {
    for (Component* component : top_->FindAllBelow<Component>()) {
        Guard(*component, "OnFocus", [&] { component->OnFocus(focused); });
    }
}

void World::CheckTree() const {
    auto require = [](bool holds, const SceneObject& object, const char* what) {
        if (!holds) throw std::logic_error("'" + object.Path() + "': " + what);
    };
    std::vector<const SceneObject*> queue{top_.get()};
    for (size_t i = 0; i < queue.size(); ++i) {
        const SceneObject& object = *queue[i];
        for (const SceneObject* child : object.Children()) {
            require(child->parent_ == &object, *child, "its parent does not know it");
            require(child->active_ == (object.active_ && child->activeSelf_), *child,
                    "wrongly active or inactive");
            require(!object.destroyed_ || child->destroyed_, *child, "outlives its destroyed parent");
            queue.push_back(child);
        }
        for (const Component* component : object.Components()) {
            require(component->object_ == &object, object, "a component belongs to another object");
            // Destroyed objects are exempt, as they may have stopped while their flags still say
            // otherwise.
            require(component->running_ == (object.active_ && component->enabled_) || object.destroyed_,
                    object, "a component runs that should not, or the reverse");
            for (int kind = 0; kind < Component::TickCount; ++kind) {
                int32_t index = component->tickIndex_[kind];
                // An index below zero means the component is in no list of that kind.
                require(index < 0 || ticks_[kind][static_cast<size_t>(index)] == component, object,
                        "a tick list is wrong");
            }
        }
    }
}

}  // namespace Engine

// A part of a scene object: what it shows, how it behaves. Override what is needed; what is not overridden
// costs nothing. An exception in a callback is logged with the object's path, and the game goes on.
//
//     created   once, when the object is first active in the scene      (inject before: see SceneObject)
//     enabled   each time object and component are both on              disabled, when one of them goes off
//     started   once, before the first frame in which it takes part
//     Update, PhysicsStep, LateUpdate      while enabled
//     destroyed at the end of the frame in which it was destroyed
#pragma once

#include <cstdint>

#include "engine/base/Handle.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {

class RectTransform;
class Scope;
class SceneObject;
class Transform;
class World;

class Component : public Referable {
public:
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component() = default;

    SceneObject& Object() const { return *object_; }
    Transform& GetTransform() const;
    // Throws for an object that is no rectangle.
    RectTransform& GetRectTransform() const;
    World& GetWorld() const;
    template <class T>
    T* Find() const;  // a neighbour on the same object

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return running_; }

    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStarted() {}
    virtual void Update() {}
    virtual void PhysicsStep() {}
    virtual void LateUpdate() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    // The object's place in the world changed, through a parent too; told once until the new place is
    // read.
    virtual void OnMoved() {}
    virtual void OnLayerChanged() {}
    virtual void OnPause(bool paused) { (void)paused; }
    virtual void OnFocus(bool focused) { (void)focused; }

protected:
    // Work that ends with the object at the latest.
    void Run(Task<> task) const;
    // Cancelled when the object is destroyed.
    CancellationToken DestroyToken() const;

private:
    friend class SceneObject;
    friend class World;
    enum Tick : uint8_t { UpdateTick, PhysicsTick, LateTick, TickCount };

    SceneObject* object_ = nullptr;
    void (*inject_)(Component&, Scope&) = nullptr;
    int32_t tickIndex_[TickCount] = {-1, -1, -1};
    bool ticks_[TickCount] = {};
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
    bool running_ = false;
};

}  // namespace Engine

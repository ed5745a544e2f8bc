// An object that is used again and again: taken from its pool, shown, and back. A feature takes one and plays
// it; the item goes back by itself when its effect has ended. A class of items overrides what it does
// differently:
//
//     class TargetMarker final : public PoolableObject {
//         void OnPoolGet() override { PoolableObject::OnPoolGet(); arrow_->Rewind(); }
//     };
#pragma once

#include "engine/scene/SceneObject.h"

namespace Infrastructure::Pool {

class ComponentSubPool;

class PoolableObject : public Engine::Component {
public:
    bool IsInPool() const { return isInPool_; }
    // The first item of a kind has 1.
    int32_t PooledId() const { return pooledId_; }
    // Does nothing when it is there already.
    void ReleaseToPool();
    void SetParent(Engine::SceneObject& parent) { Object().SetParent(parent); }

protected:
    friend class ComponentSubPool;
    // Once, right after it was made and before the first release; the object is still off.
    virtual void OnCreate() {}
    virtual void OnPoolGet() { Object().SetActive(true); }
    virtual void OnPoolRelease() { Object().SetActive(false); }

private:
    Engine::Ref<ComponentSubPool> pool_;
    int32_t pooledId_ = 0;
    bool isInPool_ = false;
};

// A plain object. Switching it off, alone or with all that stands around it, gives it back too.
class PoolableSceneObject final : public PoolableObject {
public:
    void OnDisabled() override { ReleaseToPool(); }
};

}  // namespace Infrastructure::Pool

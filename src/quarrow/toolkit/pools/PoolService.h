// The registry of all pools, for the whole run. Its pools stand below its own object (FeatureList::Pool adds
// them); another one can be loaded when it is first needed, by its key in the asset catalogue.
//
//     FloatingIconPool& icons = pools.Get<FloatingIconPool>();
//
// Every change of scene sends all items back.
#pragma once

#include <list>

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/pools/TaggedTypeKey.h"

namespace Infrastructure::Pool {

class PoolService final : public Engine::Component,
                          public ISystemInitializableAsync,
                          public ISystemDeinitializable {
public:
    void Construct(Instantiator& instantiator) { instantiator_ = &instantiator; }

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;

    template <class T>
    T& Get(std::string_view poolTag = {}) const {
        return static_cast<T&>(Find({std::string(poolTag), typeid(T)}));
    }
    // Null when there is none.
    template <class T>
    T* TryGet(std::string_view poolTag = {}) const {
        return static_cast<T*>(TryFind({std::string(poolTag), typeid(T)}));
    }
    // Loaded by its class name unless a key is given. A pool whose items need the services of a scene is made
    // by that scene's instantiator, and goes by UnregisterAndDestroy before the scene ends.
    // Nothing in the game uses this yet: it waits for a feature that loads its pool late.
    template <class T>
    Engine::Task<Engine::Ref<T>> GetOrRegister(Engine::CancellationToken token, std::string poolTag = {},
                                               std::string guid = std::string(Engine::ShortTypeName<T>()),
                                               Instantiator* scopedInstantiator = nullptr) {
        co_return static_cast<T*>(
            co_await GetOrRegister({std::move(poolTag), typeid(T)}, std::move(guid), WantedComponent::Of<T>(),
                                   scopedInstantiator ? *scopedInstantiator : *instantiator_, token));
    }

    void ReleaseAllToPool();
    // For a pool that is no longer needed, with its items and its object.
    void UnregisterAndDestroy(ComponentPoolBase& pool);

private:
    struct Entry {
        TaggedTypeKey key;
        Engine::Ref<ComponentPoolBase> pool;
    };
    Engine::Task<> RegisterAsync(ComponentPoolBase& pool, Engine::CancellationToken token);
    Engine::Task<ComponentPoolBase*> GetOrRegister(TaggedTypeKey key, std::string guid,
                                                   WantedComponent wanted, Instantiator& instantiator,
                                                   Engine::CancellationToken token);
    ComponentPoolBase& Find(const TaggedTypeKey& key) const;
    ComponentPoolBase* TryFind(const TaggedTypeKey& key) const;

    Instantiator* instantiator_ = nullptr;
    std::list<Entry> pools_;
    Engine::AsyncGate loading_;
    bool isInit_ = false;
};

}  // namespace Infrastructure::Pool

#include "quarrow/toolkit/pools/PoolService.h"

namespace Infrastructure::Pool {

using Engine::Task;

Task<> PoolService::InitializeAsync(Engine::CancellationToken token) {
    if (isInit_) co_return;
    std::vector<Task<>> registrations;
    for (Engine::SceneObject* child : Object().Children()) {
        if (auto* pool = child->Find<ComponentPoolBase>())
            registrations.push_back(RegisterAsync(*pool, token));
    }
    co_await Engine::WhenAll(std::move(registrations));
    isInit_ = true;
}

Task<> PoolService::RegisterAsync(ComponentPoolBase& pool, Engine::CancellationToken token) {
    TaggedTypeKey key = TaggedTypeKey::Of(pool.Tag(), typeid(pool));
    auto refuseDuplicate = [&] {
        if (!TryFind(key)) return;
        throw std::runtime_error(fmt::format("Duplicate key: {}. Try set another Tag of {}.", key.Text(),
                                             Engine::ShortTypeName(key.type)));
    };
    refuseDuplicate();
    co_await pool.InitializeAsync(token);
    refuseDuplicate();
    pools_.push_back({key, pool});
}

Task<ComponentPoolBase*> PoolService::GetOrRegister(TaggedTypeKey key, std::string guid,
                                                    WantedComponent wanted, Instantiator& instantiator,
                                                    Engine::CancellationToken token) {
    // One at a time: a second request for a pool that is being made gets the same one.
    auto pass = co_await loading_.Enter(token);
    if (ComponentPoolBase* known = TryFind(key)) co_return known;
    Engine::SceneObject* object = co_await instantiator.InstantiateAsync(guid, Object(), {}, wanted, token);
    Engine::Ref<ComponentPoolBase> pool = object->Get<ComponentPoolBase>();
    try {
        co_await RegisterAsync(*pool, token);
    } catch (...) {
        if (pool) UnregisterAndDestroy(*pool);
        instantiator.ReleaseAddressableAsset(guid);
        throw;
    }
    co_return pool.Get();
}

ComponentPoolBase* PoolService::TryFind(const TaggedTypeKey& key) const {
    for (const Entry& entry : pools_) {
        if (entry.pool && entry.key == key) return entry.pool.Get();
    }
    return nullptr;
}

ComponentPoolBase& PoolService::Find(const TaggedTypeKey& key) const {
    if (ComponentPoolBase* pool = TryFind(key)) return *pool;
    throw std::runtime_error("Item with key " + key.Text() + " is not registered");
}

void PoolService::ReleaseAllToPool() {
    for (const Entry& entry : pools_) {
        if (entry.pool) entry.pool->ReleaseAllToPool();
    }
}

void PoolService::UnregisterAndDestroy(ComponentPoolBase& pool) {
    std::erase_if(pools_, [&](const Entry& entry) { return !entry.pool || entry.pool == &pool; });
    pool.ReleaseAllToPool();
    pool.Destroy();
    pool.Object().Destroy();
}

void PoolService::Deinitialize() {
    for (const Entry& entry : pools_) {
        if (entry.pool) entry.pool->Destroy();
    }
    pools_.clear();
    isInit_ = false;
}

}  // namespace Infrastructure::Pool

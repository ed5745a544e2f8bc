#include "quarrow/toolkit/pools/ComponentSubPool.h"

namespace Infrastructure::Pool {

using Engine::CancellationToken;
using Engine::Ref;
using Engine::Task;

void PoolableObject::ReleaseToPool() {
    if (pool_) pool_->Release(*this);
}

Task<const ObjectTemplate*> AssetSourceData::GetTemplateAsync(AssetProvider& assetProvider,
                                                              const std::type_info& component,
                                                              CancellationToken token) const {
    if (sceneObjectTemplate_.layOut) co_return &sceneObjectTemplate_;
    if (!resourceFullPath_.empty())
        co_return &assetProvider.ResourcesLoadTemplate(resourceFullPath_, component);
    co_return co_await assetProvider.LoadTemplateAsync(addressablePath_, component, std::move(token));
}

ComponentSubPool::ComponentSubPool(Instantiator& instantiator, AssetProvider& assetProvider,
                                   Engine::SceneObject& parentRoot, AssetSourceData source,
                                   const PoolSettings& settings, WantedComponent item,
                                   std::string_view poolTag)
    : instantiator_(instantiator),
      assetProvider_(assetProvider),
      parentRoot_(parentRoot),
      source_(std::move(source)),
      settings_(settings),
      item_(item),
      containerKey_(poolTag.empty() ? fmt::format("[{}]", Engine::ShortTypeName(item.type))
                                    : fmt::format("[{} - {}]", poolTag, Engine::ShortTypeName(item.type))) {}

Task<> ComponentSubPool::InitializeAsync(CancellationToken token) {
    if (template_) co_return;
    template_ = co_await source_.GetTemplateAsync(assetProvider_, item_.type, std::move(token));
    activeElements_.reserve(static_cast<size_t>(settings_.preWarmCount));
    inactiveElements_.reserve(static_cast<size_t>(settings_.preWarmCount));
    for (int i = 0; i < settings_.preWarmCount; ++i) {
        PoolableObject& item = Create();
        inactiveElements_.push_back(item);
        item.isInPool_ = true;
    }
}

PoolableObject& ComponentSubPool::Create() {
    static const ObjectTemplate None;
    Engine::SceneObject& object =
        instantiator_.Instantiate(template_ ? *template_ : None, *parentRoot_, {.isActive = false}, item_);
    auto& item = object.Get<PoolableObject>();
    item.pooledId_ = ++totalCount_;
    item.OnCreate();
    item.OnPoolRelease();
    item.pool_ = *this;
    return item;
}

bool ComponentSubPool::IsLimitReached() {
    const auto limit = static_cast<size_t>(settings_.maxPoolSize);
    if (activeElements_.size() >= limit) std::erase(activeElements_, nullptr);
    if (activeElements_.size() < limit) return false;
    if (settings_.logOnMaxReach) {
        Engine::Log::Write(*settings_.logOnMaxReach,
                           fmt::format("[PoolService] {} pool limit is reached! ActiveCount = {}. Limit = {}",
                                       containerKey_, activeElements_.size(), limit));
    }
    return true;
}

PoolableObject* ComponentSubPool::TakeWaiting() {
    while (!inactiveElements_.empty()) {
        Ref<PoolableObject> last = std::move(inactiveElements_.back());
        inactiveElements_.pop_back();
        if (last) return last.Get();
    }
    return nullptr;
}

PoolableObject* ComponentSubPool::TryGetItem() {
    if (IsLimitReached() && !settings_.createNewOnMaxReach) return nullptr;
    PoolableObject* item = TakeWaiting();
    if (!item) item = &Create();
    activeElements_.push_back(*item);
    item->isInPool_ = false;
    item->OnPoolGet();
    return item;
}

void ComponentSubPool::Release(PoolableObject& item) {
    auto out = std::find(activeElements_.begin(), activeElements_.end(), &item);
    if (out != activeElements_.end()) {
        *out = std::move(activeElements_.back());
        activeElements_.pop_back();
        PutBack(item);
    }
    if (settings_.resetParentOnRelease && parentRoot_) item.SetParent(*parentRoot_);
}

// An item may ask to be released from within its own release: by then it is no longer out.
void ComponentSubPool::PutBack(PoolableObject& item) {
    item.OnPoolRelease();
    inactiveElements_.push_back(item);
    item.isInPool_ = true;
}

void ComponentSubPool::ReleaseAllToPool() {
    while (!activeElements_.empty()) {
        Ref<PoolableObject> item = std::move(activeElements_.back());
        activeElements_.pop_back();
        if (item) PutBack(*item);
    }
}

void ComponentSubPool::Destroy() {
    if (!std::exchange(template_, nullptr)) return;
    for (const Items& items : {std::exchange(inactiveElements_, {}), std::exchange(activeElements_, {})}) {
        for (const Ref<PoolableObject>& item : items) {
            if (item) item->Object().Destroy();
        }
    }
    totalCount_ = 0;
    source_.Release(assetProvider_);
}

}  // namespace Infrastructure::Pool

#include "quarrow/toolkit/pools/ComponentPool.h"

namespace Infrastructure::Pool {

void ComponentPoolBase::Construct(Instantiator& instantiator, AssetProvider& assetProvider,
                                  const MainUIProvider& mainUIProvider) {
    instantiator_ = &instantiator;
    assetProvider_ = &assetProvider;
    mainUIProvider_ = &mainUIProvider;
}

void ComponentPoolBase::AddSubPool(const AssetSourceData& source, const PoolSettings& settings,
                                   const WantedComponent& item) {
    subPools_.push_back(std::make_unique<ComponentSubPool>(*instantiator_, *assetProvider_, Object(), source,
                                                           settings, item, poolTag_));
}

Engine::Task<> ComponentPoolBase::InitializeAsync(Engine::CancellationToken token) {
    subPools_.clear();
    MakeSubPools();
    OnBeforeInitialize();
    for (size_t i = 0; i < subPools_.size(); ++i) co_await subPools_[i]->InitializeAsync(token);
    OnAfterInitialize();
    Object().SetActive(true);
}

void ComponentPoolBase::ReleaseAllToPool() {
    for (auto& pool : subPools_) pool->ReleaseAllToPool();
}

void ComponentPoolBase::Destroy() {
    for (auto& pool : subPools_) pool->Destroy();
}

void ComponentPoolBase::SetItemsRoot(Engine::SceneObject& root) {
    for (auto& pool : subPools_) pool->SetItemsRoot(root);
}

}  // namespace Infrastructure::Pool

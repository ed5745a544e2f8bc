// The pools that features take items from, each a component below the PoolService:
//
//     class FloatingTextPool final : public ComponentPool<FloatingTextType, PoolableFloatingText> {
//     public:
//         FloatingTextPool() : ComponentPool({{FloatingTextType::RedAlert, BuildRedAlert}, ...}) {}
//     };
//     if (PoolableFloatingText* text = texts.TryGetItem(FloatingTextType::RedAlert))
//         text->Show("Sold out", place);
//
// ComponentPoolSingle is the same for one kind of items. Where a pool's items stand is chosen in
// OnBeforeInitialize.
#pragma once

#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/ComponentSubPool.h"

namespace Infrastructure::Pool {

// What pools of one and of several kinds have in common, and all that the PoolService knows of them.
class ComponentPoolBase : public Engine::Component {
public:
    void Construct(Instantiator& instantiator, AssetProvider& assetProvider,
                   const MainUIProvider& mainUIProvider);

    // Tells several pools of one class apart; usually empty.
    const std::string& Tag() const { return poolTag_; }
    Engine::Task<> InitializeAsync(Engine::CancellationToken token);
    void ReleaseAllToPool();
    // Destroys all items, also those that are out.
    virtual void Destroy();
    // The parent of items that are made from now on.
    void SetItemsRoot(Engine::SceneObject& root);

protected:
    ComponentPoolBase(const PoolSettings& settings, std::string poolTag)
        : settings_(settings), poolTag_(std::move(poolTag)) {}

    virtual void OnBeforeInitialize() {}
    virtual void OnAfterInitialize() {}
    virtual void MakeSubPools() = 0;
    void AddSubPool(const AssetSourceData& source, const PoolSettings& settings, const WantedComponent& item);
    const MainUIProvider& MainUI() const { return *mainUIProvider_; }

    PoolSettings settings_;
    std::vector<std::unique_ptr<ComponentSubPool>> subPools_;

private:
    std::string poolTag_;
    Instantiator* instantiator_ = nullptr;
    AssetProvider* assetProvider_ = nullptr;
    const MainUIProvider* mainUIProvider_ = nullptr;
};

template <class K, class V>
class ComponentPool : public ComponentPoolBase {
public:
    struct PoolItemData {
        K poolItemKey;
        AssetSourceData source;
        std::optional<PoolSettings> specificSettings = {};
    };
    explicit ComponentPool(std::vector<PoolItemData> items, const PoolSettings& settings = {},
                           std::string poolTag = {})
        : ComponentPoolBase(settings, std::move(poolTag)), items_(std::move(items)) {}

    // Null when too many are out, or when there is no such kind.
    V* TryGetItem(const K& key) {
        if (ComponentSubPool* pool = Find(key)) return static_cast<V*>(pool->TryGetItem());
        Engine::Log::Error("[PoolService] No pool found for key {}", TextOf(key));
        return nullptr;
    }
    using ComponentPoolBase::ReleaseAllToPool;
    void ReleaseAllToPool(const K& key) {
        if (ComponentSubPool* pool = Find(key)) pool->ReleaseAllToPool();
    }
    // After which there are no kinds until the pool is initialised again.
    void Destroy() override {
        ComponentPoolBase::Destroy();
        keys_.clear();
        subPools_.clear();
    }
    using ComponentPoolBase::SetItemsRoot;
    void SetItemsRoot(const K& key, Engine::SceneObject& root) {
        if (ComponentSubPool* pool = Find(key)) pool->SetItemsRoot(root);
    }

private:
    void MakeSubPools() final {
        keys_.clear();
        for (const PoolItemData& item : items_) {
            if (Find(item.poolItemKey)) {
                Engine::Log::Error("[PoolService] Duplicate key {} in pool {}", TextOf(item.poolItemKey),
                                   Object().Name());
                continue;
            }
            keys_.push_back(item.poolItemKey);
            AddSubPool(item.source, item.specificSettings.value_or(settings_), WantedComponent::Of<V>());
        }
    }
    ComponentSubPool* Find(const K& key) const {
        for (size_t i = 0; i < keys_.size(); ++i) {
            if (keys_[i] == key) return subPools_[i].get();
        }
        return nullptr;
    }
    static std::string TextOf(const K& key) {
        if constexpr (Engine::NamedEnum<K>) {
            return std::string(Engine::EnumName(key));
        } else {
            return fmt::format("{}", key);
        }
    }

    std::vector<PoolItemData> items_;
    std::vector<K> keys_;  // of the sub-pools, in their order
};

template <class V>
class ComponentPoolSingle : public ComponentPoolBase {
public:
    explicit ComponentPoolSingle(AssetSourceData source, const PoolSettings& settings = {},
                                 std::string poolTag = {})
        : ComponentPoolBase(settings, std::move(poolTag)), source_(std::move(source)) {}

    V* TryGetItem() { return static_cast<V*>(subPools_.at(0)->TryGetItem()); }

private:
    void MakeSubPools() final { AddSubPool(source_, settings_, WantedComponent::Of<V>()); }

    AssetSourceData source_;
};

}  // namespace Infrastructure::Pool

// The items that are made from one template: those that wait and those that are out.
#pragma once

#include <optional>

#include "engine/base/Enum.h"
#include "engine/base/Log.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/pools/PoolableObject.h"

namespace Infrastructure::Pool {

struct PoolSettings {
    int preWarmCount = 0;   // made at the start
    int maxPoolSize = 100;  // out at the same time
    std::optional<Engine::LogLevel> logOnMaxReach = Engine::LogLevel::Info;
    bool createNewOnMaxReach = false;   // serves a request beyond the limit all the same
    bool resetParentOnRelease = false;  // back under the pool's own root
};

// Where a template comes from: a layout function, the key of an asset that may have to be waited for, or the
// path of one that is there at once.
class AssetSourceData {
public:
    template <class View, class... Services>
    AssetSourceData(View& (*build)(Engine::SceneObject&, Services&...)) : sceneObjectTemplate_(build) {}
    AssetSourceData(ObjectTemplate sceneObjectTemplate)
        : sceneObjectTemplate_(std::move(sceneObjectTemplate)) {}
    AssetSourceData(std::string addressablePath) : addressablePath_(std::move(addressablePath)) {}
    AssetSourceData(const char* addressablePath) : addressablePath_(addressablePath) {}
    static AssetSourceData ResourcesByPath(std::string resourceFullPath) {
        AssetSourceData source{ObjectTemplate()};
        source.resourceFullPath_ = std::move(resourceFullPath);
        return source;
    }

    // A template under a key takes a reference, which Release gives back.
    Engine::Task<const ObjectTemplate*> GetTemplateAsync(AssetProvider& assetProvider,
                                                         const std::type_info& component,
                                                         Engine::CancellationToken token) const;
    void Release(AssetProvider& assetProvider) const { assetProvider.ReleaseAsset(addressablePath_); }

private:
    std::string addressablePath_;
    std::string resourceFullPath_;
    ObjectTemplate sceneObjectTemplate_;
};

class ComponentSubPool : public Engine::Referable {
public:
    ComponentSubPool(Instantiator& instantiator, AssetProvider& assetProvider,
                     Engine::SceneObject& parentRoot, AssetSourceData source, const PoolSettings& settings,
                     WantedComponent item, std::string_view poolTag);

    Engine::Task<> InitializeAsync(Engine::CancellationToken token);
    // Null when too many are out.
    PoolableObject* TryGetItem();
    void Release(PoolableObject& item);
    void ReleaseAllToPool();
    // Destroys every item and lets the template go.
    void Destroy();
    // Where items are made from now on.
    void SetItemsRoot(Engine::SceneObject& customRoot) { parentRoot_ = customRoot; }

private:
    using Items = std::vector<Engine::Ref<PoolableObject>>;

    bool IsLimitReached();
    PoolableObject& Create();
    PoolableObject* TakeWaiting();
    void PutBack(PoolableObject& item);

    Instantiator& instantiator_;
    AssetProvider& assetProvider_;
    Engine::Ref<Engine::SceneObject> parentRoot_;
    AssetSourceData source_;
    PoolSettings settings_;
    WantedComponent item_;
    std::string containerKey_;
    const ObjectTemplate* template_ = nullptr;
    int32_t totalCount_ = 0;
    // Items may be destroyed from outside: such ones are passed over.
    Items activeElements_;
    Items inactiveElements_;
};

}  // namespace Infrastructure::Pool

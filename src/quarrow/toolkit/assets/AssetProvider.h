// Loads what is not part of a scene, by its key in the AssetCatalogue. Each successful load is one reference,
// which its caller gives back with ReleaseAsset; an asset leaves the memory with its last reference. Every
// scope has a provider of its own, which gives back the rest when the scope ends.
//
//     const SpriteAtlas* atlas = co_await assets.AddressableLoadAssetAsync<SpriteAtlas>(key, token);
//     assets.ReleaseAsset(key);
//
// A failure is an AssetResolveException and holds no reference; a cancellation passes on as it is.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"

namespace Infrastructure {

class AssetProvider final : public ISystemDeinitializable, public Engine::Referable {
public:
    static constexpr std::string_view TAG = "AssetProvider";

    explicit AssetProvider(AssetCatalogue& catalogue) : catalogue_(catalogue) {}

    template <class T>
    Engine::Task<const T*> AddressableLoadAssetAsync(std::string key, Engine::CancellationToken token = {}) {
        co_return static_cast<const T*>(
            co_await LoadAsync(std::move(key), typeid(T), typeid(T), std::move(token)));
    }
    // What copies are made from; `component` is what the caller wants of them, for messages.
    Engine::Task<const ObjectTemplate*> LoadTemplateAsync(std::string key, const std::type_info& component,
                                                          Engine::CancellationToken token = {});
    // What is there without waiting, kept until the scope ends: there is no reference to give back.
    template <class T>
    const T& ResourcesLoadAsset(const std::string& path) {
        return *static_cast<const T*>(LoadResource(path, typeid(T), typeid(T)));
    }
    const ObjectTemplate& ResourcesLoadTemplate(const std::string& path, const std::type_info& component) {
        return *static_cast<const ObjectTemplate*>(LoadResource(path, typeid(ObjectTemplate), component));
    }
    // Gives one reference back; what is not loaded is left alone.
    void ReleaseAsset(std::string_view key);
    int GetRefCount(std::string_view key) const;

    void Deinitialize() override;

private:
    struct AssetReferenceCounter {
        std::shared_ptr<AssetCatalogue::Load> load;
        int refCount = 0;
    };
    class Lease;

    Engine::Task<const void*> LoadAsync(std::string key, const std::type_info& stored,
                                        const std::type_info& requested, Engine::CancellationToken token);
    Engine::Task<const void*> LoadCountedAsync(const std::string& key, const std::type_info& stored,
                                               const std::type_info& requested,
                                               Engine::CancellationToken token);
    const void* LoadResource(const std::string& path, const std::type_info& stored,
                             const std::type_info& requested);

    AssetCatalogue& catalogue_;
    std::map<std::string, AssetReferenceCounter, std::less<>> assetRefCounters_;
    std::map<std::string, AssetCatalogue::Asset, std::less<>> assetRefResources_;
    int timesDeinitialized_ = 0;  // a load that was under way then holds nothing any more
};

}  // namespace Infrastructure

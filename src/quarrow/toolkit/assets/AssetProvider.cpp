#include "quarrow/toolkit/assets/AssetProvider.h"

#include "engine/base/Log.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::OperationCancelled;
using Engine::Task;

namespace {

Task<AssetCatalogue::Asset> Arrival(std::shared_ptr<AssetCatalogue::Load> load) {
    co_return co_await load->result.Wait();
}

}  // namespace

// The reference that a load takes at its start, and gives back unless it ends well.
class AssetProvider::Lease {
public:
    Lease(AssetProvider& provider, const std::string& key)
        : provider_(provider), key_(key), timesDeinitialized_(provider.timesDeinitialized_) {
        AssetReferenceCounter& counter = provider.assetRefCounters_[key];
        if (!counter.load) counter.load = provider.catalogue_.StartLoad(key);
        ++counter.refCount;
        load_ = counter.load;
    }
    Lease(const Lease&) = delete;
    Lease& operator=(const Lease&) = delete;
    ~Lease() {
        if (!isKept_ && IsHeld()) provider_->ReleaseAsset(key_);
    }

    auto Wait(CancellationToken token) const { return load_->result.Wait(std::move(token)); }
    bool IsHeld() const { return provider_ && provider_->timesDeinitialized_ == timesDeinitialized_; }
    void Keep() { isKept_ = true; }

private:
    Engine::Ref<AssetProvider> provider_;
    std::string key_;
    int timesDeinitialized_;
    std::shared_ptr<AssetCatalogue::Load> load_;
    bool isKept_ = false;
};

Task<const void*> AssetProvider::LoadAsync(std::string key, const std::type_info& stored,
                                           const std::type_info& requested, CancellationToken token) {
    if (key.empty())
        throw AssetResolveException(TAG, key, requested, "AssetGUID is not valid: null or empty");
    const bool isComponent = stored != requested;
    try {
        co_return co_await LoadCountedAsync(key, stored, requested, token);
    } catch (const OperationCancelled&) {
        throw;
    } catch (const AssetResolveException&) {
        if (!isComponent) throw;
        throw AssetResolveException(TAG, key, requested, "Addressable component resolve failed");
    } catch (...) {
        throw AssetResolveException(
            TAG, key, requested,
            isComponent ? "Addressable component resolve failed" : "Addressable asset load failed");
    }
}

Task<const ObjectTemplate*> AssetProvider::LoadTemplateAsync(std::string key, const std::type_info& component,
                                                             CancellationToken token) {
    co_return static_cast<const ObjectTemplate*>(
        co_await LoadAsync(std::move(key), typeid(ObjectTemplate), component, std::move(token)));
}

Task<const void*> AssetProvider::LoadCountedAsync(const std::string& key, const std::type_info& stored,
                                                  const std::type_info& requested, CancellationToken token) {
    if (!catalogue_.Has(key)) {
        if (stored == typeid(ObjectTemplate))
            Engine::Log::Error(
                "There is no template '{0}': its feature needs the line game.Template(Build{0}), or "
                "the table that names it needs another name.",
                key);
        throw AssetResolveException(TAG, key, requested, "Addressable with key is not found in locators");
    }
    Lease lease(*this, key);
    AssetCatalogue::Asset asset = co_await lease.Wait(token);
    token.ThrowIfCancelled();
    if (!asset.object || !lease.IsHeld())
        throw AssetResolveException(TAG, key, requested, "Addressable asset result is null");
    if (*asset.type != stored) {
        throw AssetResolveException(TAG, key, requested,
                                    fmt::format("Addressable asset type mismatch. Actual type: '{}'",
                                                Engine::ShortTypeName(*asset.type)));
    }
    lease.Keep();
    co_return asset.object.get();
}

const void* AssetProvider::LoadResource(const std::string& path, const std::type_info& stored,
                                        const std::type_info& requested) {
    auto error = [&](std::string message) {
        return AssetResolveException(TAG, path, requested, std::move(message));
    };
    if (path.empty()) throw error("Path is not valid: null or empty");
    AssetCatalogue::Asset& asset = assetRefResources_[path];
    if (!asset.object && catalogue_.Has(path)) {
        Task<AssetCatalogue::Asset> reading = Arrival(catalogue_.StartLoad(path));
        try {
            if (reading.IsDone()) asset = reading.Result();
        } catch (...) {
            throw error("The template at the path can't be read");
        }
    }
    if (!asset.object) throw error("There is no template at the path, or none without waiting");
    if (*asset.type != stored) {
        throw error(fmt::format("Cached resource asset type mismatch. Actual type: '{}'",
                                Engine::ShortTypeName(*asset.type)));
    }
    return asset.object.get();
}

void AssetProvider::ReleaseAsset(std::string_view key) {
    auto found = assetRefCounters_.find(key);
    if (found != assetRefCounters_.end() && --found->second.refCount == 0) assetRefCounters_.erase(found);
}

int AssetProvider::GetRefCount(std::string_view key) const {
    auto found = assetRefCounters_.find(key);
    return found == assetRefCounters_.end() ? 0 : found->second.refCount;
}

void AssetProvider::Deinitialize() {
    ++timesDeinitialized_;
    assetRefCounters_.clear();
    assetRefResources_.clear();
}

}  // namespace Infrastructure

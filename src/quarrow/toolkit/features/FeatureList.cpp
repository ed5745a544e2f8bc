#include "quarrow/toolkit/features/FeatureList.h"

#include <algorithm>

namespace Infrastructure {

void FeatureList::AddAssets(AssetCatalogue& assets, Engine::Scope& services) const {
    for (const auto& [key, object] : templates_) assets.Add(key, object);
    for (auto* add : assets_) add(assets, services);
}

void FeatureList::AddPools(Engine::SceneObject& poolService) const {
    for (auto* add : pools_) add(poolService);
}

void FeatureList::Register(During during, Engine::ScopeBuilder& services,
                           std::span<const std::string_view> order) const {
    std::vector<Registration> sorted = services_[static_cast<size_t>(during)];
    std::ranges::stable_sort(sorted, {}, [&](const Registration& service) {
        return std::ranges::find(order, service.name) - order.begin();
    });
    for (const Registration& service : sorted) service.add(services);
}

}  // namespace Infrastructure

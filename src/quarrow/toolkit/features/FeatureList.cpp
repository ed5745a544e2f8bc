#include "quarrow/toolkit/features/FeatureList.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Infrastructure {

void FeatureList::AddAssets(AssetCatalogue& assets, Engine::Scope& services) const {
    for (const auto& [key, object] : templates_) assets.Add(key, object);
    for (auto* add : assets_) add(assets, services);
}

void FeatureList::AddPools(Engine::SceneObject& poolService, std::span<const std::string_view> order) const {
    AddInOrder(pools_, poolService, order);
}

void FeatureList::Register(During during, Engine::ScopeBuilder& services,
                           std::span<const std::string_view> order) const {
    AddInOrder(services_[static_cast<size_t>(during)], services, order);
}

template <class Target>
void FeatureList::AddInOrder(const std::vector<Registration<Target>>& all, Target& target,
                             std::span<const std::string_view> order) {
    for (std::string_view name : order) {
        auto named = std::ranges::find(all, name, &Registration<Target>::name);
        if (named != all.end()) {
            named->add(target);
        } else {
            Engine::Log::Error("[Systems] no feature brings {}; mend or remove it in game/Order.cpp", name);
        }
    }
    for (const Registration<Target>& other : all) {
        if (!std::ranges::count(order, other.name)) other.add(target);
    }
}

}  // namespace Infrastructure

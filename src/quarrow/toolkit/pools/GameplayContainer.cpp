/*
 * Registers the active containers among the direct children by tag and class, then looks them up
 * for Get.
 */
#include "quarrow/toolkit/pools/GameplayContainer.h"

namespace Infrastructure::Pool {

void GameplayContainerProvider::Initialize() {
    if (!containers_.empty()) return;
    // Gathered aside and moved over at the end, so a duplicate that throws leaves containers_
    // empty and a later call starts afresh.
    decltype(containers_) found;
    for (Engine::SceneObject* child : Object().Children()) {
        auto* container = child->Find<IGameplayContainer>();
        if (!container || !container->IsActive()) continue;
        // Takes the actual class, so different classes may share a tag, and Get must name that
        // very class, not a base.
        TaggedTypeKey key = TaggedTypeKey::Of(container->Tag(), typeid(*container));
        if (std::ranges::any_of(found, [&](const auto& entry) { return entry.first == key; })) {
            throw std::runtime_error(fmt::format("Duplicate key: {}. Try change Tag of {}.", key.Text(),
                                                 Engine::ShortTypeName(key.type)));
        }
        found.emplace_back(key, *container);
    }
    containers_ = std::move(found);
}

IGameplayContainer& GameplayContainerProvider::Find(const TaggedTypeKey& key) const {
    for (const auto& [known, container] : containers_) {
        if (known == key) return *container;
    }
    throw std::runtime_error("Item with key " + key.Text() + " not registered in service");
}

}  // namespace Infrastructure::Pool

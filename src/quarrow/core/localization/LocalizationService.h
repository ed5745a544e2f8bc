// Every text that a player sees, by its key. Features ask for one with TextOf() (TextOf.h). It comes from the
// game's own table or, when the system settings say so, from the publisher.
#pragma once

#include <set>
#include <string>
#include <string_view>

#include "quarrow/core/lifecycle/Singletons.h"

namespace Engine {
class Text;
}

namespace Infrastructure {

class ConfigProvider;
class IPublisherSdk;

class LocalizationService final : public Singleton<LocalizationService> {
public:
    // Where texts come from: services of the boot scope.
    void Construct(const ConfigProvider& configs, const IPublisherSdk& sdk);

    // The values fill "{1}" to "{5}", up to the first empty one. A key without a text answers "null_key", and the
    // log says so once.
    std::string Get(std::string_view key, std::string_view val1 = {}, std::string_view val2 = {},
                    std::string_view val3 = {}, std::string_view val4 = {}, std::string_view val5 = {}) const;

private:
    friend Singleton;
    LocalizationService() = default;

    Engine::Ref<const ConfigProvider> configs_;
    const IPublisherSdk* sdk_ = nullptr;
    mutable std::set<std::string, std::less<>> missing_;  // that the log has named
};

// A view's label with the key of its text.
struct TMPLocalizer {
    Engine::Text* txtItem = nullptr;
    std::string localizeKey;

    void Localize(std::string_view val1 = {}, std::string_view val2 = {}, std::string_view val3 = {}) const;
};

}  // namespace Infrastructure

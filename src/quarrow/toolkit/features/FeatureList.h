// What the features bring to the game. Each folder says it in one function, which game/Features.cpp names:
//
//     void AddLavaQuest(FeatureList& game) {
//         game.Template(BuildLavaQuestWidget);
//         game.Service<LavaQuestStateController>();
//         game.Service<LavaQuestUIController>(During::Menu);
//     }
//
// Tables and saved sections need no line: they are found by their class. Where the order of services
// matters it stands in game/Order.cpp; those that it doesn't name come last.
#pragma once

#include <array>
#include <functional>
#include <span>

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"

namespace Infrastructure {

// How long a service lives: for the whole run, or as long as the menu or a level is there.
enum class During : uint8_t { Run, Menu, Level };

class FeatureList {
public:
    // A popup, a widget or anything else that is made by its key: the class that the layout function returns,
    // unless a key is given.
    void Template(ObjectTemplate object) { Template(object.name, std::move(object)); }
    void Template(std::string key, ObjectTemplate object) {
        templates_.emplace_back(std::move(key), std::move(object));
    }
    // Other assets than templates.
    void Assets(void (*add)(AssetCatalogue& assets, Engine::Scope& services)) { assets_.push_back(add); }

    // Objects that are used again and again, for the whole run.
    template <class T>
    void Pool() {
        pools_.push_back(
            {Engine::ShortTypeName(Engine::KeyOf<T>), [](Engine::SceneObject& poolService) {
                 poolService.AddRectChild(std::string(Engine::ShortTypeName<T>())).template Add<T>();
             }});
    }

    // Its contracts with the life cycle are found by themselves; other interfaces are named:
    // `Service<WinStreakBonusApplier, ILevelSessionSavable>(During::Level)`.
    template <class T, class... Interfaces>
    void Service(During during = During::Run) {
        services_[static_cast<size_t>(during)].push_back(
            {Engine::ShortTypeName(Engine::KeyOf<T>), [](Engine::ScopeBuilder& services) {
                 services.Register<T>().template As<Interfaces...>().AsImplemented(Contracts{});
             }});
    }

    // What the scopes take of it.
    void AddAssets(AssetCatalogue& assets, Engine::Scope& services) const;
    // In the given order of class names, the others after them.
    void AddPools(Engine::SceneObject& poolService, std::span<const std::string_view> order) const;
    void Register(During during, Engine::ScopeBuilder& services,
                  std::span<const std::string_view> order) const;

private:
    template <class Target>
    struct Registration {
        std::string name;
        void (*add)(Target& target);
    };
    template <class Target>
    static void AddInOrder(const std::vector<Registration<Target>>& all, Target& target,
                           std::span<const std::string_view> order);

    std::vector<std::pair<std::string, ObjectTemplate>> templates_;
    std::vector<void (*)(AssetCatalogue& assets, Engine::Scope& services)> assets_;
    std::vector<Registration<Engine::SceneObject>> pools_;
    std::array<std::vector<Registration<Engine::ScopeBuilder>>, 3> services_;
};

}  // namespace Infrastructure

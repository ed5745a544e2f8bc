// Makes scene objects while the game runs, and plain objects that need services: popups, pooled things,
// tooltips, purchase offers. Each scope has its own; what it makes gets that scope's services, and through
// them those above.
//
//     Tooltip& tip = instantiator.Instantiate<Tooltip>(BuildTooltip, root);
//     Ref<Widget> widget = co_await instantiator.InstantiateAsync<Widget>("ShopWidget", root, {}, token);
//
// A new object is laid out and gets its services while it is still switched off, so that none of its code
// runs before everything is there. Making one is a single call and never waits; only loading its template
// may.
#pragma once

#include "quarrow/toolkit/assets/AssetProvider.h"

namespace Infrastructure {

struct ObjectPose {
    Engine::Vec3 at{0};
    Engine::Quat rotation = Engine::NoRotation;
    bool isWorldSpace = true;
};

struct InstantiateOptions {
    std::optional<ObjectPose> pose;  // without one it stands where its layout function puts it
    bool inject = true;
    bool isActive = true;
};

// The component that a caller wants of a new object, or SceneObject for the object alone.
struct WantedComponent {
    const std::type_info& type;
    bool (*isOn)(const Engine::SceneObject& object);

    template <class T>
    static WantedComponent Of() {
        return {typeid(T), [](const Engine::SceneObject& object) { return In<T>(object) != nullptr; }};
    }
    template <class T>
    static T* In(const Engine::SceneObject& object) {
        if constexpr (std::is_same_v<T, Engine::SceneObject>) {
            return const_cast<Engine::SceneObject*>(&object);
        } else {
            return object.Find<T>();
        }
    }
};

class Instantiator {
public:
    static constexpr std::string_view TAG = "Instantiator";

    Instantiator(Engine::Scope& services, AssetProvider& assetProvider)
        : services_(services), assetProvider_(assetProvider) {}

    template <class T>
    T& Instantiate(const ObjectTemplate& from, Engine::SceneObject& parent,
                   const InstantiateOptions& options = {}) {
        return *WantedComponent::In<T>(Instantiate(from, parent, options, WantedComponent::Of<T>()));
    }
    // Leaves one reference on the key, which the caller gives back when the object goes.
    template <class T>
    Engine::Task<Engine::Ref<T>> InstantiateAsync(std::string key, Engine::SceneObject& parent,
                                                  InstantiateOptions options = {},
                                                  Engine::CancellationToken token = {}) {
        co_return WantedComponent::In<T>(*co_await InstantiateAsync(
            std::move(key), parent, options, WantedComponent::Of<T>(), std::move(token)));
    }
    Engine::SceneObject& Instantiate(const ObjectTemplate& from, Engine::SceneObject& parent,
                                     const InstantiateOptions& options, const WantedComponent& wanted);
    Engine::Task<Engine::SceneObject*> InstantiateAsync(std::string key, Engine::SceneObject& parent,
                                                        InstantiateOptions options, WantedComponent wanted,
                                                        Engine::CancellationToken token);
    void ReleaseAddressableAsset(std::string_view key) { assetProvider_.ReleaseAsset(key); }

    // A new object that is not registered in the scope; `args` go to the parameters of their types.
    template <class T, class... Args>
    std::unique_ptr<T> InstantiateClass(Args&... args) {
        return services_.Make<T>(args...);
    }
    template <class T>
    void InjectObject(T& item) {
        services_.Inject(item);
    }
    void InjectSceneObject(Engine::SceneObject& item) { item.InjectAll(services_); }

private:
    Engine::Scope& services_;
    AssetProvider& assetProvider_;
};

}  // namespace Infrastructure

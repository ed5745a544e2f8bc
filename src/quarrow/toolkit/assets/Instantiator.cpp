#include "quarrow/toolkit/assets/Instantiator.h"

#include "quarrow/toolkit/assets/AssetResolveException.h"

namespace Infrastructure {

using Engine::SceneObject;

SceneObject& Instantiator::Instantiate(const ObjectTemplate& from, SceneObject& parent,
                                       const InstantiateOptions& options, const WantedComponent& wanted) {
    if (!from.layOut)
        throw AssetResolveException(TAG, from.name, wanted.type, "There is no template to instantiate");
    SceneObject& object = parent.AddInactiveChild(from.name);
    try {
        from.layOut(object, services_);
        if (!wanted.isOn(object))
            throw AssetResolveException(TAG, from.name, wanted.type,
                                        "The template lacks the required component");
        if (options.inject) object.InjectAll(services_);
        if (options.pose) {
            const ObjectPose& pose = *options.pose;
            Engine::Transform& place = object.GetTransform();
            pose.isWorldSpace ? place.SetPosition(pose.at) : place.SetLocalPosition(pose.at);
            pose.isWorldSpace ? place.SetRotation(pose.rotation) : place.SetLocalRotation(pose.rotation);
        }
    } catch (const AssetResolveException&) {
        object.Destroy();
        throw;
    } catch (...) {
        object.Destroy();
        throw AssetResolveException(TAG, from.name, wanted.type, "Instantiating the template failed");
    }
    object.SetActive(options.isActive);
    return object;
}

Engine::Task<SceneObject*> Instantiator::InstantiateAsync(std::string key, SceneObject& parent,
                                                          InstantiateOptions options, WantedComponent wanted,
                                                          Engine::CancellationToken token) {
    Engine::Ref<SceneObject> place = parent;
    const ObjectTemplate* from = co_await assetProvider_.LoadTemplateAsync(key, wanted.type, token);
    try {
        co_return &Instantiate(*from, *place, options, wanted);
    } catch (const AssetResolveException&) {
        ReleaseAddressableAsset(key);
        throw;
    } catch (...) {
        ReleaseAddressableAsset(key);
        throw AssetResolveException(TAG, key, wanted.type, "Addressable instantiate failed");
    }
}

}  // namespace Infrastructure

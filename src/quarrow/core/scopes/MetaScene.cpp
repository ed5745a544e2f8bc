#include "quarrow/core/scopes/MetaScene.h"

#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenController.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

void MetaSceneScope::Configure(Engine::ScopeBuilder& services, Engine::SceneObject&) {
    services.Register<MetaSceneSystemsRegistry>();
    services.Register<MetaSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

MetaSceneSystemsRegistry::MetaSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<MetaSceneScope>(), saveStorage, registryGlobal, services) {
    RegisterInitializables({
        &progressLoader_,
        &services.Resolve<AssetProvider>(),
    });
}

MetaSceneFlow::MetaSceneFlow(MetaSceneSystemsRegistry& registry, SceneLoadController& sceneLoadController, PopupService& popupService, SdkService& sdkService,
                             LoadScreenController& loadScreenController)
    : SceneFlow(registry, sceneLoadController, popupService), sdkService_(sdkService), loadScreenController_(loadScreenController) {}

Engine::Task<> MetaSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    co_await Registry().InitializeAsync(token);
    token.ThrowIfCancelled();
    Registry().SetActive();
    co_await Engine::Until([this] { return sdkService_.IsInitialized(); }, token);
    token.ThrowIfCancelled();
    loadScreenController_.Close(LoadScreenReason::LoadScene);
}

}  // namespace Infrastructure

/*
 * Sets up the menu scene and starts it behind the load screen. Configure registers the registry
 * and the flow, which the scene's scope runs as an entry point. The flow starts the music,
 * activates the registry, waits for the SDK and the time resync, and closes the load screen before
 * it fires the tutorial trigger.
 */
#include "quarrow/core/scopes/MetaScene.h"

#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenController.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/main_menu/tutorials/TutorialTrigger.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

void MetaSceneScope::Configure(Engine::ScopeBuilder& services, Engine::SceneObject&) {
    services.Register<MetaSceneSystemsRegistry>();
    services.Register<MetaSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

MetaSceneSystemsRegistry::MetaSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<MetaSceneScope>(), saveStorage, registryGlobal, services) {
    // AssetProvider is resolved here, so the scene's scope has to be able to supply it when the
    // registry is built.
    RegisterInitializables({
        &progressLoader_,
        &services.Resolve<AssetProvider>(),
    });
}

Engine::Task<> MetaSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    AudioService::I()->PlayMusic(SfxType::MainTheme, false);
    co_await Registry().InitializeAsync(token);
    // Once the start is cancelled, the registry mustn't become active any more.
    token.ThrowIfCancelled();
    Registry().SetActive();
    co_await Engine::Until([this] { return Get<SdkService>().IsInitialized(); }, token);
    co_await Get<DateTimeService>().TimeResyncAsync(token);
    // Checked again after the waits, so that an abandoned start doesn't close the load screen.
    token.ThrowIfCancelled();
    Get<LoadScreenController>().Close(LoadScreenReason::LoadScene);
    AppLogComplete(SceneNames::Meta);
    // After everything else that the menu has to show.
    Get<Features::Tutorials::TutorialTriggerEvent>().Execute(
        Features::Tutorials::TutorialTrigger::MetaSceneLoad);
}

}  // namespace Infrastructure

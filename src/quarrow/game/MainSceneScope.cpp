#include "quarrow/game/MainSceneScope.h"

#include "engine/assets/ContentFolder.h"
#include "engine/assets/ModelLibrary.h"
#include "engine/audio/Audio.h"
#include "engine/base/DateTime.h"
#include "engine/base/Random.h"
#include "engine/net/Network.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/platform/Device.h"
#include "engine/platform/Display.h"
#include "engine/platform/Files.h"
#include "engine/platform/HapticMotor.h"
#include "engine/render/WorldRenderer.h"
#include "engine/scene/World.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/game/Features.h"
#include "quarrow/game/Machine.h"
#include "quarrow/game/MainSceneFlow.h"
#include "quarrow/game/MainUI.h"
#include "quarrow/game/Order.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/camera/CameraVFX.h"
#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"
#include "stand_ins/publisher_sdk/StandInSdk.h"

namespace Infrastructure {
namespace {

// What the machine lends the game.
void RegisterMachine(Engine::ScopeBuilder& services, const Machine& machine) {
    services.Instance(machine.frameClock);
    services.Instance(machine.deviceClock);
    services.Instance(machine.world);
    services.Instance(machine.physics);
    services.Instance(machine.renderWorld);
    services.Instance(machine.renderView);
    services.Instance(machine.ui);
    services.Instance(machine.uiInput);
    services.Instance(machine.pictures);
    services.Instance(machine.display);
    services.Instance(machine.audio);
    services.Instance(machine.hapticMotor);
    services.Instance(machine.files);
    services.Instance(machine.network);
    services.Instance(machine.random);
    services.Instance(machine.content);
    services.Instance(machine.models);
    services.Instance(machine.device);
    services.Instance(machine.bootLoader);
}

}  // namespace

void MainSceneScope::Configure(Engine::ScopeBuilder& services, const Machine& machine,
                               Engine::SceneObject& scene) {
    const Contracts all;
    Features::Level::LayerConstants::Initialize(machine.physics.Layers());
    RegisterMachine(services, machine);

    // Objects of the boot scene.
    auto& uiProvider = scene.AddChild("MainUI").Add<MainUIProvider>();
    uiProvider.Build(machine.ui);
    AddMainUIParts(uiProvider);
    services.Instance(uiProvider);
    services.Instance(uiProvider.GetLoadScreenUI());
    services.Instance(scene.AddChild("AppInterruptObserver").Add<AppInterruptObserver>());
    services.Instance(scene.AddChild("AudioService").Add<AudioService>()).AsImplemented(all);
    services.Instance(scene.AddChild("BroTweenService").Add<BroTweenService>()).AsImplemented(all);
    auto& poolService = scene.AddChild("PoolService").Add<Pool::PoolService>();
    GameFeatures().AddPools(poolService.Object(), Order::Pools);
    services.Instance(poolService).AsImplemented(all);
    services.Instance(scene.AddChild("InputService").Add<InputService>(machine.ui, machine.uiInput));
    services.Instance(scene.AddChild("MainCamera")
                          .Add<CameraService>(machine.renderView, machine.ui, uiProvider.Part<CameraVFX>()));
    services
        .Instance(scene.AddChild("PublisherSdk").Add<StandIns::StandInSdk>(machine.publisher, &machine.ui))
        .As<IPublisherSdk>();

    services.Instance(HapticService::I()).AsImplemented(all);
    services.Instance(LocalizationService::I());
    services.Instance(ButtonPresetsProvider::I()).AsImplemented(all);

    // What this build was made with.
    services.Factory<SaveStorage::Settings>(
        [seed = machine.saveSeed](Engine::Scope&) { return std::make_unique<SaveStorage::Settings>(seed); });
    services.Factory<Features::Social::SocialService::Settings>(
        [host = machine.serverHost, port = machine.serverPort, key = machine.serverKey](Engine::Scope&) {
            return std::make_unique<Features::Social::SocialService::Settings>(host, port, key);
        });

    services.Factory<AssetCatalogue>([](Engine::Scope& scope) {
        auto assets = std::make_unique<AssetCatalogue>();
        GameFeatures().AddAssets(*assets, scope);
        return assets;
    });
    services.Register<AssetProvider>().AsImplemented(all).Scoped();
    services.Register<Instantiator>().Scoped();
    GameFeatures().Register(During::Run, services, Order::Run);
    services.Register<SystemsRegistryGlobal>();
    services.Register<MainSceneSystemsRegistry>();
    services.Register<MainSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

MainSceneSystemsRegistry::MainSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<MainSceneScope>(), saveStorage, registryGlobal, services,
                                      Order::RunStart) {}

}  // namespace Infrastructure

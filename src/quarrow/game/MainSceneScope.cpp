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
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/graphics/GraphicsQualityHandler.h"
#include "quarrow/core/graphics/ShadowsController.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/core/time/AppTimeTracker.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/core/utilities/InternetConnectChecker.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/BannerService.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/economy/rewards/CurrencyRewardDisplayService.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/wallet/FirstLaunchHandler.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/game/GameAssets.h"
#include "quarrow/game/GamePools.h"
#include "quarrow/game/Machine.h"
#include "quarrow/game/MainSceneFlow.h"
#include "quarrow/game/MainUI.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/camera/CameraVFX.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/journey/lost/QuitLevelController.h"
#include "quarrow/journey/menu/MainMenuUnlockInfoService.h"
#include "quarrow/journey/menu/TeamScreen.h"
#include "quarrow/journey/recommendations/RateUsController.h"
#include "quarrow/journey/recommendations/RecommendationUiManager.h"
#include "quarrow/journey/settings/AppSettingsController.h"
#include "quarrow/journey/tutorials/TutorialBase.h"
#include "quarrow/journey/tutorials/TutorialService.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/competition/CompetitionRewardController.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferRule.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferService.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferUiController.h"
#include "quarrow/shop/no_ads/NoAdsSaleController.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"
#include "quarrow/social/leaderboards/LeaderboardService.h"
#include "quarrow/social/leaderboards/MailService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/assets/AssetDownload.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/assets/RemoteContent.h"
#include "quarrow/toolkit/assets/SpriteAtlasService.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"
#include "quarrow/words/LevelEvents.h"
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
    using namespace Features::Events;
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
    Pool::AddPools(poolService.Object());
    services.Instance(poolService).AsImplemented(all);
    services.Instance(scene.AddChild("InputService").Add<InputService>(machine.ui, machine.uiInput));
    services.Instance(scene.AddChild("MainCamera")
                          .Add<CameraService>(machine.renderView, machine.ui, uiProvider.Part<CameraVFX>()));
    services
        .Instance(scene.AddChild("PublisherSdk")
                      .Add<StandIns::StandInSdk>(machine.configFolder, &machine.analytics, &machine.ui))
        .As<IPublisherSdk>();

    services.Instance(HapticService::I()).AsImplemented(all);
    services.Instance(LocalizationService::I());
    services.Instance(ButtonPresetsProvider::I()).AsImplemented(all);

    // Services, in the order in which they load, save and tick.
    services.Register<ConfigProvider>();
    services.Register<SdkService>();
    services.Register<BuildInformationService>();
    services.Register<AnalyticSender>();
    services.Register<InputUiService>();
    services.Register<ShadowsController>();
    services.Register<LoadScreenController>();
    services.Register<GraphicsQualityHandler>();
    services.Register<Overlay3dCameraService>();
    services.Register<PauseService>();
    services.Register<AppSettingsController>().AsImplemented(all);
    services.Register<InternetConnectChecker>();
    services.Register<DateTimeService>().AsImplemented(all);
    services.Register<AppTimeTracker>().AsImplemented(all);
    services.Register<TimeCyclesService>().AsImplemented(all);
    services.Register<Features::Social::UserAuthenticateEvent>();
    services.Register<Features::Social::UserDataUpdateEvent>();
    services.Register<Features::Social::MailService>();
    services.Register<Features::Social::LeaderboardService>().AsImplemented(all);
    services.Register<Features::Social::LeaderboardRecordsActualizer>();
    services.Register<Features::Social::SocialService>().AsImplemented(all).WithValue(
        Features::Social::SocialService::Settings{machine.serverHost, machine.serverKey});
    services.Register<Features::Social::AnalyticsContextCreator>();
    services.Register<Features::Social::CloudSaveService>().AsImplemented(all);
    services.Register<SaveStorage>().AsImplemented(all).WithValue(SaveStorage::Settings{machine.saveSeed});
    services.Register<SceneLoadController>();
    services.Register<RemoteContent>();
    services.Register<AssetDownloadReporter>();
    services.Register<AddressableAssetDownloadServiceLabeled>().AsImplemented(all);
    services.Factory<AssetCatalogue>(MakeGameAssets);
    services.Register<AssetProvider>().AsImplemented(all).Scoped();
    services.Register<Instantiator>().Scoped();
    services.Register<TooltipService>().AsImplemented(all);
    services.Register<PopupService>().AsImplemented(all);
    services.Register<SpriteAtlasService>().AsImplemented(all);
    services.Register<Features::Level::WarningService>();
    services.Register<Features::ShopUi::ShopDoor>();
    services.Register<SoftResetEvent>();
    services.Register<Features::Level::LevelSessionStateService>().As<INextSceneRule>().AsImplemented(all);
    services.Register<Features::Economy::Wallet>().AsImplemented(all);
    services.Register<Features::Level::LevelService>()
        .As<Features::LevelConfiguration::ILevelSource, Features::Economy::IPlayerLevel>()
        .AsImplemented(all);
    services.Register<Features::MainMenu::RateUsController>().AsImplemented(all);
    services.Register<Advertisement>().AsImplemented(all);
    services.Register<BannerService>();
    services.Register<Features::Economy::FirstLaunchHandler>().AsImplemented(all);
    services.Register<Features::Boosters::BoostersManager>().AsImplemented(all);
    services.Register<Features::WinStreak::WinStreakStateController>().AsImplemented(all);
    services.Register<Features::Economy::RewardApplyController>();
    services.Register<Features::Economy::RewardVisualDataService>().AsImplemented(all);
    services.Register<Features::RewardTrack::RewardTrackStateController>().AsImplemented(all);
    services.Register<Features::LavaQuest::LavaQuestStateController>().AsImplemented(all);
    services.Register<Features::LavaQuest::LavaQuestEventPopupController>().AsImplemented(all);
    services.Register<Features::MainMenu::MainMenuUnlockInfoService>().As<INextSceneRule>();
    services.Register<TaskCompleteTutorialEvent>();
    services.Register<Features::Tutorials::TutorialTriggerEvent>();
    services.Register<Features::Tutorials::TutorialGame>();
    services.Register<Features::Tutorials::TutorialService>().AsImplemented(all);
    services.Register<Features::SuperSpeed::SuperSpeedController>().AsImplemented(all);
    services.Register<Features::PlayerProfile::PlayerProfileController>().AsImplemented(all);
    services.Register<Features::Economy::LifeController>().AsImplemented(all);
    services.Register<Features::Economy::LifeUiController>().AsImplemented(all);
    services.Register<Features::Level::QuitLevelController>().AsImplemented(all);
    services.Register<Features::Economy::CurrencyHudService>().AsImplemented(all);
    services.Register<Features::Economy::CurrencyHudFxService>().AsImplemented(all);
    services.Register<PurchaseSystem::PurchaseOfferContainer>().AsImplemented(all);
    services.Register<PurchaseSystem::PurchaseManager>().AsImplemented(all);
    services.Register<PurchaseSystem::NoAdsSaleController>().As<PurchaseSystem::IOfferRule>().AsImplemented(
        all);
    services.Register<Features::FreePaidOffer::FreePaidOfferRule>().As<PurchaseSystem::IOfferRule>();
    services.Register<Features::NoAdsUi::NoAdsUiController>().AsImplemented(all);
    services.Register<Features::SuperDiscountUi::SuperDiscountUiController>().AsImplemented(all);
    services.Register<Features::Recommendations::RecommendationUiManager>().AsImplemented(all);
    services.Register<Features::ShopUi::ShopController>().AsImplemented(all);
    services.Register<Features::Economy::CurrencyRewardDisplayService>().AsImplemented(all);
    services.Register<Features::MainMenu::WidgetManager>().AsImplemented(all);
    services.Register<Features::MainMenu::TeamUiController>().AsImplemented(all);
    services.Register<Features::FreePaidOffer::FreePaidOfferService>().AsImplemented(all);
    services.Register<Features::FreePaidOffer::FreePaidOfferUiController>().AsImplemented(all);
    services.Register<Features::Scoring::ScoringVisualizeService>().AsImplemented(all);
    services.Register<Features::Competition::CompetitionManager>().AsImplemented(all);
    services.Register<Features::Competition::CompetitionRewardController>().AsImplemented(all);
    services.Register<Features::SeasonPass::SeasonPassManager>().AsImplemented(all);
    services.Register<Features::SeasonPass::SeasonPassOfferController>().AsImplemented(all);
    services.Register<Features::Missions::MissionManager>().AsImplemented(all);
    services.Register<LevelStartedEvent>();
    services.Register<LevelLoadedEvent>();
    services.Register<LevelFinishEvent>();
    services.Register<DeathEvent>();
    services.Register<LevelProgressChangeEvent>();
    services.Register<LevelProgressChangeRequestEvent>();
    services.Register<SystemsRegistryGlobal>();
    services.Register<MainSceneSystemsRegistry>();
    services.Register<MainSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

MainSceneSystemsRegistry::MainSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<MainSceneScope>(), saveStorage, registryGlobal, services) {
    // The order in which services start, and end.
    RegisterInitializables({
        &services.Resolve<AddressableAssetDownloadServiceLabeled>(),
        &services.Resolve<AssetProvider>(),
        &services.Resolve<BroTweenService>(),
        &ButtonPresetsProvider::I(),
        &saveStorage,
        &progressLoader_,
        &services.Resolve<Advertisement>(),
        &services.Resolve<Features::Level::LevelService>(),
        // Beside the start: it goes on at once.
        &services.Resolve<Features::Social::CloudSaveService>(),
        &services.Resolve<Features::Social::SocialService>(),
        &services.Resolve<DateTimeService>(),
        &services.Resolve<TimeCyclesService>(),
        &services.Resolve<Features::Social::LeaderboardService>(),
        &services.Resolve<SpriteAtlasService>(),
        &services.Resolve<Features::Economy::FirstLaunchHandler>(),
        &services.Resolve<PurchaseSystem::PurchaseOfferContainer>(),
        &services.Resolve<PurchaseSystem::PurchaseManager>(),
        &services.Resolve<AppSettingsController>(),
        &HapticService::I(),
        &services.Resolve<AudioService>(),
        &services.Resolve<Pool::PoolService>(),
        &services.Resolve<Features::Economy::RewardVisualDataService>(),
        &services.Resolve<TooltipService>(),
        &services.Resolve<PopupService>(),
        &services.Resolve<Features::MainMenu::WidgetManager>(),
        &services.Resolve<Features::MainMenu::TeamUiController>(),
        &services.Resolve<Features::NoAdsUi::NoAdsUiController>(),
        &services.Resolve<Features::SuperDiscountUi::SuperDiscountUiController>(),
        &services.Resolve<Features::ShopUi::ShopController>(),
        &services.Resolve<Features::Boosters::BoostersManager>(),
        &services.Resolve<Features::PlayerProfile::PlayerProfileController>(),
        &services.Resolve<Features::Economy::LifeController>(),
        &services.Resolve<Features::Economy::LifeUiController>(),
        &services.Resolve<Features::Level::QuitLevelController>(),
        &services.Resolve<Features::Recommendations::RecommendationUiManager>(),
        &services.Resolve<Features::Economy::CurrencyHudService>(),
        &services.Resolve<Features::Economy::CurrencyHudFxService>(),
        &services.Resolve<Features::Economy::CurrencyRewardDisplayService>(),
        &services.Resolve<Features::WinStreak::WinStreakStateController>(),
        &services.Resolve<Features::Tutorials::TutorialService>(),
        &services.Resolve<Features::Competition::CompetitionManager>(),
        &services.Resolve<Features::Competition::CompetitionRewardController>(),
        &services.Resolve<Features::Scoring::ScoringVisualizeService>(),
        &services.Resolve<Features::SeasonPass::SeasonPassManager>(),
        &services.Resolve<Features::SeasonPass::SeasonPassOfferController>(),
        &services.Resolve<Features::RewardTrack::RewardTrackStateController>(),
        &services.Resolve<PurchaseSystem::NoAdsSaleController>(),
        &services.Resolve<Features::LavaQuest::LavaQuestStateController>(),
        &services.Resolve<Features::LavaQuest::LavaQuestEventPopupController>(),
        &services.Resolve<Features::FreePaidOffer::FreePaidOfferService>(),
        &services.Resolve<Features::FreePaidOffer::FreePaidOfferUiController>(),
        &services.Resolve<Features::Missions::MissionManager>(),
    });
}

}  // namespace Infrastructure

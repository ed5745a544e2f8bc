#include "quarrow/game/GameScene.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/base/Random.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/graphics/ShadowsController.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/gameplay/boosters/InGameBoosterController.h"
#include "quarrow/gameplay/boosters/StartBoosters.h"
#include "quarrow/gameplay/boosters/UsedBoosters.h"
#include "quarrow/gameplay/camera/CameraManager.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/effects/ShadowsService.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableUIService.h"
#include "quarrow/gameplay/extra_items/ExtraItemsSpawner.h"
#include "quarrow/gameplay/flying_texts/LevelFlyingTextManager.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/hole/LevelUpManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectableItemDeactivator.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/session/LevelSessionStateController.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/table/LevelTableView.h"
#include "quarrow/gameplay/target_markers/TargetMarkerService.h"
#include "quarrow/gameplay/tasks/FlyingTaskIconManager.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/journey/analytics/GameBaseAnalytics.h"
#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/lost/LevelLooseManager.h"
#include "quarrow/journey/lost/PreBoosterInGamePopupController.h"
#include "quarrow/journey/lost/QuitLevelController.h"
#include "quarrow/journey/menu/GameSceneUIService.h"
#include "quarrow/journey/settings/AppSettingsController.h"
#include "quarrow/journey/won/LevelCompleteManager.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/win_streak/WinStreakBonusApplier.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupOpedListener.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Infrastructure {
namespace {

// What a service of the level can take part in: the scopes' contracts, and the snapshot of a level in play.
using LevelContracts = Engine::TypeList<IInitable, ISystemTickable, ISystemFixedTickable, ISystemLateTickable,
                                        ISavable, IStateReporter, Features::Level::ILevelSessionSavable>;

}  // namespace

using namespace Features::Events;
using namespace Features::Level;
using namespace Features::LevelConfiguration;
using namespace Features::Tutorials;

void GameSceneScope::Configure(Engine::ScopeBuilder& services, Engine::SceneObject& scene) {
    const LevelContracts all;
    Engine::SceneObject& levelRoot = scene.AddChild("LevelRoot");
    services.Register<ItemTemplates>();
    services.Register<LevelTableModelMap>();
    services.Register<LevelTableSkinConfiguration>();

    services.Register<GameSceneUIService>().AsImplemented(all);
    services.Register<LevelSessionStateController>().AsImplemented(all);
    services.Register<Features::Boosters::UsedBoosters>().AsImplemented(all);
    services.Register<GameBaseAnalytics>().AsImplemented(all);
    services.Register<ExtraCollectableUIService>().AsImplemented(all);
    services.Register<LevelCreateManager>().With(levelRoot).AsImplemented(all);
    services.Register<ExtraItemsSpawner>().AsImplemented(all);
    services.Register<CharacterManager>().AsImplemented(all);
    services.Register<LevelUpManager>().AsImplemented(all);
    services.Register<PopupOpedListener>().AsImplemented(all);
    services.Register<ItemCollectManager>().AsImplemented(all);
    services.Register<CollectableItemDeactivator>().AsImplemented(all);
    services.Register<LevelTaskManager>().AsImplemented(all);
    services.Register<LevelFlyingTextManager>().AsImplemented(all);
    services.Register<LevelCompleteManager>().AsImplemented(all);
    services.Register<LevelLooseManager>().AsImplemented(all);
    services.Register<LevelTimeManager>().AsImplemented(all);
    services.Register<FlyingTaskIconManager>().AsImplemented(all);
    services.Register<CollectableCurrencyService>().AsImplemented(all);
    services.Register<Features::Boosters::StartBoosters>();
    services.Register<Features::Boosters::InGameBoosterController>().AsImplemented(all);
    services.Register<Features::Boosters::PreBoosterSelection>();
    services.Register<Features::Boosters::PreBoosterInGamePopupController>().AsImplemented(all);
    services.Register<CameraManager>().AsImplemented(all);
    services.Register<ShadowsService>().AsImplemented(all);
    services.Register<CollectItemEvent>();
    services.Register<SecondChanceEvent>();
    services.Register<AllTaskCompleteEvent>();
    services.Register<ExperienceAddRequest>();
    services.Register<TargetMarkerService>().AsImplemented(all);
    services.Register<Features::WinStreak::WinStreakBonusApplier>().AsImplemented(all);
    services.Register<Features::RewardTrack::RewardTrackCollectController>().AsImplemented(all);
    services.Register<GameSceneSystemsRegistry>();
    services.Register<GameSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

GameSceneSystemsRegistry::GameSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<GameSceneScope>(), saveStorage, registryGlobal, services) {
    RegisterInitializables({
        &services.Resolve<AssetProvider>(),
        &progressLoader_,
        &services.Resolve<LevelSessionStateController>(),
        &services.Resolve<GameSceneUIService>(),
        &services.Resolve<GameBaseAnalytics>(),
        &services.Resolve<PopupOpedListener>(),
        &services.Resolve<TargetMarkerService>(),
        &services.Resolve<LevelCreateManager>(),
        &services.Resolve<ExtraItemsSpawner>(),
        &services.Resolve<CharacterManager>(),
        &services.Resolve<LevelUpManager>(),
        &services.Resolve<CameraManager>(),
        &services.Resolve<ShadowsService>(),
        &services.Resolve<ItemCollectManager>(),
        &services.Resolve<CollectableItemDeactivator>(),
        &services.Resolve<LevelTaskManager>(),
        &services.Resolve<ExtraCollectableUIService>(),
        &services.Resolve<CollectableCurrencyService>(),
        &services.Resolve<LevelFlyingTextManager>(),
        &services.Resolve<LevelCompleteManager>(),
        &services.Resolve<LevelLooseManager>(),
        &services.Resolve<LevelTimeManager>(),
        &services.Resolve<FlyingTaskIconManager>(),
        &services.Resolve<Features::Boosters::InGameBoosterController>(),
        &services.Resolve<Features::Boosters::PreBoosterInGamePopupController>(),
        &services.Resolve<Features::WinStreak::WinStreakBonusApplier>(),
        &services.Resolve<Features::RewardTrack::RewardTrackCollectController>(),
    });
}

Engine::Task<> GameSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    auto& input = Get<InputService>();
    auto& boosters = Get<Features::Boosters::InGameBoosterController>();
    Get<Features::PlayerProfile::PlayerProfileController>().HideWidget();
    co_await Engine::Until([this] { return Get<SdkService>().IsInitialized(); }, token);
    input.ResetInput();
    co_await Get<DateTimeService>().TimeResyncAsync(token);
    co_await Registry().InitializeAsync(token);
    token.ThrowIfCancelled();
    Get<Features::Economy::CurrencyHudService>().SetMode(Features::Economy::CurrencyHudMode::Game, true);
    Registry().SetActive();
    co_await LoadScreenPlayFakeProgressAsync(token);
    ShowDifficulty(Get<LevelService>().GetCurrentLevelData().difficulty);
    Get<LoadScreenController>().Close(LoadScreenReason::LoadScene);
    AppLogComplete(SceneNames::Game);
    AudioService::I()->PlayMusic(SfxType::LevelTheme, false);
    co_await boosters.ExecuteScheduledAsync(token);
    co_await Get<Features::WinStreak::WinStreakBonusApplier>().ExecuteScheduledAsync(token);
    co_await ResumeLevelAsync(token);
    token.ThrowIfCancelled();
    Get<TutorialTriggerEvent>().Execute(TutorialTrigger::GameSceneLoad);
    input.EnableInput();
    Get<LevelLoadedEvent>().Execute();
    co_await Engine::Until([&] { return input.HasInput() || boosters.HasActiveBoosters(); }, token);
    token.ThrowIfCancelled();
    ApplyActionsOnGameProcessBegin();
}

Engine::Task<> GameSceneFlow::ResumeLevelAsync(Engine::CancellationToken token) {
    const auto& session = Get<LevelSessionStateService>();
    if (session.CurrentState() == SessionStateType::PendingResurrect) {
        Get<LevelLooseManager>().HandleDeath();
    } else if (session.IsGameLevelInProcess()) {
        co_await Get<AppSettingsController>().OpenPopupAsync(token);
    }
}

// The root flow has left the bar at 70 percent for it.
Engine::Task<> GameSceneFlow::LoadScreenPlayFakeProgressAsync(Engine::CancellationToken token) {
    const SettingsData& settings = Get<ConfigProvider>().Get<SystemSettingsConfig>().SettingsData();
    if (Get<LevelService>().CurrentLevelNumber() != 1 || !settings.haveFirstLoadProlongation) co_return;
    auto& loadScreen = Get<LoadScreenController>();
    float seconds = Get<Engine::Random>().Range(5.0f, 6.0f);
    co_await loadScreen.PlayProgressToStageAsync(0.5f * seconds, LoadScreenUI::Stage08, token, true);
    co_await loadScreen.PlayProgressToStageAsync(0.5f * seconds, LoadScreenUI::Stage10, token, true);
}

void GameSceneFlow::ApplyActionsOnGameProcessBegin() {
    const auto& levels = Get<LevelService>();
    Get<LevelStartedEvent>().Execute(levels.GetCurrentLevelId(), levels.CurrentLevelNumber(),
                                     Get<Features::WinStreak::WinStreakStateController>().CurrentLevel());
    Get<Features::Boosters::InGameBoosterController>().DecreaseSelectedPreBoosters();
    Get<Features::Economy::LifeController>().SetLastStartTimeStamp();
    Get<LevelTimeManager>().SetTimerActive(false);
    Get<LevelTaskManager>().ExecuteScheduled();
}

void GameSceneFlow::OnLeave() {
    Get<InputService>().DisableInput();
    CollectableId::Reset();
}

}  // namespace Infrastructure

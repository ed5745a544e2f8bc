#include "quarrow/game/GameScene.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/base/Random.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/game/Features.h"
#include "quarrow/game/Order.h"
#include "quarrow/gameplay/boosters/InGameBoosterController.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/journey/lost/LevelLoseManager.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/journey/settings/AppSettingsController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/win_streak/WinStreakBonusApplier.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Infrastructure {
using namespace Features::Events;
using namespace Features::Level;
using namespace Features::LevelConfiguration;
using namespace Features::Tutorials;

void GameSceneScope::Configure(Engine::ScopeBuilder& services, Engine::SceneObject& scene) {
    services.Instance(scene.AddChild("LevelRoot"));
    GameFeatures().Register(During::Level, services, Order::Level);
    services.Register<GameSceneSystemsRegistry>();
    services.Register<GameSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

GameSceneSystemsRegistry::GameSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<GameSceneScope>(), saveStorage, registryGlobal, services,
                                      Order::LevelStart) {}

Engine::Task<> GameSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    auto& input = Get<InputService>();
    auto& boosters = Get<Features::Boosters::InGameBoosterController>();
    With<Features::PlayerProfile::PlayerProfileController>([](auto& profile) { profile.HideWidget(); });
    co_await Engine::Until([this] { return Get<SdkService>().IsInitialized(); }, token);
    input.ResetInput();
    Get<DateTimeService>().TimeResync();
    co_await Registry().InitializeAsync(token);
    token.ThrowIfCancelled();
    Get<LevelCreateManager>();  // without a table there is no level, nor without the hole
    Get<CharacterManager>();
    Get<Features::Economy::CurrencyHudService>().SetMode(Features::Economy::CurrencyHudMode::Game, true);
    Registry().SetActive();
    co_await LoadScreenPlayFakeProgressAsync(token);
    ShowDifficulty(Get<LevelService>().GetCurrentLevelData().difficulty);
    Get<LoadScreenController>().Close(LoadScreenReason::LoadScene);
    AppLogComplete(SceneNames::Game);
    co_await WithAsync<Features::Social::CloudSaveService>(
        [token](auto& cloud) { return cloud.SettleAsync(token); }, token);
    AudioService::I()->PlayMusic(SfxType::LevelTheme, true);
    co_await boosters.ExecuteScheduledAsync(token);
    co_await WithAsync<Features::WinStreak::WinStreakBonusApplier>(
        [token](auto& gifts) { return gifts.ExecuteScheduledAsync(token); }, token);
    co_await ResumeLevelAsync(token);
    token.ThrowIfCancelled();
    Get<TutorialTriggerEvent>().Execute(TutorialTrigger::GameSceneLoad);
    const auto& outcome = Get<LevelOutcome>();
    if (outcome.IsOpen()) input.EnableInput();
    Get<LevelLoadedEvent>().Execute();
    auto untouched = With<Features::Social::CloudSaveService>([](auto& cloud) { return cloud.LevelWaits(); });
    bool isBegun = false;
    auto begin = [&] {
        untouched.reset();
        if (!std::exchange(isBegun, true)) ApplyActionsOnGameProcessBegin();
    };
    // At once: the phone may be put away in the same frame, and the save must hold the use.
    Engine::Subscription boosterUses = boosters.OnUsed.Subscribe(begin);
    co_await Engine::Until(
        [&] {
            return input.HasInput() || boosters.HasActiveBoosters() || outcome.Stage() == LevelStage::Eaten;
        },
        token);
    token.ThrowIfCancelled();
    begin();
}

Engine::Task<> GameSceneFlow::ResumeLevelAsync(Engine::CancellationToken token) {
    const LevelStage stage = Get<LevelOutcome>().Stage();
    if (stage == LevelStage::Dying) {
        With<LevelLoseManager>([](auto& losing) { losing.HandleDeath(); });
    } else if (stage == LevelStage::Playing) {
        co_await WithAsync<AppSettingsController>(
            [token](auto& settings) { return settings.OpenPopupAsync(token); }, token);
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
                                     With<Features::WinStreak::WinStreakStateController>(
                                         [](auto& streak) { return streak.CurrentLevel(); }));
    Get<Features::Boosters::InGameBoosterController>().DecreaseSelectedPreBoosters();
    Get<Features::Economy::LifeController>().SetLastStartTimeStamp();
    Get<LevelTimeManager>().SetTimerActive(TimerHold::Level);
    Get<LevelTaskManager>().ExecuteScheduled();
}

void GameSceneFlow::OnStartFailed(std::exception_ptr error) {
    Engine::Log::Exception("[Scene] the level can't be played, so the menu comes back", error);
    GiveWayTo(&SceneLoadController::LoadMetaScene);
}

void GameSceneFlow::OnLeave() {
    Get<InputService>().DisableInput();
    CollectableId::Reset();
}

}  // namespace Infrastructure

#include "quarrow/game/MetaScene.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/menu/BottomPanelController.h"
#include "quarrow/journey/menu/MetaSceneUIService.h"
#include "quarrow/journey/menu/PreBoosterPopupController.h"
#include "quarrow/journey/menu/StartLevelButtonController.h"
#include "quarrow/journey/menu/SuperSpeedAnnouncement.h"
#include "quarrow/journey/menu/TeamScreen.h"
#include "quarrow/journey/recommendations/RecommendationUiManager.h"
#include "quarrow/live_events/competition/CompetitionRewardPopupController.h"
#include "quarrow/live_events/competition/CompetitionStatePopupController.h"
#include "quarrow/live_events/competition/CompetitionUIController.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/live_events/competition/CompetitionWidgetController.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/lava_quest/LavaQuestUIController.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/MissionMetaSceneController.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackUiController.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassMetaSceneController.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Infrastructure {

using Features::Boosters::PreBoosterPopupController;
using Features::Boosters::PreBoosterSelection;
using Features::Competition::CompetitionUIController;
using Features::LavaQuest::LavaQuestUIController;
using Features::MainMenu::BottomPanelController;
using Features::MainMenu::MetaSceneUIService;
using Features::MainMenu::StartLevelButtonController;
using Features::Missions::MissionMetaSceneController;
using Features::RewardTrack::RewardTrackUiController;
using Features::SeasonPass::SeasonPassMetaSceneController;

void MetaSceneScope::Configure(Engine::ScopeBuilder& services, Engine::SceneObject&) {
    const Contracts all;
    services.Register<MetaSceneUIService>().AsImplemented(all);
    services.Register<Features::Events::StartLevelRequest>();
    services.Register<StartLevelButtonController>().AsImplemented(all);
    services.Register<PreBoosterSelection>();
    services.Register<PreBoosterPopupController>().AsImplemented(all);
    services.Register<Features::SuperSpeed::SuperSpeedAnnouncement>();
    services.Register<BottomPanelController>().AsImplemented(all);
    services.Register<RewardTrackUiController>().AsImplemented(all);
    services.Register<LavaQuestUIController>().AsImplemented(all);
    services.Register<Features::Competition::CompetitionUIDataController>();
    services.Register<Features::Competition::CompetitionRewardPopupController>();
    services.Register<Features::Competition::CompetitionStatePopupController>();
    services.Register<Features::Competition::CompetitionWidgetController>();
    services.Register<CompetitionUIController>().AsImplemented(all);
    services.Register<SeasonPassMetaSceneController>().AsImplemented(all);
    services.Register<MissionMetaSceneController>().AsImplemented(all);
    services.Register<MetaSceneSystemsRegistry>();
    services.Register<MetaSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

MetaSceneSystemsRegistry::MetaSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<MetaSceneScope>(), saveStorage, registryGlobal, services) {
    RegisterInitializables({
        &progressLoader_,
        &services.Resolve<AssetProvider>(),
        &services.Resolve<MetaSceneUIService>(),
        &services.Resolve<StartLevelButtonController>(),
        &services.Resolve<PreBoosterPopupController>(),
        &services.Resolve<BottomPanelController>(),
        &services.Resolve<RewardTrackUiController>(),
        &services.Resolve<LavaQuestUIController>(),
        &services.Resolve<CompetitionUIController>(),
        &services.Resolve<SeasonPassMetaSceneController>(),
        &services.Resolve<MissionMetaSceneController>(),
    });
}

Engine::Task<> MetaSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    AudioService::I()->PlayMusic(SfxType::MainTheme, false);
    co_await Registry().InitializeAsync(token);
    token.ThrowIfCancelled();
    Get<Features::Economy::CurrencyHudService>().SetMode(Features::Economy::CurrencyHudMode::Meta, true);
    Registry().SetActive();
    co_await Engine::Until([this] { return Get<SdkService>().IsInitialized(); }, token);
    co_await Get<DateTimeService>().TimeResyncAsync(token);
    token.ThrowIfCancelled();
    Get<Features::PlayerProfile::PlayerProfileController>().ShowWidget();
    Get<Features::NoAdsUi::NoAdsUiController>().ShowWidget();
    Get<Features::SuperDiscountUi::SuperDiscountUiController>().ShowWidget();
    ShowDifficulty(Features::Level::LevelDifficulty::Default);
    Get<LoadScreenController>().Close(LoadScreenReason::LoadScene);
    AppLogComplete(SceneNames::Meta);
    co_await Get<Features::Economy::CurrencyHudFxService>().ExecuteScheduledAsync(token);
    co_await Get<Features::SuperSpeed::SuperSpeedAnnouncement>().ExecuteScheduledAsync(token);
    co_await Get<RewardTrackUiController>().ExecuteScheduledAsync(token);
    Get<MissionMetaSceneController>().ExecuteScheduled();
    co_await Get<Features::Scoring::ScoringVisualizeService>().ExecuteScheduledAsync(token);
    co_await Get<CompetitionUIController>().ExecuteScheduledForcedAsync(token);
    co_await Get<SeasonPassMetaSceneController>().ExecuteScheduledForcedAsync(token);
    co_await Get<MissionMetaSceneController>().ExecuteScheduledForcedAsync(token);
    co_await Get<Features::Recommendations::RecommendationUiManager>().ExecuteScheduledAsync(token);
    co_await Get<LavaQuestUIController>().ExecuteScheduledAsync(token);
    co_await Get<MissionMetaSceneController>().ExecuteScheduledForcedAsync(token);
    co_await Get<CompetitionUIController>().ExecuteScheduledAsync(token);
    co_await Get<SeasonPassMetaSceneController>().ExecuteScheduledAsync(token);
    token.ThrowIfCancelled();
    // After everything else that the menu has to show.
    Get<Features::Tutorials::TutorialTriggerEvent>().Execute(
        Features::Tutorials::TutorialTrigger::MetaSceneLoad);
}

}  // namespace Infrastructure

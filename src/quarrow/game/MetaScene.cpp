#include "quarrow/game/MetaScene.h"

#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/game/Features.h"
#include "quarrow/game/Order.h"
#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/menu/BottomPanelController.h"
#include "quarrow/journey/menu/MetaSceneUIService.h"
#include "quarrow/journey/menu/PreBoosterPopupController.h"
#include "quarrow/journey/menu/StartLevelButtonController.h"
#include "quarrow/journey/menu/SuperSpeedAnnouncement.h"
#include "quarrow/journey/recommendations/RecommendationUiManager.h"
#include "quarrow/live_events/competition/CompetitionUIController.h"
#include "quarrow/live_events/lava_quest/LavaQuestUIController.h"
#include "quarrow/live_events/missions/MissionMetaSceneController.h"
#include "quarrow/live_events/reward_track/RewardTrackUiController.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassMetaSceneController.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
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
    GameFeatures().Register(During::Menu, services, Order::Menu);
    services.Register<MetaSceneSystemsRegistry>();
    services.Register<MetaSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

MetaSceneSystemsRegistry::MetaSceneSystemsRegistry(SaveStorage& saveStorage,
                                                   SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<MetaSceneScope>(), saveStorage, registryGlobal, services,
                                      Order::MenuStart) {}

Engine::Task<> MetaSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    AudioService::I()->PlayMusic(SfxType::MainTheme, false);
    co_await Registry().InitializeAsync(token);
    token.ThrowIfCancelled();
    Get<Features::Economy::CurrencyHudService>().SetMode(Features::Economy::CurrencyHudMode::Meta, true);
    Registry().SetActive();
    co_await Engine::Until([this] { return Get<SdkService>().IsInitialized(); }, token);
    Get<DateTimeService>().TimeResync();
    token.ThrowIfCancelled();
    Get<Features::PlayerProfile::PlayerProfileController>().ShowWidget();
    Get<Features::NoAdsUi::NoAdsUiController>().ShowWidget();
    Get<Features::SuperDiscountUi::SuperDiscountUiController>().ShowWidget();
    ShowDifficulty(Features::Level::LevelDifficulty::Default);
    Get<LoadScreenController>().Close(LoadScreenReason::LoadScene);
    AppLogComplete(SceneNames::Meta);
    co_await Get<Features::Social::CloudSaveService>().SettleAsync(token);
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

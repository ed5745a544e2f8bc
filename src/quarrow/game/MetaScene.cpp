#include "quarrow/game/MetaScene.h"

#include "engine/ui/UiInput.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/game/Features.h"
#include "quarrow/game/Order.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/menu/PreBoosterPopupController.h"
#include "quarrow/journey/menu/SuperSpeedAnnouncement.h"
#include "quarrow/journey/recommendations/RecommendationUiManager.h"
#include "quarrow/journey/tutorials/TutorialService.h"
#include "quarrow/live_events/competition/CompetitionUIController.h"
#include "quarrow/live_events/lava_quest/LavaQuestUIController.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/MissionMetaSceneController.h"
#include "quarrow/live_events/reward_track/RewardTrackUiController.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassMetaSceneController.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Infrastructure {

using Features::Competition::CompetitionUIController;
using Features::Economy::CurrencyHudFxService;
using Features::Economy::UnseenRewards;
using Features::LavaQuest::LavaQuestUIController;
using Features::Missions::MissionManager;
using Features::Missions::MissionMetaSceneController;
using Features::Recommendations::RecommendationUiManager;
using Features::RewardTrack::RewardTrackUiController;
using Features::Scoring::ScoringVisualizeService;
using Features::SeasonPass::SeasonPassManager;
using Features::SeasonPass::SeasonPassMetaSceneController;
using Features::SuperSpeed::SuperSpeedAnnouncement;
using Features::Tutorials::TutorialService;
using Features::Tutorials::TutorialTrigger;
using Features::Tutorials::TutorialTriggerEvent;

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
    AudioService::I()->PlayMusic(SfxType::MainTheme, true);
    co_await Registry().InitializeAsync(token);
    token.ThrowIfCancelled();
    Get<Features::Boosters::PreBoosterPopupController>();  // the way into a level
    Get<Features::Economy::CurrencyHudService>().SetMode(Features::Economy::CurrencyHudMode::Meta, true);
    Registry().SetActive();
    co_await Engine::Until([this] { return Get<SdkService>().IsInitialized(); }, token);
    Get<DateTimeService>().TimeResync();
    token.ThrowIfCancelled();
    With<Features::PlayerProfile::PlayerProfileController>([](auto& profile) { profile.ShowWidget(); });
    With<Features::NoAdsUi::NoAdsUiController>([](auto& noAds) { noAds.ShowWidget(); });
    With<Features::SuperDiscountUi::SuperDiscountUiController>([](auto& sale) { sale.ShowWidget(); });
    ShowDifficulty(Features::Level::LevelDifficulty::Default);
    Get<LoadScreenController>().Close(LoadScreenReason::LoadScene);
    AppLogComplete(SceneNames::Meta);

    bool isNewDay = false;
    const Engine::Subscription days =
        Get<TimeCyclesService>().OnCycleReset.Subscribe([&](TimeCycleType) { isNewDay = true; });
    co_await ShowNewsAsync(token);
    // Events end and begin when the menu starts: it does so again for who has left it open overnight. A date that
    // is wrong for a while ends nothing.
    co_await Engine::Until([&] { return isNewDay && Get<DateTimeService>().TryGetServerTime().isTrusted; },
                           token);
    co_await UntilPlayerRestsAsync(token);
    Get<SceneLoadController>().LoadMetaScene();
}

Engine::Task<> MetaSceneFlow::UntilPlayerRestsAsync(Engine::CancellationToken token) {
    constexpr float Rest = 0.5f;
    auto isBusy = [this] {
        return !Get<PopupService>().IsScreenFree() || Get<Engine::UiInput>().ScreenIsPressed() ||
               With<CompetitionUIController>([](auto& race) { return race.IsBusy(); });
    };
    do {
        co_await Engine::Until([&] { return !isBusy(); }, token);
        co_await Engine::Until(isBusy, Rest, token);
    } while (isBusy());
}

void MetaSceneFlow::OnStartFailed(std::exception_ptr error) {
    const bool isShown = !Get<LoadScreenUI>().IsOpened();
    Engine::Log::Exception(isShown ? "[Scene] the menu's news ended early"
                                   : "[Scene] the menu can't be shown, so the next level comes",
                           error);
    if (!isShown) GiveWayTo(&SceneLoadController::LoadGameScene);
}

Engine::Task<> MetaSceneFlow::ShowNewsAsync(Engine::CancellationToken token) {
    std::optional<HeldTaps> untilPaid, untilTaught;
    if (IsAnythingOver()) untilPaid.emplace(Get<InputUiService>(), HeldTaps::Reach::Hud);
    const int level = Get<Features::Level::LevelService>().CurrentLevelNumber();
    if (With<TutorialService>([level](auto& tutorials) { return tutorials.NeedLockLevelStart(level); }))
        untilTaught.emplace(Get<InputUiService>(), HeldTaps::Reach::Hud);

    // Whose game it is comes before everything that is given or shown.
    co_await WithAsync<Features::Social::CloudSaveService>(
        [token](auto& cloud) { return cloud.SettleAsync(token); }, token);

    co_await Show<SuperSpeedAnnouncement>(token);
    co_await ShowGainsAsync(untilPaid || untilTaught, token);

    // What is over is paid and makes room for the next.
    With<SeasonPassManager>([](auto& season) { season.ResetToProgressState(); });
    With<MissionManager>([](auto& missions) { missions.StartNextCycle(); });
    // From now on rewards are presented as they come.
    unseenRewards_.Run(WithAsync<UnseenRewards>(
        [token](auto& rewards) { return rewards.ShowAsTheyComeAsync(token); }, token));
    co_await Show<UnseenRewards>(token);
    untilPaid.reset();

    // What the player is offered and invited to.
    co_await Show<RecommendationUiManager>(token);
    co_await Show<LavaQuestUIController>(token);
    if (untilTaught) {  // nobody is held up for the signs beside the race's button
        raceSigns_.Run(Show<CompetitionUIController>(token));
    } else {
        co_await Show<CompetitionUIController>(token);
    }
    co_await Show<SeasonPassMetaSceneController>(token);

    untilTaught.reset();
    Get<TutorialTriggerEvent>().Execute(TutorialTrigger::MetaSceneLoad);
}

Engine::Task<> MetaSceneFlow::ShowGainsAsync(bool areTapsHeld, Engine::CancellationToken token) {
    using Step = Engine::Task<> (MetaSceneFlow::*)(Engine::CancellationToken);
    std::vector<Engine::Task<>> together;
    for (Step step :
         {&MetaSceneFlow::Show<CurrencyHudFxService>, &MetaSceneFlow::ShowRewardTrackAsync,
          &MetaSceneFlow::Show<MissionMetaSceneController>, &MetaSceneFlow::Show<ScoringVisualizeService>,
          &MetaSceneFlow::Finish<CompetitionUIController>}) {
        together.push_back((this->*step)(token));
        if (!areTapsHeld) co_await Engine::WhenAll(std::exchange(together, {}));
    }
    co_await Engine::WhenAll(std::move(together));
}

Engine::Task<> MetaSceneFlow::ShowRewardTrackAsync(Engine::CancellationToken token) {
    constexpr float LongestWait = 3.6f;
    rewardTrack_.Run(Show<RewardTrackUiController>(token));
    co_await Engine::Until([this] { return rewardTrack_.IsIdle(); }, LongestWait, token);
}

bool MetaSceneFlow::IsAnythingOver() {
    auto hasEnded = [](auto& event) { return event.IsForceActionsScheduled(); };
    return With<UnseenRewards>([](auto& rewards) { return !rewards.IsEmpty(); }) ||
           With<CompetitionUIController>(hasEnded) || With<SeasonPassMetaSceneController>(hasEnded) ||
           With<MissionMetaSceneController>(hasEnded);
}

template <class T>
Engine::Task<> MetaSceneFlow::Show(Engine::CancellationToken token) {
    return WithAsync<T>([token](T& feature) { return feature.ExecuteScheduledAsync(token); }, token);
}

template <class T>
Engine::Task<> MetaSceneFlow::Finish(Engine::CancellationToken token) {
    return WithAsync<T>([token](T& feature) { return feature.ExecuteScheduledForcedAsync(token); }, token);
}

}  // namespace Infrastructure

#include "quarrow/journey/won/LevelCompleteManager.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/journey/won/JellyHolePopup.h"
#include "quarrow/journey/won/LevelCompleteConfig.h"
#include "quarrow/journey/won/LevelCompletePopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Infrastructure;
using Economy::CurrencyType;

LevelCompleteManager::LevelCompleteManager(
    const ConfigProvider& configProvider, LevelService& levelService, LevelTimeManager& levelTimeManager,
    const CollectableCurrencyService& collectableCurrency, Economy::Wallet& wallet,
    Economy::CurrencyHudFxService& currencyHudFxService,
    SuperSpeed::SuperSpeedController& superSpeedController, WinStreak::WinStreakStateController& winStreak,
    RewardTrack::RewardTrackCollectController& rewardTrack, LavaQuest::LavaQuestStateController& lavaQuest,
    LavaQuest::LavaQuestEventPopupController& lavaQuestPopups, Advertisement& advertisement,
    PopupService& popupService, InputService& input, SceneLoadController& sceneLoadController,
    Events::AllTaskCompleteEvent& allTaskCompleteEvent, Events::LevelFinishEvent& levelFinishEvent)
    : configProvider_(configProvider),
      config_(configProvider.Get<LevelCompleteConfig>()),
      levelService_(levelService),
      levelTimeManager_(levelTimeManager),
      collectableCurrency_(collectableCurrency),
      wallet_(wallet),
      currencyHudFxService_(currencyHudFxService),
      superSpeedController_(superSpeedController),
      winStreak_(winStreak),
      rewardTrack_(rewardTrack),
      lavaQuest_(lavaQuest),
      lavaQuestPopups_(lavaQuestPopups),
      advertisement_(advertisement),
      popupService_(popupService),
      input_(input),
      sceneLoadController_(sceneLoadController),
      allTaskCompleteEvent_(allTaskCompleteEvent),
      levelFinishEvent_(levelFinishEvent) {}

void LevelCompleteManager::Initialize() {
    isExitSceneRequested_ = false;
    winning_ = allTaskCompleteEvent_.Subscribe([this] { OnWin(); });
}

void LevelCompleteManager::Deinitialize() {
    winning_.Dispose();
    tasks_.Clear();
}

int LevelCompleteManager::GetButtonCoins() const {
    return config_.GetButtonCoins(levelService_.GetCurrentLevelData().difficulty,
                                  collectableCurrency_.GetCollectedCount(CurrencyType::Coins));
}

int LevelCompleteManager::GetTreatMultiplier() const {
    int byDifficulty = config_.GetMultiplierByDifficulty(levelService_.GetCurrentLevelData().difficulty);
    return std::max(byDifficulty * winStreak_.RewardMultiplier(), 1);
}

void LevelCompleteManager::OnWin() {
    LevelDifficulty difficulty = levelService_.GetCurrentLevelData().difficulty;
    int losses = levelService_.CurrentLevelLoseCount();
    levelTimeManager_.StopTimer(false);
    input_.DisableInput();
    levelService_.ScheduleIncrement();
    lavaQuest_.ScheduleActionWin();
    winStreak_.HandleWin();
    int eatenCoins = collectableCurrency_.GetCollectedCount(CurrencyType::Coins);
    int reward = config_.GetCompleteReward(difficulty, eatenCoins);
    wallet_.Increase(CurrencyType::Coins, reward, Economy::Reason::In::LevelComplete, false, true);
    currencyHudFxService_.Schedule(CurrencyType::Coins, reward);
    const int treats = rewardTrack_.CollectedCount(),
              countedTreats = rewardTrack_.GetMultipliedCollectedItems(GetTreatMultiplier());
    levelFinishEvent_.ExecuteWithWin(levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(),
                                     treats, countedTreats, winStreak_.RewardMultiplier(),
                                     config_.GetMultiplierByDifficulty(difficulty), difficulty, losses);
    superSpeedController_.HandleLevelFinish(true);
    tasks_.Run(OpenCompletePopupsAsync(config_.GetButtonCoins(difficulty, eatenCoins),
                                       config_.GetAdsReward(difficulty, eatenCoins)));
}

Engine::Task<> LevelCompleteManager::OpenCompletePopupsAsync(int coins, int adsReward) {
    AudioService::I()->StopMusic();
    std::vector<std::string> pictures = TaskPictures();
    if (config_.JellyHolePopupEnabled()) {
        auto joy = co_await popupService_.GetAsync<JellyHolePopup>();
        joy->Initialize();
        joy->SetPictures(pictures);
        joy->Open();
        co_await Engine::Until([&joy] { return !joy || !joy->IsOpened(); });
        input_.DisableInput();  // the closed popup has given it back
    }
    auto popup = co_await popupService_.GetAsync<LevelCompletePopup>();
    popup->SetUp(
        {.coins = coins,
         .coinsWithAd = coins + adsReward,
         .time = TimeUtils::GetTimeString(static_cast<int>(levelTimeManager_.SecondsLeft()), ":", false),
         .pictures = std::move(pictures),
         .nextCallback = [this] { tasks_.Run(ContinueAsync()); },
         .rewardCallback = [this, adsReward] { MultiplyByRewardedAds(adsReward); }});
    popup->Initialize();
    popup->Open();
}

Engine::Task<> LevelCompleteManager::ContinueAsync() {
    co_await advertisement_.ShowOnWinLevelAsync();
    co_await ReturnToMainMenuAsync();
}

void LevelCompleteManager::MultiplyByRewardedAds(int adsReward) {
    wallet_.Increase(CurrencyType::Coins, adsReward, Economy::Reason::In::LevelCompleteMulti, false, true);
    tasks_.Run(ReturnToMainMenuAsync());
}

Engine::Task<> LevelCompleteManager::ReturnToMainMenuAsync() {
    if (std::exchange(isExitSceneRequested_, true)) co_return;
    co_await lavaQuestPopups_.PlayScheduledActionAsync();
    co_await levelService_.ApplyScheduledAsync({});
    sceneLoadController_.LoadNextScene();
}

std::vector<std::string> LevelCompleteManager::TaskPictures() const {
    std::vector<CollectableType> kinds;
    LevelConfiguration::LevelUtil::TryGetTasks(levelService_.GetCurrentLevelId(),
                                               levelService_.GetCurrentLevelData().taskJson, kinds);
    std::vector<std::string> pictures;
    for (CollectableType kind : kinds)
        pictures.push_back(configProvider_.Get<CollectablesConfig>().IconName(kind));
    return pictures;
}

}  // namespace Features::Level

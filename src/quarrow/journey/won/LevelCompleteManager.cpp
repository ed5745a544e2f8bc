#include "quarrow/journey/won/LevelCompleteManager.h"

#include "engine/tasks/OrElse.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/journey/outcome/LevelCompleteConfig.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/journey/outcome/LevelReward.h"
#include "quarrow/journey/won/JellyHolePopup.h"
#include "quarrow/journey/won/LevelCompletePopup.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::Level {

using namespace Infrastructure;
using Economy::CurrencyType;

LevelCompleteManager::LevelCompleteManager(
    const ConfigProvider& configProvider, const LevelService& levelService,
    const LevelTimeManager& levelTimeManager, const LevelReward& reward, LevelOutcome& outcome,
    Economy::Wallet& wallet, Economy::CurrencyHudFxService& currencyHudFxService,
    Advertisement& advertisement, PopupService& popupService, InputService& input)
    : configProvider_(configProvider),
      levelService_(levelService),
      levelTimeManager_(levelTimeManager),
      reward_(reward),
      outcome_(outcome),
      wallet_(wallet),
      currencyHudFxService_(currencyHudFxService),
      advertisement_(advertisement),
      popupService_(popupService),
      input_(input) {}

void LevelCompleteManager::Initialize() {
    winning_ = outcome_.OnWon.Subscribe([this] {
        tasks_.Run(Engine::OrElse(ShowWinAsync(), "[Level] the win can't be shown, so the next scene comes",
                                  [this] { outcome_.GoOn(); }));
    });
}

void LevelCompleteManager::Deinitialize() {
    winning_.Dispose();
    tasks_.Clear();
}

Engine::Task<> LevelCompleteManager::ShowWinAsync() {
    AudioService::I()->StopMusic();
    popupService_.CloseActivePopups();  // the settings, opened with the last bite
    input_.DisableInput();              // closing them has switched it on
    std::vector<std::string> pictures = TaskPictures();
    if (configProvider_.Get<LevelCompleteConfig>().JellyHolePopupEnabled()) {
        auto joy = co_await popupService_.GetAsync<JellyHolePopup>();
        joy->Initialize();
        joy->SetPictures(pictures);
        joy->Open();
        co_await Engine::UnscaledSeconds(JellyHolePopup::ShowTime);
        if (joy) joy->Close();  // it does so by itself, unless something in it is broken
        co_await UntilClosed(joy);
    }
    auto popup = co_await popupService_.GetAsync<LevelCompletePopup>();
    popup->SetUp(
        {.coins = reward_.ShownCoins(),
         .coinsWithAd = reward_.ShownCoins() + reward_.CoinsForAd(),
         .time = TimeUtils::GetTimeString(static_cast<int>(levelTimeManager_.SecondsLeft()), ":", false),
         .pictures = std::move(pictures),
         .nextCallback = [this] { tasks_.Run(ContinueAsync()); },
         .rewardCallback = [this] { MultiplyByRewardedAds(); }});
    popup->Initialize();
    popup->Open();
}

Engine::Task<> LevelCompleteManager::ContinueAsync() {
    co_await advertisement_.ShowOnWinLevelAsync();
    outcome_.GoOn();
}

void LevelCompleteManager::MultiplyByRewardedAds() {
    const int coins = reward_.CoinsForAd();
    wallet_.Increase(CurrencyType::Coins, coins, Economy::Reason::In::LevelCompleteMulti, false, true);
    currencyHudFxService_.Schedule(CurrencyType::Coins, coins);
    outcome_.GoOn();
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

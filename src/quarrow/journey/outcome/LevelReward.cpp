#include "quarrow/journey/outcome/LevelReward.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/outcome/LevelCompleteConfig.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"

namespace Features::Level {

LevelReward::LevelReward(const Infrastructure::ConfigProvider& configProvider,
                         const LevelService& levelService,
                         const CollectableCurrencyService& collectableCurrency,
                         const WinStreak::WinStreakStateController* winStreak)
    : config_(configProvider.Get<LevelCompleteConfig>()),
      levelService_(levelService),
      collectableCurrency_(collectableCurrency),
      winStreak_(winStreak) {}

LevelDifficulty LevelReward::Difficulty() const {
    return levelService_.GetCurrentLevelData().difficulty;
}
int LevelReward::EatenCoins() const {
    return collectableCurrency_.GetCollectedCount(Economy::CurrencyType::Coins);
}

int LevelReward::Coins() const {
    return config_.GetCompleteReward(Difficulty(), EatenCoins());
}
int LevelReward::ShownCoins() const {
    return config_.GetButtonCoins(Difficulty(), EatenCoins());
}
int LevelReward::CoinsForAd() const {
    return config_.GetAdsReward(Difficulty(), EatenCoins());
}

int LevelReward::DifficultyMultiplier() const {
    return config_.GetMultiplierByDifficulty(Difficulty());
}
int LevelReward::TreatMultiplier() const {
    return std::max(DifficultyMultiplier() * WinStreak::RewardMultiplier(winStreak_), 1);
}

}  // namespace Features::Level

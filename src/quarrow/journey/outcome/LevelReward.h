// What the level in play pays when it is won.
#pragma once

#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::Level {

class CollectableCurrencyService;
class LevelCompleteConfig;
class LevelService;

class LevelReward {
public:
    LevelReward(const Infrastructure::ConfigProvider& configProvider, const LevelService& levelService,
                const CollectableCurrencyService& collectableCurrency,
                const WinStreak::WinStreakStateController* winStreak);

    // With those that were eaten.
    int Coins() const;
    // What the player is told, and what an advertisement adds.
    int ShownCoins() const;
    int CoinsForAd() const;

    int DifficultyMultiplier() const;
    // How often each treat of the reward track counts.
    int TreatMultiplier() const;

private:
    LevelDifficulty Difficulty() const;
    int EatenCoins() const;

    const LevelCompleteConfig& config_;
    const LevelService& levelService_;
    const CollectableCurrencyService& collectableCurrency_;
    const WinStreak::WinStreakStateController* winStreak_;
};

}  // namespace Features::Level

// What a won level pays.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/LevelWords.h"

namespace Features::Level {

struct CompleteRewardData {
    int32_t rewardCoinCount = 0;  // before the difficulty's multiplier
    int32_t adsMultiplier = 1;    // of the coins that an advertisement adds
    int32_t difficultyHardMultiplier = 1;
    int32_t difficultyVeryHardMultiplier = 1;
    int32_t difficultyInsaneMultiplier = 1;
    bool jellyHolePopupEnabled = false;  // a moment of joy before the reward is shown
    // The coins eaten in the level count like the level's own: multiplied, and shown.
    bool isRewardCoinGoesToNextButton = false;
    // The counts below in place of rewardCoinCount.
    bool isCoinRewardReduced = false;
    int32_t difficultyDefaultCoinCount = 0;
    int32_t difficultyHardCoinCount = 0;
    int32_t difficultyVeryHardCoinCount = 0;
    int32_t difficultyInsaneCoinCount = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CompleteRewardData;
        return Engine::FieldList(Field("rewardCoinCount", &D::rewardCoinCount),
                                 Field("adsMultiplier", &D::adsMultiplier),
                                 Field("difficultyHardMultiplier", &D::difficultyHardMultiplier),
                                 Field("difficultyVeryHardMultiplier", &D::difficultyVeryHardMultiplier),
                                 Field("difficultyInsaneMultiplier", &D::difficultyInsaneMultiplier),
                                 Field("jellyHolePopupEnabled", &D::jellyHolePopupEnabled),
                                 Field("isRewardCoinGoesToNextButton", &D::isRewardCoinGoesToNextButton),
                                 Field("isCoinRewardReduced", &D::isCoinRewardReduced),
                                 Field("difficultyDefaultCoinCount", &D::difficultyDefaultCoinCount),
                                 Field("difficultyHardCoinCount", &D::difficultyHardCoinCount),
                                 Field("difficultyVeryHardCoinCount", &D::difficultyVeryHardCoinCount),
                                 Field("difficultyInsaneCoinCount", &D::difficultyInsaneCoinCount));
    }
};

class LevelCompleteConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // The coins of a won level, without and with those that were eaten in it.
    int GetLevelCoins(LevelDifficulty difficulty) const;
    int GetCompleteReward(LevelDifficulty difficulty, int eatenCoins) const;
    // What the player is shown.
    int GetButtonCoins(LevelDifficulty difficulty, int eatenCoins) const;
    // What an advertisement adds to it.
    int GetAdsReward(LevelDifficulty difficulty, int eatenCoins) const {
        return GetButtonCoins(difficulty, eatenCoins) * row_.adsMultiplier;
    }

    int GetMultiplierByDifficulty(LevelDifficulty difficulty) const;
    // Or each difficulty has a sum of its own.
    bool IsCoinRewardUsesMultiplier() const { return !row_.isCoinRewardReduced; }
    bool JellyHolePopupEnabled() const { return row_.jellyHolePopupEnabled; }

    void ReplaceData(std::string_view json) override;

private:
    CompleteRewardData row_;
};

}  // namespace Features::Level

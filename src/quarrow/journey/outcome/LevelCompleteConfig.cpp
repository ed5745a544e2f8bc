/*
 * Works out the coins for a won level from one row of configuration. ReplaceData has to supply
 * that row before the sums mean anything. Two switches in it shape the result: one picks fixed
 * coin counts instead of a multiplied base, the other decides whether eaten coins are multiplied
 * and counted on the button.
 */
#include "quarrow/journey/outcome/LevelCompleteConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {
namespace {

// Only the first row is read.
struct LevelCompleteDataConfig {
    std::vector<CompleteRewardData> completeReward;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("completeReward", &LevelCompleteDataConfig::completeReward));
    }
};

}  // namespace

void LevelCompleteConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<LevelCompleteDataConfig>(json);
    // Thrown before row_ is touched, so data without a reward leaves the earlier row in force.
    if (data.completeReward.empty()) throw std::invalid_argument("a won level needs its reward");
    row_ = data.completeReward.front();
}

int LevelCompleteConfig::GetMultiplierByDifficulty(LevelDifficulty difficulty) const {
    switch (difficulty) {
        case LevelDifficulty::Hard:
            return row_.difficultyHardMultiplier;
        case LevelDifficulty::VeryHard:
            return row_.difficultyVeryHardMultiplier;
        case LevelDifficulty::Insane:
            return row_.difficultyInsaneMultiplier;
        default:
            return 1;
    }
}

int LevelCompleteConfig::GetLevelCoins(LevelDifficulty difficulty) const {
    // Not reduced, a base of 20 with a multiplier of 2 gives 40. Reduced, base and multiplier are
    // both ignored and the count for the difficulty is taken as it stands.
    if (!row_.isCoinRewardReduced) return GetMultiplierByDifficulty(difficulty) * row_.rewardCoinCount;
    switch (difficulty) {
        case LevelDifficulty::Default:
            return row_.difficultyDefaultCoinCount;
        case LevelDifficulty::Hard:
            return row_.difficultyHardCoinCount;
        case LevelDifficulty::VeryHard:
            return row_.difficultyVeryHardCoinCount;
        case LevelDifficulty::Insane:
            return row_.difficultyInsaneCoinCount;
    }
    return 0;
}

int LevelCompleteConfig::GetCompleteReward(LevelDifficulty difficulty, int eatenCoins) const {
    // With 40 level coins, 5 eaten and a multiplier of 2, the reward is 40 + 10 = 50 with the
    // switch on and 45 with it off.
    int multiplier = row_.isRewardCoinGoesToNextButton ? GetMultiplierByDifficulty(difficulty) : 1;
    return GetLevelCoins(difficulty) + eatenCoins * multiplier;
}

int LevelCompleteConfig::GetButtonCoins(LevelDifficulty difficulty, int eatenCoins) const {
    // With the switch off, eaten coins are part of the complete reward but not of the button's
    // number: 40 here against 45 there.
    return row_.isRewardCoinGoesToNextButton ? GetCompleteReward(difficulty, eatenCoins)
                                             : GetLevelCoins(difficulty);
}

}  // namespace Features::Level

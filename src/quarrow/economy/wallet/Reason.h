// Why currency comes and goes, as analytics knows it. Rewards bring reasons of their own.
#pragma once

namespace Features::Economy::Reason {

namespace In {
constexpr const char* LevelComplete = "level_complete";
constexpr const char* LevelCompleteMulti = "level_complete_multiply";
constexpr const char* Cheat = "cheat";
constexpr const char* LifeInByFirstLaunch = "health_income_first_launch";
constexpr const char* LifeInByTime = "health_income_by_time";
constexpr const char* LifeInByCoin = "health_income_by_coin";
constexpr const char* LifeInByRewardAd = "health_income_by_reward_ad";
constexpr const char* SeasonPass = "season_pass_reward";
constexpr const char* SeasonPassOffer = "season_pass_offer_reward";
constexpr const char* MissionReward = "mission_reward";
constexpr const char* RewardTrack = "reward_track_reward";
constexpr const char* LavaQuest = "lava_quest_complete";
}  // namespace In

namespace Out {
constexpr const char* Resurrect = "resurrect";
constexpr const char* BoosterBuy = "booster_buy";
constexpr const char* Cheat = "cheat";
constexpr const char* LifeOut = "health_outcome";
constexpr const char* LifeBuy = "health_buy";
}  // namespace Out

}  // namespace Features::Economy::Reason

// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace ResurrectPopup {
constexpr std::string_view HeaderBomb = "popup_resurr_hdr_bomb";
constexpr std::string_view BombCondition = "popup_resurr_bomb_cnd";
constexpr std::string_view HeaderTime = "popup_resurr_hdr_time";
constexpr std::string_view TimeCondition = "popup_resurr_time_cnd";
constexpr std::string_view LoseItem = "popup_resurr_hdr_loose_itm";
constexpr std::string_view LoseAllAchievements = "popup_resurr_hdr_lose_all";
constexpr std::string_view Btn = "popup_resurr_btn";
constexpr std::string_view AdsButton = "popup_resurr_ads_btn";
constexpr std::string_view AdsButtonTime = "popup_resurr_ads_btn_time";
constexpr std::string_view LostWinstreak = "popup_resurr_lost_winstreak";
constexpr std::string_view LostRewardTrack = "popup_resurr_lost_reward_track";
constexpr std::string_view LostLavaQuest = "popup_resurr_lost_lava_quest";
constexpr std::string_view LostCoins = "popup_resurr_lost_coins";
constexpr std::string_view LostLives = "popup_resurr_lost_lives";
constexpr std::string_view LostSuperSpeed = "popup_resurr_lost_superspeed";
constexpr std::string_view LostCompetitionWinstreak = "popup_resurr_competition_winstreak";
}  // namespace ResurrectPopup

namespace QuitLevelPopup {
constexpr std::string_view Header = "quit_level_popup_header";
constexpr std::string_view QuitButton = "quit_level_popup_quit";
constexpr std::string_view LoseLifeText = "quit_level_popup_lose_life";
constexpr std::string_view LoseCoins = "quit_level_popup_lose_coins";
constexpr std::string_view LoseAllItems = "quit_level_popup_lose_all_items";
constexpr std::string_view LoseNothing = "quit_level_popup_lose_nothing";
}  // namespace QuitLevelPopup

namespace FirstBombResurrectPopup {
constexpr std::string_view Header = "first_bomb_resurrect_popup_header";
constexpr std::string_view Description = "first_bomb_resurrect_popup_description";
constexpr std::string_view Button = "first_bomb_resurrect_popup_button";
}  // namespace FirstBombResurrectPopup

}  // namespace Infrastructure::LocKeys

// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace SeasonPass {
constexpr std::string_view WidgetLevel = "sp_widget_level";
constexpr std::string_view WidgetOpen = "sp_widget_open";
constexpr std::string_view StatePopupHeader = "sp_state_popup_header";
constexpr std::string_view StatePopupPremiumActivate = "sp_state_popup_activate";
constexpr std::string_view StatePopupPremiumActivated = "sp_state_popup_activated";
constexpr std::string_view Free = "sp_free";
constexpr std::string_view Prem = "sp_prem";
constexpr std::string_view WidgetTooltip = "sp_widget_tooltip";
constexpr std::string_view LockProgressTooltip = "sp_t_lock_progress";
constexpr std::string_view AlreadyClaimedTooltip = "sp_t_claimed";
constexpr std::string_view LockInAppTooltip = "sp_t_lock_inapp";
constexpr std::string_view LockInAppAndProgressTooltip = "sp_t_lock_inapp_progr";
constexpr std::string_view Claim = "sp_claim";
constexpr std::string_view BonusBankHeader = "sp_bb_header";
constexpr std::string_view BonusBankBodyTextNeedPremium = "sp_bb_need_premium";
constexpr std::string_view BonusBankBodyTextWaitStages = "sp_bb_wait_stages";
constexpr std::string_view BonusBankBodyTextUnlocked = "sp_bb_in_progress";
constexpr std::string_view BonusBankRewardTapToOpen = "sp_bb_tap_to_open";
constexpr std::string_view StartEndPopupHeader = "sp_sfpopup_header";
constexpr std::string_view StartEndPopupFinish = "sp_sfpopup_finish";
constexpr std::string_view StartEndPopupContinue = "sp_sfpopup_continue";
constexpr std::string_view StartEndPopupBodyStart = "sp_sfpopup_body_start";
constexpr std::string_view StartEndPopupBodyEnd = "sp_sfpopup_body_end";
constexpr std::string_view RewardPopupHeader = "sp_reward_popup_header";
constexpr std::string_view RewardPopupBody = "sp_reward_popup_body";
constexpr std::string_view InfoWin = "sp_info_win";
constexpr std::string_view InfoClaim = "sp_info_claim";
constexpr std::string_view InfoMonth = "sp_info_month";
constexpr std::string_view InfoPremium = "sp_info_premium";
}  // namespace SeasonPass

namespace SeasonPassOffer {
constexpr std::string_view SeasonPassOfferHeader = "season_pass_offer_header";
constexpr std::string_view SeasonPassOfferText = "season_pass_offer_text";
constexpr std::string_view SeasonPassOfferRewardText = "season_pass_offer_reward_text";
constexpr std::string_view SeasonPassOfferCompleteHeader = "season_pass_offer_complete_header";
constexpr std::string_view SeasonPassOfferCompleteRewardText = "season_pass_offer_complete_reward_text";
constexpr std::string_view SeasonPassOfferPremiumReward = "season_pass_offer_premium_reward";
constexpr std::string_view SeasonPassOfferMaxLifeReward = "season_pass_offer_max_life_reward";
constexpr std::string_view SeasonPassOfferGoldProfileReward = "season_pass_offer_gold_profile_reward";
constexpr std::string_view SeasonPassOfferNoAdsReward = "season_pass_offer_noads_reward";
constexpr std::string_view SeasonPassRewardHeader = "season_pass_reward_header";
constexpr std::string_view SeasonPassRewardActivate = "season_pass_reward_activate";
constexpr std::string_view SeasonPassRewardPass = "season_pass_reward_pass";
constexpr std::string_view SeasonPassOfferResurrectTime = "season_pass_offer_resurrect_time";
constexpr std::string_view SeasonPassOfferResurrectLife = "season_pass_offer_resurrect_life";
constexpr std::string_view SeasonPassOfferPopupResurrectTime = "season_pass_offer_popup_resurrect_time";
constexpr std::string_view SeasonPassOfferPopupResurrectLife = "season_pass_offer_popup_resurrect_life";
}  // namespace SeasonPassOffer

}  // namespace Infrastructure::LocKeys

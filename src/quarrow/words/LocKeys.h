// The keys of the texts that code asks for, by screen or feature; the texts lie in
// content/tables/LocalizationConfig.json.
//
//     LocalizationService::I().Get(LocKeys::MetaHud::StartGame, std::to_string(level))
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Settings {
constexpr std::string_view Title = "setting_title";
constexpr std::string_view Music = "setting_music";
constexpr std::string_view Sound = "setting_sound";
constexpr std::string_view Haptic = "setting_haptic";
constexpr std::string_view Quality = "settings_quality";
constexpr std::string_view Fps = "settings_fps";
constexpr std::string_view LeaveLevel = "settings_leave_level";
constexpr std::string_view WithdrawConsent = "settings_withdraw_consent";
constexpr std::string_view RestorePurchases = "settings_restore_purchases";
}  // namespace Settings

namespace Utils {
constexpr std::string_view TimeD = "utils_t_d";
constexpr std::string_view TimeH = "utils_t_h";
constexpr std::string_view TimeM = "utils_t_m";
constexpr std::string_view TimeS = "utils_t_s";
}  // namespace Utils

namespace Ads {
constexpr std::string_view Loading = "notify_ads_load";
constexpr std::string_view NotFinish = "notify_ads_not_finish";
constexpr std::string_view FakeRewardedShow = "Fake rewarded ad show";
}  // namespace Ads

namespace NoAds {
constexpr std::string_view NoAdsText = "no_ads";
constexpr std::string_view NoAdsPlusText = "no_ads_plus";
}  // namespace NoAds

namespace NoAdsRecommendation {
constexpr std::string_view Header = "no_ads_rec_header";
constexpr std::string_view Description = "no_ads_rec_description";
constexpr std::string_view WithAdsDescription = "no_ads_rec_with_ads_description";
constexpr std::string_view NoAdsDescription = "no_ads_rec_no_ads_description";
constexpr std::string_view WithAdsButton = "no_ads_rec_with_ads_button";
constexpr std::string_view NoAdsButton = "no_ads_rec_no_ads_button";
}  // namespace NoAdsRecommendation

namespace Shop {
constexpr std::string_view ShopText = "shop";
}  // namespace Shop

namespace Team {
constexpr std::string_view TeamsText = "teams";
}  // namespace Team

namespace Character {
constexpr std::string_view Size = "character_size";
constexpr std::string_view LevelUp = "character_lvlup_size";
constexpr std::string_view SizeUp = "character_size_up";
}  // namespace Character

namespace MetaHud {
constexpr std::string_view StartGame = "metahud_start_game";
constexpr std::string_view DifficultyHard = "metahud_difficulty_hard";
constexpr std::string_view DifficultyVeryHard = "metahud_difficulty_very_hard";
constexpr std::string_view DifficultyInsane = "metahud_difficulty_insane";
}  // namespace MetaHud

namespace CompletePopup {
constexpr std::string_view Header = "popup_compl_hdr";
constexpr std::string_view Btn = "popup_compl_btn";
}  // namespace CompletePopup

namespace LoosePopup {
constexpr std::string_view Header = "popup_loose_hdr";
constexpr std::string_view Btn = "popup_loose_btn";
}  // namespace LoosePopup

namespace MessagePopup {
constexpr std::string_view Load = "message_popup_load";
constexpr std::string_view OkBtn = "message_popup_ok";
}  // namespace MessagePopup

namespace ResurrectPopup {
constexpr std::string_view HeaderBomb = "popup_resurr_hdr_bomb";
constexpr std::string_view BombCondition = "popup_resurr_bomb_cnd";
constexpr std::string_view HeaderTime = "popup_resurr_hdr_time";
constexpr std::string_view TimeCondition = "popup_resurr_time_cnd";
constexpr std::string_view LooseItem = "popup_resurr_hdr_loose_itm";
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

namespace Currency {
constexpr std::string_view NotEnough = "not_enough_currency";
}  // namespace Currency

namespace Boosters {
constexpr std::string_view Lock = "boosters_lock";
constexpr std::string_view Free = "boosters_free";
constexpr std::string_view PopupReward = "preboost_popup_reward";
constexpr std::string_view SelectBoosters = "preboost_popup_select_booster";
constexpr std::string_view Level = "preboost_popup_level";
constexpr std::string_view BoosterBuy = "boost_buy_popup_btn";
constexpr std::string_view FloatingTextInfiniteBooster = "floating_text_infinite_booster";
constexpr std::string_view BoosterName = "_name";  // follows the name of the booster's type
constexpr std::string_view PopupRibbonReward = "preboost_ribbon_reward";
constexpr std::string_view TooltipRewardTitle = "preboost_tooltip_reward_title";
}  // namespace Boosters

namespace Purchase {
constexpr std::string_view NoInternet = "floating_text_no_internet";
constexpr std::string_view LoadingPopupConnecting = "loading_popup_connecting";
constexpr std::string_view LoadingPopupPurchasing = "loading_popup_purchasing";
constexpr std::string_view SuccessPurchase = "shop_reward_popup_success_purchase";
constexpr std::string_view TapToCollect = "tap_to_collect";
constexpr std::string_view BestPrice = "best_price_offer";
constexpr std::string_view PopularOffer = "popular_offer";
}  // namespace Purchase

namespace FreePaidOffer {
constexpr std::string_view Header = "free_paid_offer_header";
constexpr std::string_view SlotBtn = "free_paid_offer_slot_btn";
constexpr std::string_view SlotLocked = "free_paid_offer_slot_locked";
}  // namespace FreePaidOffer

namespace Life {
constexpr std::string_view FullLife = "full_life";
}  // namespace Life

namespace QuitLevelPopup {
constexpr std::string_view Header = "quit_level_popup_header";
constexpr std::string_view QuitButton = "quit_level_popup_quit";
constexpr std::string_view LoseLifeText = "quit_level_popup_lose_life";
constexpr std::string_view LoseCoins = "quit_level_popup_lose_coins";
constexpr std::string_view LoseAllItems = "quit_level_popup_lose_all_items";
}  // namespace QuitLevelPopup

namespace CollectableTutorialDescription {
constexpr std::string_view Bomb = "collectable_tutorial_description_bomb";
}  // namespace CollectableTutorialDescription

namespace CollectableTutorialPopup {
constexpr std::string_view Header = "collectable_tutorial_popup_header";
constexpr std::string_view Button = "collectable_tutorial_popup_button";
}  // namespace CollectableTutorialPopup

namespace FirstBombResurrectPopup {
constexpr std::string_view Header = "first_bomb_resurrect_popup_header";
constexpr std::string_view Description = "first_bomb_resurrect_popup_description";
constexpr std::string_view Button = "first_bomb_resurrect_popup_button";
}  // namespace FirstBombResurrectPopup

namespace RewardTrackTutorial {
constexpr std::string_view UnlockTooltip = "reward_track_tutorial_unlock_tooltip";
}  // namespace RewardTrackTutorial

namespace PlayerProfileTutorial {
constexpr std::string_view WidgetTooltip = "player_profile_tutorial_widget_tooltip";
}  // namespace PlayerProfileTutorial

namespace ItemTutorialPopup {
constexpr std::string_view SubHeader = "item_tutorial_popup_subheader";
constexpr std::string_view TapButton = "item_tutorial_popup_tapbutton";
}  // namespace ItemTutorialPopup

namespace BuyLifePopup {
constexpr std::string_view Header = "buy_life_popup_header";
constexpr std::string_view Refill = "buy_life_popup_refill";
constexpr std::string_view TimeToNext = "buy_life_popup_time_to_next";
constexpr std::string_view Rewarded = "buy_life_popup_rewarded";
}  // namespace BuyLifePopup

namespace PreBoosterPopup {
constexpr std::string_view PlayButton = "pre_booster_popup_play";
constexpr std::string_view RetryButton = "pre_booster_popup_retry";
constexpr std::string_view LevelFailed = "pre_booster_popup_level_failed";
constexpr std::string_view SuperSpeedWidgetTooltip = "pre_booster_popup_ss_widget_tooltip";
}  // namespace PreBoosterPopup

namespace Common {
constexpr std::string_view TapToContinue = "tap_to_continue";
constexpr std::string_view Locked = "locked";
constexpr std::string_view Level = "level";
constexpr std::string_view ComingSoon = "coming_soon";
constexpr std::string_view Free = "free";
constexpr std::string_view Continue = "continue";
constexpr std::string_view Activate = "activate";
}  // namespace Common

namespace WinStreak {
constexpr std::string_view PanelHeader = "win_streak_pnl_hdr";
constexpr std::string_view PanelTooltip = "win_streak_pnl_tooltip";
constexpr std::string_view BannerHeader = "win_streak_ban_hdr";
constexpr std::string_view Unlock = "win_streak_ban_unlock";
}  // namespace WinStreak

namespace BestDeal {
constexpr std::string_view BestDeal1 = "qw_best_deal_1";
constexpr std::string_view BestDeal2 = "qw_best_deal_2";
constexpr std::string_view BestDeal3 = "qw_best_deal_3";
}  // namespace BestDeal

namespace RewardTrack {
constexpr std::string_view Lock = "reward_track_lock";
constexpr std::string_view StateHeader = "reward_track_state_header";
constexpr std::string_view Tooltip = "reward_track_popup_tooltip";
constexpr std::string_view LastReward = "reward_track_last_reward";
}  // namespace RewardTrack

namespace LavaQuest {
constexpr std::string_view Name = "lava_quest_name";
constexpr std::string_view Start = "lava_quest_start";
constexpr std::string_view Finish = "lava_quest_finish";
constexpr std::string_view StartPopupDescr = "lava_quest_start_popup_descr";
constexpr std::string_view StartPopupFail = "lava_quest_start_popup_fail";
constexpr std::string_view EventComplete = "lava_quest_event_popup_win";
constexpr std::string_view EventLoose = "lava_quest_event_popup_loose";
constexpr std::string_view EventFinished = "lava_quest_event_popup_expire";
constexpr std::string_view EventPopupDescr = "lava_quest_event_popup_descr";
constexpr std::string_view InfoPopupPlayers = "lava_quest_info_popup_players";
constexpr std::string_view InfoPopupLevels = "lava_quest_info_popup_levels";
constexpr std::string_view InfoPopupShare = "lava_quest_info_popup_winshare";
constexpr std::string_view CongratPopupSharing = "lava_quest_congrat_popup_sharing";
constexpr std::string_view WidgetLevel = "lava_quest_widget_level";
constexpr std::string_view WidgetTooltip = "lava_quest_widget_tooltip";
constexpr std::string_view Tutorial_1 = "lava_quest_tutor_1";
constexpr std::string_view Tutorial_2 = "lava_quest_tutor_2";
constexpr std::string_view Tutorial_3 = "lava_quest_tutor_3";
}  // namespace LavaQuest

namespace Tooltips {
constexpr std::string_view MoveTutorialTooltip = "move_tutorial_tooltip";
constexpr std::string_view EatTutorialTooltip = "eat_tutorial_tooltip";
constexpr std::string_view FinishLevelTutorialTooltip = "finish_level_tutorial_tooltip";
constexpr std::string_view SuperSpeedTutorialTooltip = "super_speed_tutorial_tooltip";
}  // namespace Tooltips

namespace LoadScreen {
constexpr std::string_view Loading = "loadscreen_loading";
}  // namespace LoadScreen

namespace Support {
constexpr std::string_view SupportButton = "support_button";
}  // namespace Support

namespace SuperSpeedActivationPopup {
constexpr std::string_view Header = "ss_activation_popup_header";
constexpr std::string_view Description = "ss_activation_popup_description";
}  // namespace SuperSpeedActivationPopup

namespace SuperSpeedInfoPopup {
constexpr std::string_view Header = "ss_info_popup_header";
constexpr std::string_view Levels = "ss_info_popup_levels";
constexpr std::string_view Activation = "ss_info_popup_activation";
constexpr std::string_view Boost = "ss_info_popup_boost";
}  // namespace SuperSpeedInfoPopup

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

namespace Missions {
constexpr std::string_view WidgetLevel = "mi_widget_level";
constexpr std::string_view WidgetTooltip = "mi_widget_tooltip";
constexpr std::string_view MissionStatePopupClaim = "mi_popup_claim";
constexpr std::string_view MissionStatePopupTabButtonTitle = "mi_popup_stage_tab";
constexpr std::string_view MissionStatePopupLockedTooltip = "mi_popup_locked";
constexpr std::string_view MissionStatePopupOpenRewardText = "mi_popup_reward_open";
constexpr std::string_view MissionStatePopupMissionCollectedText = "mi_popup_mission_collected";
constexpr std::string_view RewardPopupHeader = "mi_reward_popup_header";
constexpr std::string_view RewardPopupBody = "mi_reward_popup_body";
constexpr std::string_view TutorialText1 = "mi_tutorial_1";
constexpr std::string_view TutorialText2 = "mi_tutorial_2";
}  // namespace Missions

namespace PlayerProfilePopup {
constexpr std::string_view NoConnectionTooltip = "profile_popup_no_connection";
constexpr std::string_view StatHeader = "profile_popup_stat_header";
constexpr std::string_view StatSlotFirstWin = "profile_popup_first_win";
constexpr std::string_view StatSlotTotalWin = "profile_popup_total_win";
constexpr std::string_view StatSlotWinStreak = "profile_popup_win_streak";
}  // namespace PlayerProfilePopup

namespace PlayerProfileEditPopup {
constexpr std::string_view Header = "profile_edit_popup_header";
constexpr std::string_view SaveButton = "profile_edit_popup_save";
constexpr std::string_view TabAvatar = "profile_edit_popup_tab_avatar";
constexpr std::string_view TabFrame = "profile_edit_popup_tab_frame";
constexpr std::string_view TabName = "profile_edit_popup_tab_name";
constexpr std::string_view TabToken = "profile_edit_popup_tab_token";
constexpr std::string_view InvalidSymbolAlert = "profile_edit_popup_invalid_symbol";
constexpr std::string_view InvalidNameAlert = "profile_edit_popup_invalid_name";
constexpr std::string_view ExplicitNameAlert = "profile_edit_popup_explicit_name";
constexpr std::string_view SaveSuccessAlert = "profile_edit_popup_save_success";
constexpr std::string_view AvatarNotSelectedAlert = "profile_edit_popup_avatar_not_selected";
constexpr std::string_view SeasonPassNotActiveAlert = "profile_edit_popup_season_pass_not_active";
}  // namespace PlayerProfileEditPopup

namespace PlayerProfileNamePopup {
constexpr std::string_view Header = "profile_name_popup_header";
constexpr std::string_view Change = "profile_name_popup_change";
constexpr std::string_view SaveButton = "profile_name_popup_save";
}  // namespace PlayerProfileNamePopup

namespace PlayerProfileAvatarPopup {
constexpr std::string_view Header = "profile_avatar_popup_choose";
}  // namespace PlayerProfileAvatarPopup

namespace Competition {
constexpr std::string_view Lock = "competition_lock";
constexpr std::string_view Complete = "competition_complete_key";
constexpr std::string_view WidgetTooltip = "competition_widget_tooltip";
constexpr std::string_view WidgetLevel = "competition_widget_level";
constexpr std::string_view WidgetOpen = "competition_widget_open";
constexpr std::string_view WidgetStart = "competition_widget_start";
constexpr std::string_view WidgetFinished = "competition_widget_finished";
constexpr std::string_view StatePopupHeader = "competition_state_popup_header";
constexpr std::string_view BeginPopupHeader = "competition_begin_popup_header";
constexpr std::string_view BeginPopupDescr = "competition_begin_popup_descr";
constexpr std::string_view BeginPopupButton = "competition_begin_popup_button";
constexpr std::string_view MultiTooltip1 = "competition_m_tooltip_1";
constexpr std::string_view MultiTooltip2 = "competition_m_tooltip_2";
constexpr std::string_view RewardTrackTooltip = "competition_reward_track_tooltip";
constexpr std::string_view AlertNoConnectionStart = "competition_alert_no_connect_start";
constexpr std::string_view AlertNoConnection = "competition_alert_no_connect";
constexpr std::string_view AlertWait = "competition_alert_wait";
constexpr std::string_view RankHeader = "competition_rank_header";
constexpr std::string_view RewardHeader = "competition_reward_header";
constexpr std::string_view StageRewardPopupHeader = "competition_reward_track_header";
constexpr std::string_view Continue = "competition_continue";
constexpr std::string_view ServerRewardPopupHeader = "competition_reward_server_header";
}  // namespace Competition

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

namespace CloudSavePopup {
constexpr std::string_view Header = "cloud_save_popup_header";
constexpr std::string_view Text = "cloud_save_popup_text";
constexpr std::string_view Here = "cloud_save_popup_here";
constexpr std::string_view Cloud = "cloud_save_popup_cloud";
constexpr std::string_view Keep = "cloud_save_popup_keep";
}  // namespace CloudSavePopup

}  // namespace Infrastructure::LocKeys

// A saved game as players have it on their phones, with something in every place. Fields may be
// renamed in the code, their keys here may not: a renamed key silently takes from everybody what it held.
// A new field needs its key and a value here.
#include <gtest/gtest.h>

#include "engine/json/Json.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/economy/boosters/BoostersState.h"
#include "quarrow/economy/lives/LifeControllerState.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/gameplay/level_service/LevelProgress.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/super_speed/SuperSpeedState.h"
#include "quarrow/journey/recommendations/RecommendationState.h"
#include "quarrow/journey/tutorials/TutorialState.h"
#include "quarrow/live_events/competition/CompetitionState.h"
#include "quarrow/live_events/lava_quest/LavaQuestState.h"
#include "quarrow/live_events/missions/MissionSaveState.h"
#include "quarrow/live_events/reward_track/RewardTrackState.h"
#include "quarrow/live_events/season_pass/SeasonPassState.h"
#include "quarrow/live_events/win_streak/WinStreakState.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/shop/SuperDiscountState.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferState.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/leaderboards/LeaderboardRecords.h"

namespace {

constexpr const char* Kept = R"({
    "appState": {
        "launchCount": 12,
        "appSettings": {"isMusicOn": true, "isSoundOn": true, "isHapticOn": true, "graphicsLevel": 2, "fps": 60},
        "dt": {}, "tc": {"s": [{"nrd": 1767657600, "ct": 1}]},
        "rateUsShown": true, "tas": 5400, "tfs": 5000},
    "gameState": {
        "levelIdx": 25, "lcl": true, "sladd": 1, "currencies": [{"currencyType": 1, "amount": 320}],
        "booster": {"s": [{"t": 2, "c": 3, "i": 1767614400, "ib": 1767610800}]},
        "ws": {"wl": 3, "sln": 26, "lbc": 1},
        "rt": {"cti": 1, "cic": 14, "end": 1767916800},
        "lq": {"chainIdx": 1, "stepIndex": 2, "currentState": 2, "scheduledAction": 1, "startedLevelNumber": 26,
               "levelBeginCount": 1, "nextDailyReset": 1767657600, "endDate": 1767650000,
               "playersFakeCounts": [99, 70, 50], "readyStartTimes": 4},
        "ls": {"pfl": 25, "fwc": 17, "twc": 25, "cws": 3, "mws": 8, "cllc": 1},
        "nld": {"lul": 20, "dsl": 2, "nll": ["berry-heart"]},
        "bli": ["castle"],
        "competition": {
            "state": 3, "stct": 5, "winRow": 2, "collectedCount": 60, "scheduledCnt": 15, "scheduledWs": true,
            "startDate": 1767398400, "endDate": 1767657600, "gRewardIdx": 1, "nRewardCount": 2, "nRewardIdx": 2,
            "popupPosIdx": 7, "startpst": 1, "rewardtna": 2, "rewardsna": 1, "finishst": 1, "league": 1,
            "division": 4, "lbname": "competition",
            "letter": {"id": "letter-1", "place": 2, "reward": {"containerId": "box_medium"}, "paid": true}},
        "seasonpass": {
            "state": 1, "stct": 2, "collectedCount": 40, "scheduledCnt": 10, "isPremium": true,
            "endDate": 1769904000, "slots": [{"i": 1, "s": 3}], "startPopup": 1, "nRewIdx": 2, "opencount": 6,
            "sendanalyticsfree": 3, "sendanalyticsprem": 2, "sendanalyticsfreeadd": 1, "sendanalyticspremadd": 0},
        "mission": {
            "state": 1, "stct": 9, "edt": 1767830400, "gst": [{"t": 8, "s": 3}],
            "sst": [{"n": 1, "i": 2, "c": 1, "at": 4000, "ct": 4500}], "rcl": 1, "pnr": 1, "ancnt": 2, "opcnt": 3,
            "chAvl": 1, "stna": 2}},
    "purchaseState": {
        "cumulativeSpendedUsd": 4.5,
        "inAppsInProgress": [{"inAppOfferId": 3, "progressState": 1, "openingMethod": 1, "source": "shop"}],
        "purchasedInAppDataList": [{"inAppOfferId": 3, "dateTime": "2026-01-05T12:00:00Z"}],
        "lod": [{"offerId": 3, "count": 2}], "stc": [3], "given": ["GPA.1"],
        "movedOver": [{"inAppOfferId": 4, "dateTime": "2026-01-05T12:00:00Z", "transaction": "GPA.2"}], "moved": [3]},
    "a": {"ip": true, "ic": 8, "sed": "2026-01-05T12:00:00Z"},
    "lifeControllerState": {"firstLaunch": false, "rrc": 1, "r": 1767610800, "i": 1767614400, "ib": 1767610800,
                            "brc": 2, "rlc": 3, "alc": 3},
    "recommendationState": {"noAdsRecommendationShown": true},
    "superDiscountState": {"s": 1},
    "tutorialState": {"ct": ["FirstLevel"]},
    "freePaidOfferState": {"fpc": 2, "fpp": 3, "fpo": 4, "fps": 2, "fpu": "2026-01-12T12:00:00Z"},
    "lvlSes": {"lastLvl": 26, "lastLvlId": "castle", "state": 1, "sessionData": "H4sI"},
    "sss": {"winCounter": 4, "isPopupShown": true},
    "ppd": {"n": "Mia", "a": "face-fox", "f": "frame-gold", "fnt": "plain", "tc": true, "gp": true},
    "lss": [{"n": "older",
             "ls": {"g": 6818, "r": 2, "pt": "2026-01-03T00:00:00Z", "nt": "2026-01-06T00:00:00Z", "l": 1, "d": 4,
                    "jg": 6818, "us": 15, "iss": 1, "ts": 60, "al": 1},
             "lr": {"r": [{"dn": "Mia",
                           "md": {"pa": {"a": "face-fox", "f": "frame-gold", "fnt": "plain"},
                                  "ps": {"fwc": 17, "twc": 25, "mws": 8}},
                           "s": 75, "ss": 9, "p": 1}], "lg": 6818}}],
    "ls": {"ls": {"competition": {
        "g": 6818, "r": 2, "pt": "2026-01-03T00:00:00Z", "nt": "2026-01-06T00:00:00Z", "l": 1, "d": 4,
        "jg": 6818, "us": 15, "iss": 1, "ts": 60, "al": 1}}},
    "lrs": {"lr": {"competition": {"r": [{"dn": "Mia",
                                          "md": {"pa": {"a": "face-fox", "f": "frame-gold", "fnt": "plain"},
                                                 "ps": {"fwc": 17, "twc": 25, "mws": 8}},
                                          "s": 75, "ss": 9, "p": 1}], "lg": 6818}}},
    "css": {"d": true, "lost": ["mission"]},
    "gcis": {},
    "features": {"unseenRewards": {"queue": [{
        "rewards": [{"currencyOfferRewards": [{"currencyType": 1, "amount": 7}]}],
        "header": "stage", "headerValue": "cake", "body": "all", "popup": "SeasonPassStartEndPopup"}]}}})";

void OpenAll(Infrastructure::Progress& saved) {
    using namespace Features;
    saved.gameState.booster.Open<Boosters::BoostersState>();
    saved.gameState.winStreak.Open<WinStreak::WinStreakState>();
    saved.gameState.rewardTrack.Open<RewardTrack::RewardTrackState>();
    saved.gameState.lavaQuest.Open<LavaQuest::LavaQuestState>();
    saved.gameState.levelStatistics.Open<Level::LevelStatistics>();
    saved.gameState.newLevelsData.Open<LevelSequence::NewLevelsData>();
    saved.gameState.competitionState.Open<Competition::CompetitionState>();
    saved.gameState.seasonPassState.Open<SeasonPass::SeasonPassState>();
    saved.gameState.missionState.Open<Missions::MissionSaveState>();
    saved.purchaseState.Open<Infrastructure::PurchaseSystem::PurchaseState>();
    saved.advertisementState.Open<Infrastructure::AdvertisementState>();
    saved.lifeControllerState.Open<Economy::LifeControllerState>();
    saved.recommendationState.Open<Recommendations::RecommendationState>();
    saved.superDiscountState.Open<SuperDiscountUi::SuperDiscountState>();
    saved.tutorialState.Open<Tutorials::TutorialState>();
    saved.freePaidOfferState.Open<FreePaidOffer::FreePaidOfferState>();
    saved.levelSessionState.Open<Level::LevelSessionState>();
    saved.superSpeedState.Open<SuperSpeed::SuperSpeedState>();
    saved.playerProfileData.Open<PlayerProfile::PlayerProfileData>();
    saved.leaderboards.Open<std::vector<Social::LeaderboardSaveState>>();
    saved.leaderboardsState.Open<Social::LeaderboardsState>();
    saved.leaderboardsRecordsState.Open<Social::LeaderboardsRecordsState>();
    saved.cloudSaveState.Open<Social::CloudSaveState>();
    saved.features["unseenRewards"].Open<Economy::UnseenRewardsState>();
}

TEST(SavedGame, KeepsItsKeys) {
    Infrastructure::Progress saved = Infrastructure::ProgressFromJson(Kept);
    OpenAll(saved);
    const Engine::JsonValue before = Engine::JsonValue::Parse(Kept),
                            after = Engine::JsonValue::Parse(Infrastructure::ProgressToJson(saved));
    for (const Engine::JsonNode section : Engine::JsonNode(before))
        EXPECT_EQ(Engine::JsonNode(after)[section.Name()].ToJson(), section.ToJson()) << section.Name();
    EXPECT_EQ(Engine::JsonNode(after).Size(), Engine::JsonNode(before).Size());
}

}  // namespace

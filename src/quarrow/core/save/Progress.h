// Everything the game keeps between runs: one record, written as one JSON document. SaveStorage owns the only
// instance; a saving service is handed it in Load and Save and keeps its own section.
//
// A new feature adds its section here as one line: in the record that it belongs to, in that record's list of
// fields, and at the end of Progress.cpp. The keys are those of stored files and of the cloud: never change
// them. What has no service yet is an EmptySection under its key.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/save/Section.h"
#include "quarrow/words/CurrencyType.h"
#include "quarrow/words/TimeCycleType.h"

namespace Features::Boosters {
struct BoostersState;
}
namespace Features::Competition {
struct CompetitionState;
}
namespace Features::Economy {
struct LifeControllerState;
}
namespace Features::FreePaidOffer {
struct FreePaidOfferState;
}
namespace Features::LavaQuest {
struct LavaQuestState;
}
namespace Features::Level {
struct LevelSessionState;
struct LevelStatistics;
}  // namespace Features::Level
namespace Features::LevelSequence {
struct NewLevelsData;
}
namespace Features::PlayerProfile {
struct PlayerProfileData;
}
namespace Features::Social {
struct CloudSaveState;
struct LeaderboardSaveState;
struct LeaderboardsRecordsState;
struct LeaderboardsState;
}  // namespace Features::Social
namespace Features::Missions {
struct MissionSaveState;
}
namespace Features::Recommendations {
struct RecommendationState;
}
namespace Features::RewardTrack {
struct RewardTrackState;
}
namespace Features::SeasonPass {
struct SeasonPassState;
}
namespace Features::SuperDiscountUi {
struct SuperDiscountState;
}
namespace Features::SuperSpeed {
struct SuperSpeedState;
}
namespace Features::WinStreak {
struct WinStreakState;
}
namespace Features::Tutorials {
struct TutorialState;
}

namespace Infrastructure {

struct AdvertisementState;
namespace PurchaseSystem {
struct PurchaseState;
}

struct EmptySection {
    static constexpr auto Fields() { return Engine::FieldList(); }
};

struct AppSettingsData {
    bool isMusicOn = false;
    bool isSoundOn = false;
    bool isHapticOn = false;
    int32_t graphicsLevel = 0;
    int32_t fps = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("isMusicOn", &AppSettingsData::isMusicOn), Field("isSoundOn", &AppSettingsData::isSoundOn),
            Field("isHapticOn", &AppSettingsData::isHapticOn),
            Field("graphicsLevel", &AppSettingsData::graphicsLevel), Field("fps", &AppSettingsData::fps));
    }
};

struct DateTimeState {
    static constexpr auto Fields() { return Engine::FieldList(); }
};

struct CycleItemState {
    Engine::DateTime nextResetDate;
    TimeCycleType cycleType{};

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("nrd", &CycleItemState::nextResetDate, Engine::AsUnixSeconds),
                                 Field("ct", &CycleItemState::cycleType));
    }
};

struct TimeCycleState {
    std::vector<CycleItemState> states;

    static constexpr auto Fields() { return Engine::FieldList(Engine::Field("s", &TimeCycleState::states)); }
};

struct AppState {
    int32_t launchCount = 0;
    AppSettingsData appSettings;
    DateTimeState dateTime;
    TimeCycleState timeCycle;
    bool rateUsShown = false;
    int64_t totalActiveSeconds = 0;
    int64_t totalFocusedSeconds = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("launchCount", &AppState::launchCount), Field("appSettings", &AppState::appSettings),
            Field("dt", &AppState::dateTime), Field("tc", &AppState::timeCycle),
            Field("rateUsShown", &AppState::rateUsShown), Field("tas", &AppState::totalActiveSeconds),
            Field("tfs", &AppState::totalFocusedSeconds));
    }
};

struct GameState {
    int32_t levelIdx = 0;
    bool loseOnCurrentLevel = false;
    int32_t scheduledLevelAdd = 0;
    std::optional<std::vector<Features::Economy::CurrencyAmountSave>>
        currencies;  // absent until the wallet first saves
    Section<Features::Boosters::BoostersState> booster;
    Section<Features::WinStreak::WinStreakState> winSteak;
    Section<Features::RewardTrack::RewardTrackState> rewardTrack;
    Section<Features::LavaQuest::LavaQuestState> lavaQuest;
    Section<Features::Level::LevelStatistics> levelStatistics;
    Section<Features::LevelSequence::NewLevelsData> newLevelsData;
    std::vector<std::string> bannedLevelIds;
    Section<Features::Competition::CompetitionState> competitionState;
    Section<Features::SeasonPass::SeasonPassState> seasonPassState;
    Section<Features::Missions::MissionSaveState> missionState;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("levelIdx", &GameState::levelIdx), Field("lcl", &GameState::loseOnCurrentLevel),
            Field("sladd", &GameState::scheduledLevelAdd), Field("currencies", &GameState::currencies),
            Field("booster", &GameState::booster), Field("ws", &GameState::winSteak),
            Field("rt", &GameState::rewardTrack), Field("lq", &GameState::lavaQuest),
            Field("ls", &GameState::levelStatistics), Field("nld", &GameState::newLevelsData),
            Field("bli", &GameState::bannedLevelIds), Field("competition", &GameState::competitionState),
            Field("seasonpass", &GameState::seasonPassState), Field("mission", &GameState::missionState));
    }
};

struct Progress {
    AppState appState;
    GameState gameState;
    Section<PurchaseSystem::PurchaseState> purchaseState;
    Section<AdvertisementState> advertisementState;
    Section<Features::Economy::LifeControllerState> lifeControllerState;
    Section<Features::Recommendations::RecommendationState> recommendationState;
    Section<Features::SuperDiscountUi::SuperDiscountState> superDiscountState;
    Section<Features::Tutorials::TutorialState> tutorialState;
    Section<Features::FreePaidOffer::FreePaidOfferState> freePaidOfferState;
    Section<Features::Level::LevelSessionState> levelSessionState;
    Section<Features::SuperSpeed::SuperSpeedState> superSpeedState;
    Section<Features::PlayerProfile::PlayerProfileData> playerProfileData;
    // As older games wrote it; only read.
    Section<std::vector<Features::Social::LeaderboardSaveState>> leaderboards;
    Section<Features::Social::LeaderboardsState> leaderboardsState;
    Section<Features::Social::LeaderboardsRecordsState> leaderboardsRecordsState;
    Section<Features::Social::CloudSaveState> cloudSaveState;
    EmptySection gameCenterIosState;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("appState", &Progress::appState), Field("gameState", &Progress::gameState),
            Field("purchaseState", &Progress::purchaseState), Field("a", &Progress::advertisementState),
            Field("lifeControllerState", &Progress::lifeControllerState),
            Field("recommendationState", &Progress::recommendationState),
            Field("superDiscountState", &Progress::superDiscountState),
            Field("tutorialState", &Progress::tutorialState),
            Field("freePaidOfferState", &Progress::freePaidOfferState),
            Field("lvlSes", &Progress::levelSessionState), Field("sss", &Progress::superSpeedState),
            Field("ppd", &Progress::playerProfileData), Field("lss", &Progress::leaderboards),
            Field("ls", &Progress::leaderboardsState), Field("lrs", &Progress::leaderboardsRecordsState),
            Field("css", &Progress::cloudSaveState), Field("gcis", &Progress::gameCenterIosState));
    }
};

// The record as the save file holds it before encryption, and back; broken text throws JsonError.
std::string ProgressToJson(const Progress& progress);
Progress ProgressFromJson(std::string_view text);

}  // namespace Infrastructure

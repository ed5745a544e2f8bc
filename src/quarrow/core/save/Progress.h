// Everything the game keeps between runs: one record, written as one JSON document. SaveStorage owns the only
// instance; a saving service is handed it in Load and Save and keeps its own section.
//
// The keys are those of stored files and of the cloud: never change them. What has no service yet is an
// EmptySection under its key. A new feature needs no line here: it opens a section of its own,
// `progress.features["newEvent"].Open<NewEventState>()`.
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

namespace Infrastructure {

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
    Section booster;
    Section winStreak;
    Section rewardTrack;
    Section lavaQuest;
    Section levelStatistics;
    Section newLevelsData;
    std::vector<std::string> bannedLevelIds;  // of earlier versions, which chose levels by it
    Section competitionState;
    Section seasonPassState;
    Section missionState;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("levelIdx", &GameState::levelIdx), Field("lcl", &GameState::loseOnCurrentLevel),
            Field("sladd", &GameState::scheduledLevelAdd), Field("currencies", &GameState::currencies),
            Field("booster", &GameState::booster), Field("ws", &GameState::winStreak),
            Field("rt", &GameState::rewardTrack), Field("lq", &GameState::lavaQuest),
            Field("ls", &GameState::levelStatistics), Field("nld", &GameState::newLevelsData),
            Field("bli", &GameState::bannedLevelIds), Field("competition", &GameState::competitionState),
            Field("seasonpass", &GameState::seasonPassState), Field("mission", &GameState::missionState));
    }
};

struct Progress {
    AppState appState;
    GameState gameState;
    Section purchaseState;
    Section advertisementState;
    Section lifeControllerState;
    Section recommendationState;
    Section superDiscountState;
    Section tutorialState;
    Section freePaidOfferState;
    Section levelSessionState;
    Section superSpeedState;
    Section playerProfileData;
    // As older games wrote it; only read.
    Section leaderboards;
    Section leaderboardsState;
    Section leaderboardsRecordsState;
    Section cloudSaveState;
    EmptySection gameCenterIosState;
    // Of those that came after this record was made, by their names. Written once there is one.
    FeatureSections features;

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
            Field("css", &Progress::cloudSaveState), Field("gcis", &Progress::gameCenterIosState),
            Field("features", &Progress::features, Engine::LeaveOutEmpty));
    }
};

// The record as the save file holds it before encryption, and back; broken text throws JsonError.
std::string ProgressToJson(const Progress& progress);
Progress ProgressFromJson(std::string_view text);
// Each section that turns out not to fit is then taken from the older record.
void FallBackOn(Progress& progress, const Progress& older);
// The names of those that fitted in neither, so that they began anew. Each is told once.
std::vector<std::string> TakeLostSections(Progress& progress);
// Takes these sections from another record, as far as they fit. Whether any does.
bool TakeSections(Progress& progress, Progress& other, const std::vector<std::string>& names);

}  // namespace Infrastructure

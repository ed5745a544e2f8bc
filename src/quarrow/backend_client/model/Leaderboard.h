// Leaderboards as the backend tells of them: their rules, their records, and a player's place in them.
#pragma once

#include "engine/base/Enum.h"
#include "engine/json/JsonWriter.h"
#include "quarrow/backend_client/model/Account.h"

namespace Velmora::Services::Model {

ENGINE_ENUM(LeaderboardType, int32_t, Unknown = 0, Global = 1, Shuffle = 2, Promotion = 3,
            GroupedDivisions = 4, ClanLeagues = 5, PromotionV2 = 6);
ENGINE_ENUM(LeaderboardRunningState, int32_t, Unknown = 0, Prepare = 1, Run = 2, Reset = 3, Closing = 4,
            Pause = 5);
// How the server merges a new score with the old one.
ENGINE_ENUM(LeaderboardRecordUpdateType, int32_t, NO_OVERRIDE = 0, BEST = 1, SET = 2, INCREMENT = 3,
            DECREMENT = 4);

// A date that may be missing, and is when it is not readable.
struct IgnoreErrorIsoDateTimeConverter {
    static void Write(Engine::JsonWriter& writer, const std::optional<Engine::DateTime>& date);
    static void Read(std::optional<Engine::DateTime>& date, Engine::JsonNode node);
};

struct LeaderboardResetRules {
    std::string schedule;
    bool resetScore = false;
    bool promotions = false;
    bool shuffle = false;

    static constexpr auto Fields() {
        return FieldList(Field("Schedule", &LeaderboardResetRules::schedule),
                         Field("ResetScore", &LeaderboardResetRules::resetScore),
                         Field("Promotions", &LeaderboardResetRules::promotions),
                         Field("Shuffle", &LeaderboardResetRules::shuffle));
    }
};

struct LeaderboardDivisionRules {
    int32_t amount = 0;
    int32_t playersNumber = 0;

    static constexpr auto Fields() {
        return FieldList(Field("Number", &LeaderboardDivisionRules::amount),
                         Field("PlayersNumber", &LeaderboardDivisionRules::playersNumber));
    }
};

struct LeaderboardPlaceReward {
    int64_t place = 0;
    Engine::JsonValue rewards;

    static constexpr auto Fields() {
        return FieldList(Field("Place", &LeaderboardPlaceReward::place),
                         Field("Rewards", &LeaderboardPlaceReward::rewards));
    }
};

struct LeaderboardScoreReward {
    int64_t score = 0;
    Engine::JsonValue rewards;

    static constexpr auto Fields() {
        return FieldList(Field("Score", &LeaderboardScoreReward::score),
                         Field("Rewards", &LeaderboardScoreReward::rewards));
    }
};

struct LeaderboardLeagueRules {
    std::optional<LeaderboardDivisionRules> divisionRules;
    int32_t promoteNumber = 0;
    int32_t demoteNumber = 0;
    int32_t rewardTop = 0;
    std::vector<LeaderboardPlaceReward> placeRewards;
    std::vector<LeaderboardScoreReward> scoreRewards;

    static constexpr auto Fields() {
        return FieldList(Field("Divisions", &LeaderboardLeagueRules::divisionRules),
                         Field("PromoteNumber", &LeaderboardLeagueRules::promoteNumber),
                         Field("DemoteNumber", &LeaderboardLeagueRules::demoteNumber),
                         Field("RewardTopN", &LeaderboardLeagueRules::rewardTop),
                         Field("PlaceRewards", &LeaderboardLeagueRules::placeRewards),
                         Field("ScoreRewards", &LeaderboardLeagueRules::scoreRewards));
    }
};

struct Leaderboard {
    std::optional<LeaderboardResetRules> resetRules;
    std::vector<LeaderboardLeagueRules> leagueRules;
    std::string id;
    std::string name;
    LeaderboardType type{};
    std::optional<Engine::DateTime> startTime;
    std::optional<Engine::DateTime> endTime;

    static constexpr auto Fields() {
        return FieldList(
            Field("reset", &Leaderboard::resetRules), Field("settings", &Leaderboard::leagueRules),
            Field("id", &Leaderboard::id), Field("name", &Leaderboard::name),
            Field("type", &Leaderboard::type),
            Field("start_time", &Leaderboard::startTime, Engine::Using<IgnoreErrorIsoDateTimeConverter>()),
            Field("end_time", &Leaderboard::endTime, Engine::Using<IgnoreErrorIsoDateTimeConverter>()));
    }
};

struct GetLeaderboardsResult {
    std::vector<Leaderboard> leaderboards;

    static constexpr auto Fields() {
        return FieldList(Field("leaderboards", &GetLeaderboardsResult::leaderboards));
    }
};

struct LeaderboardRecord {
    std::string createTime;
    std::string expiryTime;
    std::string leaderboardId;
    int32_t maxNumScore = 0;
    Engine::JsonValue metadata;
    int32_t numScore = 0;
    std::string ownerId;
    int32_t rank = 0;
    int64_t score = 0;
    int64_t subscore = 0;  // decides between equal scores
    std::string updateTime;
    std::string username;
    std::optional<int32_t> league;
    Text displayName;
    Text avatarUrl;  // the owner's looks, as JSON

    static constexpr auto Fields() {
        return FieldList(
            Field("create_time", &LeaderboardRecord::createTime),
            Field("expiry_time", &LeaderboardRecord::expiryTime),
            Field("leaderboard_id", &LeaderboardRecord::leaderboardId),
            Field("max_num_score", &LeaderboardRecord::maxNumScore),
            Field("metadata", &LeaderboardRecord::metadata), Field("num_score", &LeaderboardRecord::numScore),
            Field("owner_id", &LeaderboardRecord::ownerId), Field("rank", &LeaderboardRecord::rank),
            Field("score", &LeaderboardRecord::score), Field("subscore", &LeaderboardRecord::subscore),
            Field("update_time", &LeaderboardRecord::updateTime),
            Field("username", &LeaderboardRecord::username), Field("league", &LeaderboardRecord::league),
            Field("display_name", &LeaderboardRecord::displayName),
            Field("avatar_url", &LeaderboardRecord::avatarUrl));
    }
};

struct GetLeaderboardRecordsResult {
    std::string prevCursor;
    std::string nextCursor;
    std::vector<LeaderboardRecord> ownerRecords;
    std::vector<LeaderboardRecord> records;
    int32_t league = 0;

    static constexpr auto Fields() {
        return FieldList(Field("prev_cursor", &GetLeaderboardRecordsResult::prevCursor),
                         Field("next_cursor", &GetLeaderboardRecordsResult::nextCursor),
                         Field("owner_records", &GetLeaderboardRecordsResult::ownerRecords),
                         Field("records", &GetLeaderboardRecordsResult::records),
                         Field("league", &GetLeaderboardRecordsResult::league));
    }
};

// A score to write. The server takes the numbers as texts.
struct LeaderboardRecordUpdate {
    LeaderboardRecordUpdateType updateType{};
    Text metadata;  // JSON text
    std::string score;
    std::string subscore;

    static constexpr auto Fields() {
        return FieldList(Field("operator", &LeaderboardRecordUpdate::updateType, Engine::AsName),
                         Field("metadata", &LeaderboardRecordUpdate::metadata),
                         Field("score", &LeaderboardRecordUpdate::score),
                         Field("subscore", &LeaderboardRecordUpdate::subscore));
    }
};

// The player's state in one leaderboard.
struct LeaderboardState {
    LeaderboardRunningState runningState{};
    int64_t ownerLeague = 0;
    int64_t ownerBucket = 0;                   // the division
    Engine::DateTime nextTick = Earliest;      // when this generation ends
    Engine::DateTime previousTick = Earliest;  // when it began
    int64_t generation = 0;

    static constexpr auto Fields() {
        return FieldList(Field("running_state", &LeaderboardState::runningState),
                         Field("owner_league", &LeaderboardState::ownerLeague),
                         Field("owner_bucket", &LeaderboardState::ownerBucket),
                         Field("next_tick", &LeaderboardState::nextTick),
                         Field("prev_tick", &LeaderboardState::previousTick),
                         Field("generation", &LeaderboardState::generation));
    }
};

struct LeaderboardReducedState {
    LeaderboardRunningState runningState{};
    std::optional<bool> participate;
    std::string name;

    static constexpr auto Fields() {
        return FieldList(Field("state", &LeaderboardReducedState::runningState),
                         Field("participate", &LeaderboardReducedState::participate),
                         Field("name", &LeaderboardReducedState::name));
    }
};

}  // namespace Velmora::Services::Model

// What the game keeps of a leaderboard: where the player stands in it, and the page of players around them.
#pragma once

#include <map>

#include "engine/base/DateTime.h"
#include "quarrow/backend_client/model/Leaderboard.h"
#include "quarrow/social/account/PlayerMetaData.h"

namespace Features::Social {

using LeaderboardRunningState = Velmora::Services::Model::LeaderboardRunningState;

// A leaderboard begins anew with each generation; players have to join each one.
struct LeaderboardState {
    int64_t generation = -1;
    LeaderboardRunningState runningState{};
    Engine::DateTime prevTick;  // when the generation began
    Engine::DateTime nextTick;  // and when it ends
    int64_t league = -1;        // known of a generation that the player has joined
    int64_t division = -1;
    int64_t joinedToGeneration = -1;
    int64_t unsentScore = 0;     // points that the server has not taken yet
    int32_t isSubscoreSent = 0;  // 0 or 1
    int64_t takenScore = -1;     // the player's points as the server last told them, -1 when it never did
    int32_t isAnswerLost = 0;    // 1 while it isn't known whether the last points have arrived

    bool IsUserJoinedToLeaderboard() const { return generation == joinedToGeneration; }
    bool IsNeedUpdateLeagueAndDivision() const {
        return IsUserJoinedToLeaderboard() && (league == -1 || division == -1);
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using S = LeaderboardState;
        return Engine::FieldList(Field("g", &S::generation), Field("r", &S::runningState),
                                 Field("pt", &S::prevTick), Field("nt", &S::nextTick), Field("l", &S::league),
                                 Field("d", &S::division), Field("jg", &S::joinedToGeneration),
                                 Field("us", &S::unsentScore), Field("iss", &S::isSubscoreSent),
                                 Field("ts", &S::takenScore), Field("al", &S::isAnswerLost));
    }
};

struct LeaderboardRecord {
    std::string displayName;
    PlayerMetaData metaData;
    int64_t score = 0;
    int64_t subScore = 0;  // decides between equal scores
    int32_t isPlayer = 0;  // 0 or 1

    static constexpr auto Fields() {
        using Engine::Field;
        using R = LeaderboardRecord;
        return Engine::FieldList(Field("dn", &R::displayName), Field("md", &R::metaData),
                                 Field("s", &R::score), Field("ss", &R::subScore), Field("p", &R::isPlayer));
    }
};

struct LeaderboardRecords {
    std::vector<LeaderboardRecord> records;  // best first
    int64_t leaderboardGeneration = -1;
    // Of this run: after a start the page is asked for anew.
    bool isScoreSent = false;
    bool isFinal = false;  // the generation had ended
    Engine::DateTime nextUpdateDate;
    static constexpr size_t NotSaved = 3;  // these three

    // Null when the server's page does not hold the player.
    LeaderboardRecord* PlayerRecord() {
        auto own = std::ranges::find(records, 1, &LeaderboardRecord::isPlayer);
        return own == records.end() ? nullptr : &*own;
    }
    void AddScore(int64_t score) {
        if (LeaderboardRecord* own = PlayerRecord()) own->score += score;
    }

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("r", &LeaderboardRecords::records),
                                 Field("lg", &LeaderboardRecords::leaderboardGeneration));
    }
};

// In the save record, by the leaderboards' names.
struct LeaderboardsState {
    std::map<std::string, LeaderboardState> state;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("ls", &LeaderboardsState::state));
    }
};
struct LeaderboardsRecordsState {
    std::map<std::string, LeaderboardRecords> state;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("lr", &LeaderboardsRecordsState::state));
    }
};

// One leaderboard as older games saved it, in a list.
struct LeaderboardSaveState {
    std::string name;
    LeaderboardState leaderboardState;
    std::optional<LeaderboardRecords> leaderboardRecords;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = LeaderboardSaveState;
        return Engine::FieldList(Field("n", &S::name), Field("ls", &S::leaderboardState),
                                 Field("lr", &S::leaderboardRecords));
    }
};

}  // namespace Features::Social

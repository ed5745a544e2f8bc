// What the save record keeps of the race that the player is in.
#pragma once

#include <algorithm>
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/economy/rewards/ComplexReward.h"

namespace Features::Competition {

ENGINE_ENUM(CStateType, int32_t, None = 0,  // no race is known
            Qualification = 1,              // a race runs; the first points count as taking part
            InProgress = 2,
            FinishedTime = 3,  // it is over, and its rewards wait
            Completed = 4);

// The place's reward, noted before the game server is told that it was claimed: if the game is closed
// then, it is still paid once.
struct PlaceLetter {
    std::string id;
    int32_t place = 0;
    Economy::ComplexReward reward;
    bool isPaid = false;

    bool HasValue() const { return !id.empty(); }

    static constexpr auto Fields() {
        using Engine::Field;
        using L = PlaceLetter;
        return Engine::FieldList(Field("id", &L::id), Field("place", &L::place), Field("reward", &L::reward),
                                 Field("paid", &L::isPaid));
    }
};

struct CompetitionState {
    CStateType currentState{};
    int32_t startCountTimes = 0;  // races so far
    int32_t winCountInRow = 0;
    int32_t collectedCount = 0;  // points that the reward track has taken
    int32_t scheduledCount = 0;  // points that the player has not seen there yet
    bool scheduledWinStreak = false;
    Engine::DateTime startDate;
    Engine::DateTime endDate;
    int32_t givenRewardIdx = -1;      // the last paid step of the reward track
    int32_t notifierRewardCount = 0;  // on the widget's badge
    int32_t notifierRewardIdx = -1;   // the last step that the widget has told of
    int32_t lastLeaderboardIdx = 0;   // where the player last saw themselves, from 0
    // What analytics have been told of this race.
    int32_t startPopupShownTimes = 0;
    int32_t rewardTrackNumberAvailable = 0;
    int32_t rewardServerNumberAvailable = 0;
    int32_t finishSendAnalyticTimes = 0;
    bool isStartUntold = false;  // until the server has shown the other players
    int32_t league = -1;
    int32_t division = -1;
    std::string leaderboardName;
    PlaceLetter letter;

    // Points are limited so that two of them can be added.
    void OnDeserialized() {
        constexpr int32_t Most = 1'000'000'000;
        collectedCount = std::clamp(collectedCount, 0, Most);
        scheduledCount = std::clamp(scheduledCount, 0, Most);
    }
    static constexpr auto Fields() {
        using Engine::Field;
        using S = CompetitionState;
        return Engine::FieldList(
            Field("state", &S::currentState), Field("stct", &S::startCountTimes),
            Field("winRow", &S::winCountInRow), Field("collectedCount", &S::collectedCount),
            Field("scheduledCnt", &S::scheduledCount), Field("scheduledWs", &S::scheduledWinStreak),
            Field("startDate", &S::startDate, Engine::AsUnixSeconds),
            Field("endDate", &S::endDate, Engine::AsUnixSeconds), Field("gRewardIdx", &S::givenRewardIdx),
            Field("nRewardCount", &S::notifierRewardCount), Field("nRewardIdx", &S::notifierRewardIdx),
            Field("popupPosIdx", &S::lastLeaderboardIdx), Field("startpst", &S::startPopupShownTimes),
            Field("rewardtna", &S::rewardTrackNumberAvailable),
            Field("rewardsna", &S::rewardServerNumberAvailable),
            Field("finishst", &S::finishSendAnalyticTimes), Field("league", &S::league),
            Field("division", &S::division), Field("lbname", &S::leaderboardName, Engine::LeaveOutEmpty),
            Field("letter", &S::letter, Engine::LeaveOutEmpty),
            Field("startUntold", &S::isStartUntold, Engine::LeaveOutEmpty));
    }
};

}  // namespace Features::Competition

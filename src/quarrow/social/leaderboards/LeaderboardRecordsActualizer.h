// Makes the last page of a finished leaderboard agree with the prize that the server has granted: the player
// stands at that place, or below all prizes when there is none. The others' points, and players who are
// missing, are made up.
#pragma once

#include "quarrow/social/leaderboards/LeaderboardRecords.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
}
namespace Features::PlayerProfile {
class PlayerProfileConfiguration;
}

namespace Features::Social {

class LeaderboardRecordsActualizer {
public:
    LeaderboardRecordsActualizer(const Infrastructure::ConfigProvider& configProvider,
                                 Engine::Random& random);

    struct Prizes {
        int shownPlaces = 0;    // as many rows as the table has
        int count = 0;          // places that win something
        int playersPlace = -1;  // from 0; below 0 without a prize
    };
    // Answers where the player stands then. Without a row of the player's, the first one is theirs.
    int Actualize(std::vector<LeaderboardRecord>& records, const Prizes& prizes);

private:
    LeaderboardRecord CreateFakeLeaderboardRecord();
    void CalculateFakeScores(std::vector<LeaderboardRecord>& records, int player);

    const PlayerProfile::PlayerProfileConfiguration& profileConfig_;
    Engine::Random& random_;
};

}  // namespace Features::Social

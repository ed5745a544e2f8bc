// The four calls that leaderboards need, with the player's session. A failure is one warning and no answer.
#pragma once

#include <optional>

#include "quarrow/backend_client/game_server/Client.h"

namespace Features::Social {

class SocialService;

class LeaderboardClient {
public:
    explicit LeaderboardClient(SocialService& socialService) : socialService_(socialService) {}

    Engine::Task<std::optional<GameServer::Model::LeaderboardState>> GetLeaderboardStateAsync(
        std::string name, Engine::CancellationToken token);
    // Of the generation that ended at that time, or of the one that runs.
    Engine::Task<std::optional<GameServer::ApiLeaderboardRecordList>> ListLeaderboardRecordsAroundOwnerAsync(
        std::string name, int limit, Engine::CancellationToken token,
        std::optional<Engine::DateTime> end = {});
    // True also when the player has joined before.
    Engine::Task<bool> JoinLeaderboardAsync(std::string name, Engine::CancellationToken token);
    // Answers with all points that the player has now.
    Engine::Task<std::optional<int64_t>> WriteRecordAsync(std::string name, int64_t score, int64_t subscore,
                                                          Engine::CancellationToken token);

private:
    SocialService& socialService_;
};

}  // namespace Features::Social

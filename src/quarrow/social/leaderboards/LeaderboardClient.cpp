#include "quarrow/social/leaderboards/LeaderboardClient.h"

#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/social/account/SocialService.h"

namespace Features::Social {

using namespace GameServer::GameServerLeaderboardsExtensions;
using Engine::CancellationToken;

namespace {

constexpr int64_t StatusCodeAlreadyJoined = 500;

}  // namespace

Engine::Task<std::optional<GameServer::Model::LeaderboardState>> LeaderboardClient::GetLeaderboardStateAsync(
    std::string name, CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return std::nullopt;
    try {
        co_return co_await GameServer::GameServerLeaderboardsExtensions::GetLeaderboardStateAsync(
            socialService_.Client(), *socialService_.Session(), {.leaderboardName = name}, token);
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "Get Leaderboard State " + name);
        co_return std::nullopt;
    }
}

Engine::Task<std::optional<GameServer::ApiLeaderboardRecordList>>
LeaderboardClient::ListLeaderboardRecordsAroundOwnerAsync(std::string name, int limit,
                                                          CancellationToken token,
                                                          std::optional<Engine::DateTime> end) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return std::nullopt;
    std::optional<int64_t> expiry;
    if (end) expiry = static_cast<int64_t>(end->UnixSeconds());
    try {
        const GameServer::Session& session = *socialService_.Session();
        co_return co_await socialService_.Client().ListLeaderboardRecordsAroundOwnerAsync(
            session, name, session.userId, limit, expiry, {}, token);
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "List Leaderboard Records Around Owner " + name);
        co_return std::nullopt;
    }
}

Engine::Task<bool> LeaderboardClient::JoinLeaderboardAsync(std::string name, CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return false;
    try {
        co_await GameServer::GameServerLeaderboardsExtensions::JoinLeaderboardAsync(
            socialService_.Client(), *socialService_.Session(), {.leaderboardName = name}, token);
        co_return true;
    } catch (const GameServer::ApiResponseException& error) {
        if (error.StatusCode() == StatusCodeAlreadyJoined) co_return true;
        socialService_.ReportFailure("LeaderboardClient", "Join Leaderboard " + name);
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "Join Leaderboard " + name);
    }
    co_return false;
}

Engine::Task<std::optional<int64_t>> LeaderboardClient::WriteRecordAsync(std::string name, int64_t score,
                                                                         int64_t subscore,
                                                                         CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return std::nullopt;
    try {
        const auto record = co_await socialService_.Client().WriteLeaderboardRecordAsync(
            *socialService_.Session(), name, score, subscore, GameServer::ApiOperator::NO_OVERRIDE, {},
            token);
        co_return record.score;
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "Write Leaderboard Record " + name);
        co_return std::nullopt;
    }
}

}  // namespace Features::Social

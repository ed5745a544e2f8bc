#include "quarrow/social/leaderboards/LeaderboardClient.h"

#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/social/account/SocialService.h"

namespace Features::Social {

using namespace Nakama::NakamaLeaderboardsExtensions;
using Engine::CancellationToken;

namespace {

constexpr int64_t StatusCodeAlreadyJoined = 500;

}  // namespace

Engine::Task<std::optional<Nakama::Model::LeaderboardState>> LeaderboardClient::GetLeaderboardStateAsync(
    std::string name, CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return std::nullopt;
    try {
        co_return co_await Nakama::NakamaLeaderboardsExtensions::GetLeaderboardStateAsync(
            socialService_.Client(), *socialService_.Session(), {.leaderboardName = name}, token);
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "Get Leaderboard State " + name);
        co_return std::nullopt;
    }
}

Engine::Task<std::optional<Nakama::ApiLeaderboardRecordList>>
LeaderboardClient::ListLeaderboardRecordsAroundOwnerAsync(std::string name, int limit,
                                                          CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return std::nullopt;
    try {
        const Nakama::Session& session = *socialService_.Session();
        co_return co_await socialService_.Client().ListLeaderboardRecordsAroundOwnerAsync(
            session, name, session.userId, limit, {}, {}, token);
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "List Leaderboard Records Around Owner " + name);
        co_return std::nullopt;
    }
}

Engine::Task<bool> LeaderboardClient::JoinLeaderboardAsync(std::string name, CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return false;
    try {
        co_await Nakama::NakamaLeaderboardsExtensions::JoinLeaderboardAsync(
            socialService_.Client(), *socialService_.Session(), {.leaderboardName = name}, token);
        co_return true;
    } catch (const Nakama::ApiResponseException& error) {
        if (error.StatusCode() == StatusCodeAlreadyJoined) co_return true;
        socialService_.ReportFailure("LeaderboardClient", "Join Leaderboard " + name);
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "Join Leaderboard " + name);
    }
    co_return false;
}

Engine::Task<bool> LeaderboardClient::WriteRecordAsync(std::string name, int64_t score, int64_t subscore,
                                                       CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return false;
    try {
        co_await socialService_.Client().WriteLeaderboardRecordAsync(
            *socialService_.Session(), name, score, subscore, Nakama::ApiOperator::NO_OVERRIDE, {}, token);
        co_return true;
    } catch (const std::exception&) {
        socialService_.ReportFailure("LeaderboardClient", "Write Leaderboard Record " + name);
        co_return false;
    }
}

}  // namespace Features::Social

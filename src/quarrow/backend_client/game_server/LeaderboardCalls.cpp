/*
 * Fetches the leaderboards together with their entity tag, and compiles Operation for the
 * leaderboard requests. A source that includes only Operation.h sees Run declared but not defined,
 * so a request missing from the list below fails to link there.
 */
#include "quarrow/backend_client/base/VMRUtil.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace GameServer {

Engine::Task<GameServerLeaderboardsExtensions::LeaderboardList>
GameServerLeaderboardsExtensions::ListLeaderboardsWithEtagAsync(const Client& client, const Session& session,
                                                                CallOptions options) {
    GetLeaderboardsRequest request;
    request.session = session;
    // Operation would hand back only the result, and the tag is read from the response's message.
    // That is why Send is called directly and the session is set by hand above.
    auto response = co_await Util::Send(client, session.authToken, std::move(request), options);
    std::string eTag = Velmora::Services::VMRUtil::GetETag(response.message);
    // An answer without a result gives an empty list here, where Operation::Run would throw.
    co_return LeaderboardList{
        response.result ? std::move(response.result->leaderboards) : std::vector<Model::Leaderboard>(), eTag};
}

template struct Operation<GetLeaderboardRecordsRequest>;
template struct Operation<GetLeaderboardRecordsAroundOwnerRequest>;
template struct Operation<WriteLeaderboardRecordRequest>;
template struct Operation<JoinLeaderboardRequest>;
template struct Operation<GetLeaderboardStateRequest>;
template struct Operation<GetLeaderboardsRequest>;
template struct Operation<GetLeaderboardStatesListRequest>;
template struct Operation<GetLeaderboardRecordsLastHistoryRequest>;

}  // namespace GameServer

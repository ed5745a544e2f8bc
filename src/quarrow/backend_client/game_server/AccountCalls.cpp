#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace GameServer {

Engine::Task<std::optional<ApiUser>> GameServerAccountExtensions::GetUserAsync(const Client& client,
                                                                               const Session& session,
                                                                               std::string userId,
                                                                               CallOptions options) {
    std::vector<std::string> ids = {std::move(userId)};
    auto found = co_await client.GetUsersAsync(session, std::move(ids), {}, {}, std::move(options));
    if (found.users.empty()) co_return std::nullopt;
    co_return std::move(found.users.front());
}

Engine::Task<Session> GameServerAuthExtensions::ForceLinkAsync(const Client& client, const Session& session,
                                                               std::string serviceName, std::string serviceID,
                                                               CallOptions options) {
    constexpr Operation<ForceLinkRequest> ForceLink;
    std::string token = co_await ForceLink(
        client, session, {.serviceName = std::move(serviceName), .serviceID = std::move(serviceID)},
        std::move(options));
    co_return Session(token, token, false);
}

template struct Operation<GetUsersRequest>;
template struct Operation<AuthenticateRequest>;
template struct Operation<LinkRequest>;
template struct Operation<UnlinkRequest>;
template struct Operation<LogoutRequest>;
template struct Operation<GameServerGetAccountRequest>;
template struct Operation<UpdateCurrentAccountRequest>;
template struct Operation<DeleteCurrentAccountRequest>;
template struct Operation<UpdateCurrentAccountExRequest>;
template struct Operation<UpdateCurrentUserRatingRequest>;
template struct Operation<WriteUserMetadataRequest>;
template struct Operation<MergeUserMetadataRequest>;
template struct Operation<GetUserPurchaseDataRequest>;
template struct Operation<BlockUsersRequest>;
template struct Operation<UnblockUsersRequest>;
template struct Operation<GetBlockedUserIdsRequest>;
template struct Operation<GetCurrentAccountRequest>;
template struct Operation<GetCurrentUserTradeStatsRequest>;
template struct Operation<CustomHttpSessionRequest<>>;
template struct Operation<
    CustomHttpSessionRequest<Velmora::Services::Responses::HttpResponseBase<std::string>>>;
template struct Operation<RefreshSessionRequest>;
template struct Operation<ForceLinkRequest>;

}  // namespace GameServer

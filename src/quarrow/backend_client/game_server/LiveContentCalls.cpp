/*
 * Builds the resource request calls that need more than one plain send, and compiles Operation for
 * the game server's config, offer, event, resource and giveaway requests. The calls work out their
 * results from simpler ones: one reads before it removes, one splits an amount, one reads a custom
 * config as a given type. Run is defined in RunOperation.h, so the list at the end is what callers
 * that include only Operation.h link against.
 */
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"
#include "quarrow/backend_client/responses/ParseResponse.h"

namespace GameServer {

Engine::Task<std::optional<Model::ResourceRequest>>
GameServerResourceRequestsExtensions::CloseResourceRequestAsync(const Client& client, const Session& session,
                                                                CallOptions options) {
    // Copies live in the coroutine's frame. The second call starts after a wait, when the caller's
    // client and session may be gone.
    Client server = client;
    Session player = session;
    // The read comes first because its answer is what the caller gets back. If it throws, nothing
    // is removed; if it finds no request, the removal is still sent and the result is empty.
    auto request = co_await GetResourceRequestAsync(server, player, {}, options);
    co_await RemoveResourceRequestAsync(server, player, {}, options);
    co_return request;
}

Engine::Task<GameServerResourceRequestsExtensions::SendRequestedResourceResult>
GameServerResourceRequestsExtensions::SendRequestedResourceAsync(const Client& client, const Session& session,
                                                                 FulfillResourceReqRequest request,
                                                                 CallOptions options) {
    constexpr Operation<FulfillResourceReqRequest> Send;
    // Read before the request is moved away. With 5 sent and 2 returned, the result is 3 accepted
    // and 2 returned.
    int32_t sent = request.requestBody.amount;
    auto answer = co_await Send(client, session, std::move(request), std::move(options));
    co_return SendRequestedResourceResult{sent - answer.returnedAmount, answer.returnedAmount};
}

Engine::Task<Model::ResourceRequestConfig>
GameServerResourceRequestsExtensions::GetResourceRequestConfigAsync(const Client& client,
                                                                    CallOptions options) {
    return GameServerGameConfigExtensions::GetCustomGameConfigAsync<Model::ResourceRequestConfig>(
        client, {.id = "lives_config"}, std::move(options));
}

template struct Operation<GetServerInfoRequest>;
template struct Operation<GetGroupLevelConfigRequest>;
template struct Operation<GetResourceTradesConfigRequest>;
template struct Operation<GetServiceHostRequest>;
// Covers the default type argument only; a config read as another type is a separate Operation and
// needs RunOperation.h where it is used.
template struct Operation<GetCustomGameConfigRequest<>>;
template struct Operation<GenerateOffersRequest>;
template struct Operation<GenerateEventsRequest>;
template struct Operation<ResetDevOffersRequest>;
template struct Operation<ResetUserEventsRequest>;
template struct Operation<GetResourceReqRequest>;
template struct Operation<CreateResourceReqRequest>;
template struct Operation<RemoveResourceReqRequest>;
template struct Operation<FulfillResourceReqRequest>;
template struct Operation<GetGroupResourceReqRequest>;
template struct Operation<TradeResourceRequest>;
template struct Operation<TradeResourceResetLimitRequest>;
template struct Operation<CreateGiveawayRequest>;
template struct Operation<ClaimGiveawayRequest>;
template struct Operation<GetGroupGiveawaysRequest>;

}  // namespace GameServer

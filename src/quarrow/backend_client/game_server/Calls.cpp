#include "quarrow/backend_client/game_server/Calls.h"

#include "quarrow/backend_client/VMRUtil.h"
#include "quarrow/backend_client/game_server/RunOperation.h"
#include "quarrow/backend_client/responses/ParseResponse.h"

namespace Nakama {

Engine::Task<std::optional<ApiUser>> NakamaAccountExtensions::GetUserAsync(const Client& client,
                                                                           const Session& session,
                                                                           std::string userId,
                                                                           CallOptions options) {
    auto found = co_await NakamaMethodExecutor::GetUsersAsync(client, session, {.ids = {std::move(userId)}},
                                                              std::move(options));
    if (found.users.empty()) co_return std::nullopt;
    co_return std::move(found.users.front());
}

Engine::Task<> NakamaGroupsExtentions::AddGroupUserExclusivelyAsync(const Client& client,
                                                                    const Session& session,
                                                                    std::string groupId, std::string userId,
                                                                    CallOptions options) {
    auto errors = co_await AddGroupUsersExclusivelyAsync(
        client, session, {.id = std::move(groupId), .requestBody = {{userId}}}, std::move(options));
    if (auto refused = errors.find(userId); refused != errors.end())
        throw Velmora::Services::Exceptions::VMRException(refused->second);
}

Engine::Task<Session> NakamaAuthExtensions::ForceLinkAsync(const Client& client, const Session& session,
                                                           std::string serviceName, std::string serviceID,
                                                           CallOptions options) {
    constexpr Operation<ForceLinkRequest> ForceLink;
    std::string token = co_await ForceLink(
        client, session, {.serviceName = std::move(serviceName), .serviceID = std::move(serviceID)},
        std::move(options));
    co_return Session(token, token, false);
}

Engine::Task<std::optional<Model::ResourceRequest>>
NakamaResourceRequestsExtensions::CloseResourceRequestAsync(const Client& client, const Session& session,
                                                            CallOptions options) {
    Client server = client;
    Session player = session;
    auto request = co_await GetResourceRequestAsync(server, player, {}, options);
    co_await RemoveResourceRequestAsync(server, player, {}, options);
    co_return request;
}

Engine::Task<Model::ResourceRequestConfig> NakamaResourceRequestsExtensions::GetResourceRequestConfigAsync(
    const Client& client, CallOptions options) {
    return NakamaGameConfigExtensions::GetCustomGameConfigAsync<Model::ResourceRequestConfig>(
        client, {.id = "lives_config"}, std::move(options));
}

Engine::Task<NakamaLeaderboardsExtensions::LeaderboardList>
NakamaLeaderboardsExtensions::ListLeaderboardsWithEtagAsync(const Client& client, const Session& session,
                                                            CallOptions options) {
    GetLeaderboardsRequest request;
    request.session = session;
    Util::SetNakamaCommonParameters(request, client, session.authToken, options);
    auto response = co_await Velmora::Services::VelmoraServices::Instance().ExecuteRequestAsync(
        std::move(request), options.canceller);
    std::string eTag = Velmora::Services::VMRUtil::GetETag(response.message);
    co_return LeaderboardList{
        response.result ? std::move(response.result->leaderboards) : std::vector<Model::Leaderboard>(), eTag};
}

template struct Operation<GetUsersRequest>;
template struct Operation<AuthenticateRequest>;
template struct Operation<LinkRequest>;
template struct Operation<UnlinkRequest>;
template struct Operation<LogoutRequest>;
template struct Operation<NakamaGetAccountRequest>;
template struct Operation<UpdateCurrentAccountRequest>;
template struct Operation<DeleteCurrentAccountRequest>;
template struct Operation<GetStorageObjectsRequest>;
template struct Operation<WriteStorageObjectsRequest>;
template struct Operation<DeleteStorageObjectsRequest>;
template struct Operation<GetStorageCollectionRequest>;
template struct Operation<GetUsersStorageCollectionRequest>;
template struct Operation<GetLeaderboardRecordsRequest>;
template struct Operation<GetLeaderboardRecordsAroundOwnerRequest>;
template struct Operation<WriteLeaderboardRecordRequest>;
template struct Operation<GetNotificationsRequest>;
template struct Operation<DeleteNotificationsRequest>;
template struct Operation<AddFriendsRequest>;
template struct Operation<BlockFriendsRequest>;
template struct Operation<DeleteFriendsRequest>;
template struct Operation<GetFriendsRequest>;
template struct Operation<NakamaCreateGroupRequest>;
template struct Operation<NakamaUpdateGroupRequest>;
template struct Operation<DeleteGroupRequest>;
template struct Operation<JoinGroupRequest>;
template struct Operation<LeaveGroupRequest>;
template struct Operation<AddGroupUsersRequest>;
template struct Operation<BanGroupUsersRequest>;
template struct Operation<NakamaKickGroupUsersRequest>;
template struct Operation<NakamaPromoteGroupUsersRequest>;
template struct Operation<NakamaDemoteGroupUsersRequest>;
template struct Operation<NakamaGetGroupsRequest>;
template struct Operation<NakamaGetGroupUsersRequest>;
template struct Operation<NakamaGetUserGroupsRequest>;
template struct Operation<GetChannelMessagesRequest>;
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
template struct Operation<JoinLeaderboardRequest>;
template struct Operation<GetLeaderboardStateRequest>;
template struct Operation<GetLeaderboardsRequest>;
template struct Operation<GetLeaderboardStatesListRequest>;
template struct Operation<GetLeaderboardRecordsLastHistoryRequest>;
template struct Operation<GetMailRequest>;
template struct Operation<ClaimLettersRequest>;
template struct Operation<DeleteLettersRequest>;
template struct Operation<ReadLettersRequest>;
template struct Operation<DevResetLettersRequest>;
template struct Operation<DeleteAllStorageExceptRequest>;
template struct Operation<GetUserStorageDeclarationsRequest>;
template struct Operation<GetStorageKeysAmountRequest>;
template struct Operation<DeleteChannelMessageRequest>;
template struct Operation<BuildChannelRequest>;
template struct Operation<GetServerInfoRequest>;
template struct Operation<GetGroupLevelConfigRequest>;
template struct Operation<GetResourceTradesConfigRequest>;
template struct Operation<GetServiceHostRequest>;
template struct Operation<CustomHttpSessionRequest<>>;
template struct Operation<
    CustomHttpSessionRequest<Velmora::Services::Responses::HttpResponseBase<std::string>>>;
template struct Operation<GetCustomGameConfigRequest<>>;
template struct Operation<GetGroupsRequest>;
template struct Operation<GetSuitableGroupsRequest>;
template struct Operation<CreateGroupRequest>;
template struct Operation<UpdateGroupExRequest>;
template struct Operation<WriteGroupMetadataRequest>;
template struct Operation<JoinGroupExclusiveRequest>;
template struct Operation<GetGroupUsersRequest>;
template struct Operation<AddGroupUsersExclusiveRequest>;
template struct Operation<PromoteGroupUsersRequest>;
template struct Operation<DemoteGroupUsersRequest>;
template struct Operation<GetUserGroupsRequest>;
template struct Operation<TransferSuperadminRightsRequest>;
template struct Operation<KickGroupUsersRequest>;
template struct Operation<ChangeUserGroupRequest>;
template struct Operation<LeaveGroupExclusiveRequest>;
template struct Operation<UpdateGroupExperienceRequest>;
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
template struct Operation<RefreshSessionRequest>;
template struct Operation<ForceLinkRequest>;

}  // namespace Nakama

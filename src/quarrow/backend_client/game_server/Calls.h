// All calls of the game-server client, each by the request that it sends. The request's members are given by
// name:
//
//     using namespace GameServer::GameServerMailExtensions;
//     auto letters = co_await FetchLettersAsync(client, session, {.versions = {1}}, token);
//     co_await ClaimLettersAsync(client, session, {.requestBody = {{letters.items[0].id}}}, token);
//
// This is the whole of what the server offers. The game makes a handful of these calls; the others are there
// for teams and tools, and so far only tests make them.
#pragma once

#include "quarrow/backend_client/game_server/Operation.h"
#include "quarrow/backend_client/requests/AccountRequests.h"
#include "quarrow/backend_client/requests/AuthenticationRequests.h"
#include "quarrow/backend_client/requests/GroupRequests.h"
#include "quarrow/backend_client/requests/LeaderboardRequests.h"
#include "quarrow/backend_client/requests/LiveContentRequests.h"
#include "quarrow/backend_client/requests/MailRequests.h"
#include "quarrow/backend_client/requests/SocialRequests.h"
#include "quarrow/backend_client/requests/StorageRequests.h"

namespace GameServer {

using namespace Velmora::Services::Requests::Http;

// A call about who the player is, by one kind of identity:
//     LinkEmailAsync(client, session, {"ann@example.org", "password"})
template <class Request, class Identity>
struct IdentityOperation {
    auto operator()(const Client& client, Identity identity, Request request = {},
                    CallOptions options = {}) const
        requires(!Request::IsSessionRequest)
    {
        request.authInfo = std::move(identity);
        return Operation<Request>()(client, std::move(request), std::move(options));
    }
    auto operator()(const Client& client, const Session& session, Identity identity, Request request = {},
                    CallOptions options = {}) const
        requires Request::IsSessionRequest
    {
        request.authInfo = std::move(identity);
        return Operation<Request>()(client, session, std::move(request), std::move(options));
    }
};

// The game server's standard calls.
namespace GameServerMethodExecutor {
inline constexpr Operation<GetUsersRequest> GetUsersAsync;
inline constexpr IdentityOperation<AuthenticateRequest, AppleAuthInfo> AuthenticateAppleAsync;
inline constexpr IdentityOperation<AuthenticateRequest, CustomAuthInfo> AuthenticateCustomAsync;
inline constexpr IdentityOperation<AuthenticateRequest, EmailAuthInfo> AuthenticateEmailAsync;
inline constexpr IdentityOperation<AuthenticateRequest, FacebookAuthInfo> AuthenticateFacebookAsync;
inline constexpr IdentityOperation<AuthenticateRequest, GameCenterAuthInfo> AuthenticateGameCenterAsync;
inline constexpr IdentityOperation<AuthenticateRequest, GoogleAuthInfo> AuthenticateGoogleAsync;
inline constexpr IdentityOperation<AuthenticateRequest, SteamAuthInfo> AuthenticateSteamAsync;
inline constexpr IdentityOperation<LinkRequest, AppleAuthInfo> LinkAppleAsync;
inline constexpr IdentityOperation<LinkRequest, CustomAuthInfo> LinkCustomAsync;
inline constexpr IdentityOperation<LinkRequest, DeviceAuthInfo> LinkDeviceAsync;
inline constexpr IdentityOperation<LinkRequest, EmailAuthInfo> LinkEmailAsync;
inline constexpr IdentityOperation<LinkRequest, FacebookAuthInfo> LinkFacebookAsync;
inline constexpr IdentityOperation<LinkRequest, GameCenterAuthInfo> LinkGameCenterAsync;
inline constexpr IdentityOperation<LinkRequest, GoogleAuthInfo> LinkGoogleAsync;
inline constexpr IdentityOperation<LinkRequest, SteamAuthInfo> LinkSteamAsync;
inline constexpr IdentityOperation<UnlinkRequest, AppleAuthInfo> UnlinkAppleAsync;
inline constexpr IdentityOperation<UnlinkRequest, CustomAuthInfo> UnlinkCustomAsync;
inline constexpr IdentityOperation<UnlinkRequest, DeviceAuthInfo> UnlinkDeviceAsync;
inline constexpr IdentityOperation<UnlinkRequest, EmailAuthInfo> UnlinkEmailAsync;
inline constexpr IdentityOperation<UnlinkRequest, FacebookAuthInfo> UnlinkFacebookAsync;
inline constexpr IdentityOperation<UnlinkRequest, GameCenterAuthInfo> UnlinkGameCenterAsync;
inline constexpr IdentityOperation<UnlinkRequest, GoogleAuthInfo> UnlinkGoogleAsync;
inline constexpr IdentityOperation<UnlinkRequest, SteamAuthInfo> UnlinkSteamAsync;
inline constexpr Operation<LogoutRequest> SessionLogoutAsync;
inline constexpr Operation<GameServerGetAccountRequest> GetAccountAsync;
inline constexpr Operation<UpdateCurrentAccountRequest> UpdateAccountAsync;
inline constexpr Operation<DeleteCurrentAccountRequest> DeleteAccountAsync;
inline constexpr Operation<GetStorageObjectsRequest> ReadStorageObjectsAsync;
inline constexpr Operation<WriteStorageObjectsRequest> WriteStorageObjectsAsync;
inline constexpr Operation<DeleteStorageObjectsRequest> DeleteStorageObjectsAsync;
inline constexpr Operation<GetStorageCollectionRequest> GameServerListStorageObjectsAsync;
inline constexpr Operation<GetUsersStorageCollectionRequest> ListUsersStorageObjectsAsync;
inline constexpr Operation<GetLeaderboardRecordsRequest> ListLeaderboardRecordsAsync;
inline constexpr Operation<GetLeaderboardRecordsAroundOwnerRequest> ListLeaderboardRecordsAroundOwnerAsync;
inline constexpr Operation<WriteLeaderboardRecordRequest> WriteLeaderboardRecordAsync;
inline constexpr Operation<GetNotificationsRequest> ListNotificationsAsync;
inline constexpr Operation<DeleteNotificationsRequest> DeleteNotificationsAsync;
inline constexpr Operation<AddFriendsRequest> AddFriendsAsync;
inline constexpr Operation<BlockFriendsRequest> BlockFriendsAsync;
inline constexpr Operation<DeleteFriendsRequest> DeleteFriendsAsync;
inline constexpr Operation<GetFriendsRequest> ListFriendsAsync;
inline constexpr Operation<GameServerCreateGroupRequest> GameServerCreateGroupAsync;
inline constexpr Operation<GameServerUpdateGroupRequest> GameServerUpdateGroupAsync;
inline constexpr Operation<DeleteGroupRequest> DeleteGroupAsync;
inline constexpr Operation<JoinGroupRequest> JoinGroupAsync;
inline constexpr Operation<LeaveGroupRequest> LeaveGroupAsync;
inline constexpr Operation<AddGroupUsersRequest> AddGroupUsersAsync;
inline constexpr Operation<BanGroupUsersRequest> BanGroupUsersAsync;
inline constexpr Operation<GameServerKickGroupUsersRequest> GameServerKickGroupUsersAsync;
inline constexpr Operation<GameServerPromoteGroupUsersRequest> GameServerPromoteGroupUsersAsync;
inline constexpr Operation<GameServerDemoteGroupUsersRequest> GameServerDemoteGroupUsersAsync;
inline constexpr Operation<GameServerGetGroupsRequest> GameServerListGroupsAsync;
inline constexpr Operation<GameServerGetGroupUsersRequest> GameServerListGroupUsersAsync;
inline constexpr Operation<GameServerGetUserGroupsRequest> GameServerListUserGroupsAsync;
inline constexpr Operation<GetChannelMessagesRequest> GameServerListChannelMessagesAsync;
}  // namespace GameServerMethodExecutor

// The publisher's own calls, by subject.
namespace GameServerAccountExtensions {
// Answers the user as the server stored it: a refused name reads "***".
inline constexpr Operation<UpdateCurrentAccountExRequest> UpdateAccountExAsync;
inline constexpr Operation<UpdateCurrentUserRatingRequest> UpdateUserRatingAsync;
inline constexpr Operation<WriteUserMetadataRequest> WriteUserMetadataAsync;
inline constexpr Operation<MergeUserMetadataRequest> MergeUserMetadataAsync;
inline constexpr Operation<GetUserPurchaseDataRequest> GetUserPurchaseDataAsync;
inline constexpr Operation<BlockUsersRequest> BlockUsersAsync;
inline constexpr Operation<UnblockUsersRequest> UnblockUsersAsync;
inline constexpr Operation<GetBlockedUserIdsRequest> GetBlockedUserIdsAsync;
inline constexpr Operation<GetCurrentAccountRequest> GetAccountExAsync;
inline constexpr Operation<GetCurrentUserTradeStatsRequest> GetUserResourceTradeInfoAsync;
}  // namespace GameServerAccountExtensions

namespace GameServerLeaderboardsExtensions {
inline constexpr Operation<JoinLeaderboardRequest>
    JoinLeaderboardAsync;  // an error of status 500 means: joined already
inline constexpr Operation<GetLeaderboardStateRequest> GetLeaderboardStateAsync;
inline constexpr Operation<GetLeaderboardsRequest> ListLeaderboardsAsync;
inline constexpr Operation<GetLeaderboardStatesListRequest> ListLeaderboardStatesAsync;
inline constexpr Operation<GetLeaderboardRecordsLastHistoryRequest> ListLeaderboardLastRotationRecordsAsync;
}  // namespace GameServerLeaderboardsExtensions

namespace GameServerMailExtensions {
inline constexpr Operation<GetMailRequest> FetchLettersAsync;
inline constexpr Operation<ClaimLettersRequest> ClaimLettersAsync;
inline constexpr Operation<DeleteLettersRequest> DeleteLettersAsync;
inline constexpr Operation<ReadLettersRequest> ReadLettersAsync;
inline constexpr Operation<DevResetLettersRequest> ResetDevLettersAsync;
}  // namespace GameServerMailExtensions

namespace GameServerStorageExtensions {
inline constexpr Operation<DeleteAllStorageExceptRequest> DeleteAllStorageExceptAsync;
inline constexpr Operation<GetUserStorageDeclarationsRequest> ListUsersStorageDeclarationsAsync;
inline constexpr Operation<GetStorageKeysAmountRequest> GetStorageKeysAmountAsync;
}  // namespace GameServerStorageExtensions

namespace GameServerChannelsExtensions {
inline constexpr Operation<GetChannelMessagesRequest> ListChannelMessagesAsync;
inline constexpr Operation<DeleteChannelMessageRequest> RemoveChannelMessageAsync;
inline constexpr Operation<BuildChannelRequest> BuildChannelAsync;
}  // namespace GameServerChannelsExtensions

namespace GameServerCommonExtensions {
inline constexpr Operation<GetServerInfoRequest> GetServerInfoAsync;
inline constexpr Operation<GetGroupLevelConfigRequest> GetGroupLevelConfigAsync;
inline constexpr Operation<GetResourceTradesConfigRequest> GetResourceTradesConfigAsync;
inline constexpr Operation<GetServiceHostRequest> GetServiceHostAsync;
// Answers nothing, the body as it stands (std::string), or the body read as a type of the caller's own; that
// needs the same headers as GetCustomGameConfigAsync below.
template <class T = void>
inline constexpr Operation<CustomHttpSessionRequest<HttpResponseBase<T>>> CustomRequestAsync;
}  // namespace GameServerCommonExtensions

namespace GameServerGameConfigExtensions {
inline constexpr Operation<GetCustomGameConfigRequest<>> GetCustomGameConfigJsonAsync;
}  // namespace GameServerGameConfigExtensions

namespace GameServerGroupsExtentions {
inline constexpr Operation<GetGroupsRequest> ListGroupsExAsync;
inline constexpr Operation<GetSuitableGroupsRequest> ListAcceptableGroupsAsync;
inline constexpr Operation<CreateGroupRequest> CreateGroupExAsync;
inline constexpr Operation<UpdateGroupExRequest> UpdateGroupExAsync;
inline constexpr Operation<WriteGroupMetadataRequest> WriteGroupMetadataAsync;
inline constexpr Operation<JoinGroupExclusiveRequest> JoinGroupExclusivelyAsync;
inline constexpr Operation<GetGroupUsersRequest> ListGroupUsersExAsync;
inline constexpr Operation<AddGroupUsersExclusiveRequest> AddGroupUsersExclusivelyAsync;  // errors by user
inline constexpr Operation<PromoteGroupUsersRequest> PromoteGroupUsersAsync;
inline constexpr Operation<DemoteGroupUsersRequest> DemoteGroupUsersAsync;
inline constexpr Operation<GetUserGroupsRequest> ListUserGroupsExAsync;
inline constexpr Operation<TransferSuperadminRightsRequest> TransferSuperadminRightsAsync;
inline constexpr Operation<KickGroupUsersRequest> KickGroupUsersExAsync;
inline constexpr Operation<ChangeUserGroupRequest> ChangeUserGroupAsync;
inline constexpr Operation<LeaveGroupExclusiveRequest> LeaveGroupExclusiveAsync;
inline constexpr Operation<UpdateGroupExperienceRequest> UpdateGroupExperienceAsync;
}  // namespace GameServerGroupsExtentions

namespace GameServerOffersExtensions {
inline constexpr Operation<GenerateOffersRequest> FetchOffersAsync;
inline constexpr Operation<GenerateEventsRequest> FetchEventsAsync;
inline constexpr Operation<ResetDevOffersRequest> ResetDevOffersAsync;
inline constexpr Operation<ResetUserEventsRequest> ResetUserEventsAsync;
}  // namespace GameServerOffersExtensions

namespace GameServerResourceRequestsExtensions {
inline constexpr Operation<GetResourceReqRequest> GetResourceRequestAsync;
inline constexpr Operation<CreateResourceReqRequest> CreateResourceRequestAsync;
inline constexpr Operation<RemoveResourceReqRequest> RemoveResourceRequestAsync;
inline constexpr Operation<GetGroupResourceReqRequest> GetGroupResourceRequestsAsync;
inline constexpr Operation<TradeResourceRequest> TradeResourceAsync;
inline constexpr Operation<TradeResourceResetLimitRequest> TradeResourceResetLimitAsync;
inline constexpr Operation<CreateGiveawayRequest> CreateGiveawayAsync;
inline constexpr Operation<ClaimGiveawayRequest> ClaimGiveawayAsync;
inline constexpr Operation<GetGroupGiveawaysRequest> GetGroupGiveawaysAsync;
}  // namespace GameServerResourceRequestsExtensions

// A configuration read as a type of one's own; include RunOperation.h and responses/ParseResponse.h where it
// is called.
namespace GameServerGameConfigExtensions {
template <class T>
inline constexpr Operation<GetCustomGameConfigRequest<HttpResponseBase<T>>> GetCustomGameConfigAsync;
}  // namespace GameServerGameConfigExtensions

// Calls that are more than one request, or more than its record.
namespace GameServerLeaderboardsExtensions {
struct LeaderboardList {
    std::vector<Model::Leaderboard> leaderboards;
    std::string eTag;  // changes with the list
};
Engine::Task<LeaderboardList> ListLeaderboardsWithEtagAsync(const Client& client, const Session& session,
                                                            CallOptions options = {});
}  // namespace GameServerLeaderboardsExtensions
namespace GameServerAccountExtensions {
// Nothing when no user has that id.
Engine::Task<std::optional<ApiUser>> GetUserAsync(const Client& client, const Session& session,
                                                  std::string userId, CallOptions options = {});
}  // namespace GameServerAccountExtensions
namespace GameServerMailExtensions {
Engine::Task<> ClaimLetterAsync(const Client& client, const Session& session, std::string id,
                                CallOptions options = {});
Engine::Task<> DeleteLetterAsync(const Client& client, const Session& session, std::string id,
                                 CallOptions options = {});
Engine::Task<> ReadLetterAsync(const Client& client, const Session& session, std::string id,
                               CallOptions options = {});
}  // namespace GameServerMailExtensions
namespace GameServerGroupsExtentions {
// Only for a player who is in no group.
Engine::Task<Model::Group> CreateGroupExclusivelyAsync(const Client& client, const Session& session,
                                                       CreateGroupRequest request, CallOptions options = {});
// Throws the server's words when the user was not added.
Engine::Task<> AddGroupUserExclusivelyAsync(const Client& client, const Session& session, std::string groupId,
                                            std::string userId, CallOptions options = {});
}  // namespace GameServerGroupsExtentions
namespace GameServerAuthExtensions {
// Links the identity to the account, away from any other, and opens a new session.
Engine::Task<Session> ForceLinkAsync(const Client& client, const Session& session, std::string serviceName,
                                     std::string serviceID, CallOptions options = {});
}  // namespace GameServerAuthExtensions
namespace GameServerResourceRequestsExtensions {
// The request as it was before it was closed.
Engine::Task<std::optional<Model::ResourceRequest>> CloseResourceRequestAsync(const Client& client,
                                                                              const Session& session,
                                                                              CallOptions options = {});
struct SendRequestedResourceResult {
    int32_t amount = 0;          // what the other player got
    int32_t returnedAmount = 0;  // what was too much and came back
};
Engine::Task<SendRequestedResourceResult> SendRequestedResourceAsync(const Client& client,
                                                                     const Session& session,
                                                                     FulfillResourceReqRequest request,
                                                                     CallOptions options = {});
Engine::Task<Model::ResourceRequestConfig> GetResourceRequestConfigAsync(const Client& client,
                                                                         CallOptions options = {});
}  // namespace GameServerResourceRequestsExtensions

}  // namespace GameServer

// The answer of each request, by the record that its body holds. Most are just that; a few tidy the record or
// compute hashes, so that a caller can tell whether a list has changed.
#pragma once

#include "quarrow/backend_client/model/Account.h"
#include "quarrow/backend_client/model/Group.h"
#include "quarrow/backend_client/model/Leaderboard.h"
#include "quarrow/backend_client/model/Mail.h"
#include "quarrow/backend_client/responses/HttpResponse.h"

namespace Velmora::Services::Responses {

// A list with a hash of the whole and one of each element.
template <class T>
class HashedListResponse : public HttpResponseBase<std::vector<T>> {
public:
    // Empty until it has been computed.
    std::string hash;
    void CalculateHash() override;
};

// A request for help, or nothing when it has no details.
class ResourceReqResponse final : public HttpResponseBase<Model::ResourceRequest> {
public:
    void DeconstructMessage(const Engine::JsonStyle& style) override;
};

// A list without the entries that have no details.
template <class T>
class DetailedListResponse final : public HttpResponseBase<std::vector<T>> {
public:
    void DeconstructMessage(const Engine::JsonStyle& style) override;
};

// A letter that can't be read is left out: a reward may lie among the others.
template <>
std::optional<std::vector<Model::MailLetter>>
HttpResponseBase<std::vector<Model::MailLetter>>::GetParsedValue(const std::string& text,
                                                                 const Engine::JsonStyle& style);

using WebApiSessionResponse = HttpResponseBase<Model::WebApiSession>;
using ForceLinkResponse = HttpResponseBase<std::string>;  // a session token

using GetUsersResponse = HttpResponseBase<Model::UserCollection>;
using UpdateCurrentAccountExResponse = HttpResponseBase<Model::User>;
using GetCurrentAccountResponse = HttpResponseBase<Model::Account>;
using GetBlockedUserIdsResponse = HttpResponseBase<std::vector<std::string>>;
using GetCurrentUserTradeStatsResponse = HttpResponseBase<Model::UserTradeStats>;
using GetUserPurchaseDataResponse = HttpResponseBase<Model::UserPurchaseData>;
using MergeUserMetadataResponse = HttpResponseBase<std::string>;

using GetStorageObjectsResponse = HttpResponseBase<Model::StorageObjectCollection>;
using WriteStorageObjectsResponse = HttpResponseBase<Model::StorageObjectUpdateAcknowledgements>;
using GetStorageKeysAmountResponse = HttpResponseBase<Model::StorageKeysAmount>;
using GetUserStorageDeclarationsResponse = HttpResponseBase<Model::StorageDeclarationCollection>;

using GetLeaderboardRecordsResponse = HttpResponseBase<Model::GetLeaderboardRecordsResult>;
using WriteLeaderboardRecordResponse = HttpResponseBase<Model::LeaderboardRecord>;
using GetLeaderboardStateResponse = HttpResponseBase<Model::LeaderboardState>;
using GetLeaderboardStatesListResponse =
    HttpResponseBase<std::map<std::string, Model::LeaderboardReducedState>>;
using GetLeaderboardsResponse = HttpResponseBase<Model::GetLeaderboardsResult>;
using GetStaticLeaderboardsResponse = HttpResponseBase<std::vector<Model::Leaderboard>>;

using GetMailResponse = HashedListResponse<Model::MailLetter>;

using GetFriendsResponse = HttpResponseBase<Model::FriendList>;
using GetNotificationsResponse = HttpResponseBase<Model::GetNotificationsResult>;
using BuildChannelResponse = HttpResponseBase<Model::BuildChannelResult>;
using GetChannelMessagesResponse = HttpResponseBase<Model::GetChannelMessagesResult>;

using CreateGroupResponse = HttpResponseBase<Model::Group>;
using UpdateGroupExResponse = HttpResponseBase<Model::Group>;
using GetGroupsResponse = HttpResponseBase<Model::GetGroupsResult>;
using GetGroupUsersResponse = HttpResponseBase<Model::GetGroupUsersResult>;
using GetUserGroupsResponse = HttpResponseBase<Model::GetUserGroupsResult>;
using AddGroupUsersExclusiveResponse =
    HttpResponseBase<std::map<std::string, std::string>>;  // errors by user

using GenerateOffersResponse = HashedListResponse<Model::Offer>;
using GenerateEventsResponse = HashedListResponse<Model::Event>;
using CreateGiveawayResponse = HttpResponseBase<Model::Giveaway>;
using GetGroupGiveawaysResponse = DetailedListResponse<Model::Giveaway>;
using CreateResourceReqResponse = ResourceReqResponse;
using GetResourceReqResponse = ResourceReqResponse;
using GetGroupResourceReqResponse = DetailedListResponse<Model::ResourceRequest>;
using FulfillResourceReqResponse = HttpResponseBase<Model::ResourceRequestFulfillResult>;
using TradeResourceResponse = HttpResponseBase<Model::TradeResourceResult>;

using GetServerInfoResponse = HttpResponseBase<Model::ServerInfo>;
using GetServiceHostResponse = HttpResponseBase<Model::ServiceHost>;
using GetGroupLevelConfigResponse = HttpResponseBase<Model::GroupLevelConfig>;
using GetResourceTradesConfigResponse = HttpResponseBase<Model::ResourceTradesConfig>;
template <class T>
using GetCustomGameConfigResponse = HttpResponseBase<T>;

}  // namespace Velmora::Services::Responses

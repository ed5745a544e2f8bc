// Every call of the catalogue, as a small story, against a server that refuses all that it does not know.
#include "engine/json/Json.h"
#include "quarrow/backend_client/BackendFixture.h"
#include "quarrow/backend_client/base/Errors.h"
#include "quarrow/backend_client/game_server/GroupFilters.h"
#include "quarrow/backend_client/model/Deserialize.h"

namespace Velmora::Services {
namespace {

using namespace GameServer;
using namespace testing;

class Catalogue : public BackendTest {
protected:
    Catalogue() {
        Start();
        ann = LogIn("ann");
        bob = LogIn("bob");
    }
    template <class Call, class... Args>
    auto Do(const Call& call, Args&&... args) {
        return Await(call(client, std::forward<Args>(args)...));
    }
    Session ann, bob;
};

TEST_F(Catalogue, Accounts) {
    using namespace GameServerMethodExecutor;
    using namespace GameServerAccountExtensions;
    EmailAuthInfo email{"ann@test", "word"};
    Do(LinkEmailAsync, ann, email, LinkRequest{.sync = false});
    EXPECT_EQ(Session(Do(AuthenticateEmailAsync, email).token, "", false).userId, ann.userId);
    EXPECT_THROW(Do(AuthenticateEmailAsync, EmailAuthInfo{"ann@test", "guess"}), ApiResponseException);
    EXPECT_TRUE(Do(AuthenticateGameCenterAsync, GameCenterAuthInfo{"b", "p", "u", "s", "g", "1"}).created);
    EXPECT_TRUE(Do(AuthenticateSteamAsync, SteamAuthInfo{"t"}, AuthenticateRequest{.sync = true}).created);
    EXPECT_TRUE(Do(AuthenticateCustomAsync, CustomAuthInfo{"c", {{"a", "b"}}}).created);
    constexpr IdentityOperation<AuthenticateRequest, FacebookInstantGameAuthInfo> AuthenticateInstantGame;
    EXPECT_TRUE(Do(AuthenticateInstantGame, FacebookInstantGameAuthInfo{"i"}).created);
    Do(UnlinkEmailAsync, ann, email);

    Session refreshed = Await(client.SessionRefreshAsync(ann, {{"k", "v"}}));
    EXPECT_EQ(refreshed.vars["k"], "v");
    EXPECT_NE(refreshed.authToken, ann.authToken);
    EXPECT_NE(refreshed.refreshToken, ann.refreshToken);
    Session forced = Await(GameServerAuthExtensions::ForceLinkAsync(client, ann, "custom", "c"));
    EXPECT_EQ(forced.userId, ann.userId);
    Do(SessionLogoutAsync, LogoutRequest{.requestBody = {forced.refreshToken, forced.authToken}});
    EXPECT_THROW(Do(GetAccountAsync, forced), ApiResponseException);

    EXPECT_EQ(Await(GetUserAsync(client, ann, bob.userId))->username, bob.username);
    EXPECT_FALSE(Await(GetUserAsync(client, ann, "nobody")));
    Do(UpdateAccountAsync, ann, UpdateCurrentAccountRequest{.requestBody = {.location = "here"}});
    Do(UpdateUserRatingAsync, ann, UpdateCurrentUserRatingRequest{.requestBody = {7}});
    Do(WriteUserMetadataAsync, ann, WriteUserMetadataRequest{.metadata = R"({"a":1,"b":2})"});
    EXPECT_EQ(Do(MergeUserMetadataAsync, ann, MergeUserMetadataRequest{.metadata = R"({"b":null,"c":3})"}),
              R"({"a":1,"c":3})");
    auto account = Do(GetAccountExAsync, ann);
    EXPECT_EQ(account.user->location, "here");
    EXPECT_EQ((account.user->GetDeserializedMetadata<std::map<std::string, int>>()->at("c")), 3);
    EXPECT_EQ(account.user->rating, 7);
    EXPECT_EQ(account.devices.at(0).id, "ann");
    EXPECT_FALSE(Do(GetUserPurchaseDataAsync, ann).lastTime) << "the earliest date means never";
    EXPECT_EQ(Do(GetUserResourceTradeInfoAsync, ann).maxTrades, 10);
    Do(BlockUsersAsync, ann, BlockUsersRequest{.requestBody = {.ids = {bob.userId}}});
    EXPECT_THAT(Do(GetBlockedUserIdsAsync, ann), ElementsAre(bob.userId));
    Do(UnblockUsersAsync, ann, UnblockUsersRequest{.requestBody = {.usernames = {bob.username}}});
    EXPECT_THAT(Do(GetBlockedUserIdsAsync, ann), IsEmpty());

    CustomHttpSessionRequest<> custom{.query = {{"ids", bob.userId}}};
    custom.customMethod = "GET";
    custom.customPath = "v2/user/";
    Do(GameServerCommonExtensions::CustomRequestAsync<>, ann, custom);
    EXPECT_TRUE(Engine::FindHeader(server.TakeRequests().back().headers, "Request-Type3"));
    Do(DeleteAccountAsync, ann);
    EXPECT_THROW(Do(GetAccountAsync, ann), ApiResponseException);
}

TEST_F(Catalogue, StorageAndLeaderboards) {
    using namespace GameServerMethodExecutor;
    Await(client.WriteStorageObjectsAsync(
        ann, {{.collection = "c", .key = "a", .value = "{}", .permissionRead = 2},
              {.collection = "c", .key = "b", .value = "{}"}}));
    EXPECT_EQ(Do(ListUsersStorageObjectsAsync, bob,
                 GetUsersStorageCollectionRequest{.collection = "c", .userId = ann.userId, .limit = 5})
                  .objects.size(),
              1u);
    auto page = Do(GameServerListStorageObjectsAsync, ann,
                   GetStorageCollectionRequest{.collection = "c", .limit = 1});
    EXPECT_EQ(Do(GameServerListStorageObjectsAsync, ann,
                 GetStorageCollectionRequest{.collection = "c", .cursor = page.cursor})
                  .objects.at(0)
                  .key,
              "b");
    EXPECT_EQ(Do(GameServerStorageExtensions::GetStorageKeysAmountAsync, ann).amount, 2);
    EXPECT_EQ(Do(GameServerStorageExtensions::ListUsersStorageDeclarationsAsync, ann,
                 GetUserStorageDeclarationsRequest{.requestBody = {.limit = 5}})
                  .declarations.size(),
              2u);
    auto remove = [&](Text version) {
        Do(DeleteStorageObjectsAsync, ann,
           DeleteStorageObjectsRequest{
               .requestBody = {{{.collection = "c", .key = "a", .version = std::move(version)}}}});
    };
    EXPECT_THROW(remove("older"), ApiResponseException);
    remove({});

    using namespace GameServerLeaderboardsExtensions;
    for (auto* player : {&ann, &bob}) {
        Do(JoinLeaderboardAsync, *player,
           JoinLeaderboardRequest{.leaderboardName = "weekly", .customBodyJson = R"({"x":1})"});
        Await(client.WriteLeaderboardRecordAsync(*player, "weekly", 5, 1, ApiOperator::SET));
    }
    EXPECT_EQ(
        Do(ListLeaderboardRecordsAsync, ann,
           GetLeaderboardRecordsRequest{.leaderboardId = "weekly", .ownerIDs = {bob.userId}, .limit = 1})
            .ownerRecords.size(),
        1u);
    EXPECT_EQ(Do(ListLeaderboardStatesAsync, ann).at("weekly").participate, true);
    server.MoveClock(7 * 86400);
    EXPECT_EQ(Do(ListLeaderboardLastRotationRecordsAsync, ann,
                 GetLeaderboardRecordsLastHistoryRequest{.leaderboardId = "weekly"})
                  .records.size(),
              2u);
    Await(GameServerMailExtensions::ReadLetterAsync(client, ann, "nothing that is there"));
    Do(GameServerMailExtensions::ResetDevLettersAsync, ann);
}

TEST_F(Catalogue, FriendsAndChat) {
    using namespace GameServerMethodExecutor;
    Do(AddFriendsAsync, ann, AddFriendsRequest{.usernames = {bob.username}});
    Do(AddFriendsAsync, bob, AddFriendsRequest{.ids = {ann.userId}});
    EXPECT_EQ(Do(ListFriendsAsync, ann, GetFriendsRequest{.state = 0, .limit = 10}).friends.at(0).user->id,
              bob.userId);
    auto notifications = Do(ListNotificationsAsync, bob, GetNotificationsRequest{.limit = 10}).notifications;
    Do(DeleteNotificationsAsync, bob, DeleteNotificationsRequest{.ids = {notifications.at(0).id}});
    EXPECT_THAT(Do(ListNotificationsAsync, bob).notifications, IsEmpty());
    Do(DeleteFriendsAsync, ann, DeleteFriendsRequest{.ids = {bob.userId}});
    Do(BlockFriendsAsync, ann, BlockFriendsRequest{.ids = {bob.userId}});

    using namespace GameServerChannelsExtensions;
    std::string channel =
        Do(BuildChannelAsync, ann, BuildChannelRequest{.requestBody = {bob.userId, 2}}).channelId;
    EXPECT_THAT(Do(GameServerListChannelMessagesAsync, bob,
                   GetChannelMessagesRequest{.channelId = channel, .limit = 5, .forward = true})
                    .messages,
                IsEmpty());
    EXPECT_THROW(Do(RemoveChannelMessageAsync, ann,
                    DeleteChannelMessageRequest{.channelId = channel, .requestBody = {"m", true}}),
                 ApiResponseException);
}

TEST_F(Catalogue, Groups) {
    using namespace GameServerGroupsExtentions;
    using namespace GameServerMethodExecutor;
    GroupFiltersModifier filters;
    filters.SetFilter(3);
    auto group = Await(CreateGroupExclusivelyAsync(
        client, ann, {.requestBody = {.name = "Moles", .filters = filters.GetFilters()}}));
    EXPECT_EQ(group.maxCount, 100);
    EXPECT_EQ(group.filters->filter, 3);
    std::string id = group.id;
    auto search = [&](int least) {
        GroupFiltersQuery wanted;
        wanted.SetFilter(ComparisonOperation::GreaterOrEqual, least);
        return Do(ListGroupsExAsync, bob, GetGroupsRequest{.open = true, .filters = wanted.Filters()})
            .groups.size();
    };
    EXPECT_EQ(search(3), 1u);
    EXPECT_EQ(search(4), 0u);
    EXPECT_EQ(
        Do(ListAcceptableGroupsAsync, bob, GetSuitableGroupsRequest{.langTags = {"en", "de"}}).groups.size(),
        1u);

    Do(JoinGroupExclusivelyAsync, bob, JoinGroupExclusiveRequest{.id = id});
    EXPECT_THROW(Await(CreateGroupExclusivelyAsync(client, bob, {.requestBody = {.name = "Voles"}})),
                 ApiResponseException);
    EXPECT_THROW(Await(AddGroupUserExclusivelyAsync(client, ann, id, bob.userId)), Exceptions::VMRException)
        << "a player who is in a group already stays there";
    Do(PromoteGroupUsersAsync, ann,
       PromoteGroupUsersRequest{.id = id, .requestBody = {Model::GroupUserState::Admin, {bob.userId}}});
    EXPECT_EQ(Do(ListGroupUsersExAsync, ann, GetGroupUsersRequest{.id = id, .onlyMembers = true, .limit = 10})
                  .groupUsers.at(1)
                  .state,
              Model::GroupUserState::Admin);
    Do(DemoteGroupUsersAsync, ann,
       DemoteGroupUsersRequest{.id = id, .requestBody = {Model::GroupUserState::Member, {bob.userId}}});
    Do(UpdateGroupExperienceAsync, bob, UpdateGroupExperienceRequest{.id = id, .requestBody = {1500}});
    filters.ResetFilter();
    auto changed = Do(UpdateGroupExAsync, ann,
                      UpdateGroupExRequest{.id = id,
                                           .requestBody = {.description = "diggers",
                                                           .filters = filters.GetFilters(),
                                                           .removeFilters = filters.GetRemovedFilters()}});
    EXPECT_EQ(changed.level, 2);
    EXPECT_TRUE(GroupFiltersExtensions::IsEmpty(changed.filters));
    Do(WriteGroupMetadataAsync, ann,
       WriteGroupMetadataRequest{.id = id, .requestBody = {Engine::JsonValue::Parse(R"({"m":1})")}});
    EXPECT_EQ(
        Do(ListUserGroupsExAsync, bob, GetUserGroupsRequest{.id = bob.userId}).groups.at(0).group->metadata,
        R"({"m":1})");
    EXPECT_THAT(
        Do(GameServerListChannelMessagesAsync, bob, GetChannelMessagesRequest{.channelId = "group." + id})
            .messages,
        SizeIs(Ge(5u)));

    using namespace GameServerResourceRequestsExtensions;
    auto giveaway = Do(CreateGiveawayAsync, ann,
                       CreateGiveawayRequest{.groupId = id, .requestBody = {.reward = "{}", .itemCount = 1}});
    EXPECT_EQ(Do(GetGroupGiveawaysAsync, bob, GetGroupGiveawaysRequest{.groupId = id}).size(), 1u);
    Do(ClaimGiveawayAsync, bob,
       ClaimGiveawayRequest{.groupId = id, .requestBody = {giveaway.messageId, ann.userId}});
    EXPECT_THAT(Do(GetGroupGiveawaysAsync, bob, GetGroupGiveawaysRequest{.groupId = id}), IsEmpty());
    EXPECT_FALSE(Do(GetResourceRequestAsync, bob)) << "nothing was asked for";
    Do(CreateResourceRequestAsync, bob, CreateResourceReqRequest{.requestBody = {"group." + id, "lives"}});
    EXPECT_EQ(Do(GetGroupResourceRequestsAsync, ann, GetGroupResourceReqRequest{.groupId = id}).at(0).userId,
              bob.userId);
    auto help = Await(
        SendRequestedResourceAsync(client, ann, {.requestBody = {"group." + id, "lives", 7, bob.userId}}));
    EXPECT_EQ(help.amount, 5);
    EXPECT_EQ(help.returnedAmount, 2);
    EXPECT_EQ(Await(CloseResourceRequestAsync(client, bob))->details->amount, 5);

    Do(TransferSuperadminRightsAsync, ann,
       TransferSuperadminRightsRequest{.id = id, .requestBody = {bob.userId}});
    Do(KickGroupUsersExAsync, bob,
       KickGroupUsersRequest{.id = id, .userIds = {ann.userId}, .withMoreInfo = true});
    std::string other =
        Do(GameServerCreateGroupAsync, ann, GameServerCreateGroupRequest{.requestBody = {.name = "Badgers"}})
            .id;
    Do(LeaveGroupExclusiveAsync, bob, LeaveGroupExclusiveRequest{.requestBody = {id}});
    Do(ChangeUserGroupAsync, bob, ChangeUserGroupRequest{.requestBody = {other}});
    Do(LeaveGroupAsync, bob, LeaveGroupRequest{.groupId = other});
    Do(GameServerUpdateGroupAsync, ann,
       GameServerUpdateGroupRequest{.id = other, .requestBody = {.open = true}});
    Do(JoinGroupAsync, bob, JoinGroupRequest{.id = other});
    Do(GameServerPromoteGroupUsersAsync, ann,
       GameServerPromoteGroupUsersRequest{.id = other, .userIds = {bob.userId}});
    Do(GameServerDemoteGroupUsersAsync, ann,
       GameServerDemoteGroupUsersRequest{.id = other, .userIds = {bob.userId}});
    Do(GameServerKickGroupUsersAsync, ann,
       GameServerKickGroupUsersRequest{.id = other, .userIds = {bob.userId}});
    Do(AddGroupUsersAsync, ann, AddGroupUsersRequest{.id = other, .users = {bob.userId}});
    Do(BanGroupUsersAsync, ann, BanGroupUsersRequest{.id = other, .users = {bob.userId}});
    EXPECT_EQ(Do(GameServerListGroupUsersAsync, ann,
                 GameServerGetGroupUsersRequest{.id = other, .state = 4, .limit = 5})
                  .groupUsers.size(),
              1u);
    EXPECT_EQ(Do(GameServerListUserGroupsAsync, ann, GameServerGetUserGroupsRequest{.id = ann.userId})
                  .groups.size(),
              1u);
    EXPECT_EQ(Do(GameServerListGroupsAsync, ann, GameServerGetGroupsRequest{.name = "Badgers"}).groups.size(),
              1u);
    Do(DeleteGroupAsync, ann, DeleteGroupRequest{.groupId = other});
}

TEST_F(Catalogue, LiveContent) {
    using namespace GameServerOffersExtensions;
    using namespace GameServerCommonExtensions;
    using namespace GameServerResourceRequestsExtensions;
    StandIns::LocalServerSettings rich = settings;
    rich.configurations = {
        {"offers", R"([{"id":"o","version":2,"start":0,"duration":90},{"id":"p","version":3,"start":-1}])"},
        {"trades", R"([{"from_entity":1,"from_quantity":2,"to_entity":3,"to_quantity":4,"type":0}])"},
        {"lives_config", R"({"requestTimeLimit":60,"resources":{"lives":{"maxCount":5}}})"}};
    StandIns::LocalServer other(rich);
    VelmoraServices::Instance().Shutdown();
    Engine::LocalNetwork road([&](const auto& request) { return other.Handle(request); });
    VelmoraServices::Instance().Initialize({.appKey = rich.appKey, .deviceId = "d", .network = &road});
    ann = LogIn("ann");

    auto offers = Do(FetchOffersAsync, ann, GenerateOffersRequest{.versions = {1, 2}, .deviceId = "d"});
    ASSERT_EQ(offers.items.size(), 1u);
    EXPECT_EQ(offers.items[0].startAt, Engine::DateTime(1970, 1, 1));
    EXPECT_EQ(offers.items[0].hash->size(), 32u);
    EXPECT_THROW(Do(FetchOffersAsync, ann, GenerateOffersRequest{.versions = {3}}), Engine::JsonError)
        << "no date is before 1970";
    EXPECT_THAT(Do(FetchEventsAsync, ann, GenerateEventsRequest{.versions = {1}, .abGroup = "a"}).items,
                IsEmpty());
    Do(ResetDevOffersAsync, ann);
    Do(ResetUserEventsAsync, ann);
    EXPECT_EQ(Do(TradeResourceAsync, ann, TradeResourceRequest{.requestBody = {1, 2, 0}}).wantedItemCount, 4);
    Do(TradeResourceResetLimitAsync, ann);
    EXPECT_EQ(Do(GetResourceTradesConfigAsync, ann).trades.size(), 1u);
    EXPECT_EQ(Do(GetServerInfoAsync).goVersion, "1.0");
    EXPECT_EQ(
        Do(GetServiceHostAsync, ann, GetServiceHostRequest{.serviceName = "battler", .battlerNum = 4}).port,
        443);
    EXPECT_THAT(Do(GetGroupLevelConfigAsync, ann).levelRequirements, IsEmpty());
    EXPECT_EQ(Await(GetResourceRequestConfigAsync(client)).resources.at("lives").maxCount, 5);
    VelmoraServices::Instance().Shutdown();
}

}  // namespace
}  // namespace Velmora::Services

// What goes over the wire where it is easily got wrong: what is left out, what is sent although it is empty,
// in which order, and which fault is told first.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/base/VMRUtil.h"
#include "quarrow/backend_client/requests/AccountRequests.h"
#include "quarrow/backend_client/requests/AuthenticationRequests.h"
#include "quarrow/backend_client/requests/DescribeRequest.h"
#include "quarrow/backend_client/requests/GroupRequests.h"
#include "quarrow/backend_client/requests/LeaderboardRequests.h"
#include "quarrow/backend_client/requests/LiveContentRequests.h"
#include "quarrow/backend_client/requests/MailRequests.h"
#include "quarrow/backend_client/requests/SocialRequests.h"

namespace Velmora::Services::Requests::Http {
namespace {

class Requests : public testing::Test {
protected:
    Requests() { VelmoraAppInfo::Instance().SetAppInfo({.appKey = "app"}); }
    ~Requests() override { VelmoraAppInfo::Instance().SetAppInfo({}); }

    // "VERB target body"
    template <class R>
    std::string Wire(R request) {
        request.serverInfo = ServerCredentials{"https", "h", 1, "key"};
        HttpRequestMessage message = HttpRequestParser::ParseRequest(request, DescriptionOf<R>());
        return fmt::format("{} {} {}", message.method, message.requestUri.substr(std::strlen("https://h:1")),
                           message.body.value_or("-"));
    }
    template <class R>
    std::string Fault(const R& request) {
        try {
            DescriptionOf<R>().Validate(request);
        } catch (const Exceptions::ArgumentException& error) {
            return error.what();
        }
        return "none";
    }
};

TEST_F(Requests, LeaveOutWhatIsMissingAndSendWhatIsEmpty) {
    EXPECT_EQ(Wire(AuthenticateRequest{
                  .authInfo = FacebookInstantGameAuthInfo{"i"}, .create = false, .username = ""}),
              R"(POST /v2/account/authenticate/facebookinstantgame?create=false {"signed_player_info":"i"})");
    EXPECT_EQ(Wire(RefreshSessionRequest{.requestBody = {.token = "t"}}),
              R"(POST /v2/account/session/refresh {"AuthenticationType":0,"token":"t"})");
    EXPECT_EQ(Wire(UpdateCurrentAccountExRequest{.requestBody = {.displayName = "", .rating = 0}}),
              R"(PUT /api/app/v1/user/profile {"display_name":"","rating":0})");
    EXPECT_EQ(
        Wire(WriteLeaderboardRecordRequest{.leaderboardId = "l",
                                           .update = {.updateType = Model::LeaderboardRecordUpdateType::SET,
                                                      .score = "1500",
                                                      .subscore = "7"}}),
        R"(POST /v2/leaderboard/l {"operator":"SET","score":"1500","subscore":"7"})");
    EXPECT_EQ(Wire(JoinLeaderboardRequest{.leaderboardName = "l"}), "POST /api/app/v1/leaderboards/l/join -");
    EXPECT_EQ(Wire(ClaimLettersRequest()), R"(PUT /api/app/v1/mails/claimed {"ids":[]})");
    EXPECT_EQ(Wire(GetFriendsRequest()), "GET /v2/friend?limit=0 -");
    EXPECT_EQ(Wire(DeleteChannelMessageRequest{.channelId = "2...c", .requestBody = {"m"}}),
              R"(DELETE /api/app/v1/channel/2...c/message {"message_id":"m"})");
    EXPECT_EQ(Wire(CreateGiveawayRequest{.groupId = "g", .requestBody = {.reward = "{}", .itemCount = 1}}),
              R"(POST /api/app/v1/groups/g/giveaways_resources/give {"reward":"{}","item_count":1})");
    EXPECT_EQ(Wire(GenerateOffersRequest{.versions = {2, 3}, .deviceId = "d", .idfa = "a&b"}),
              "GET /api/app/v1/offers/generate?version=2&version=3&deviceId=d&idfa=a%26b -");
}

TEST_F(Requests, DescribeGroups) {
    EXPECT_EQ(Wire(CreateGroupRequest{
                  .requestBody = {.name = "Moles", .metadata = VMRUtil::ConvertToJObject(R"({"m": null})")}}),
              R"(POST /api/app/v1/groups {"name":"Moles","max_count":100,"metadata":{"m":null}})");
    EXPECT_EQ(Wire(UpdateGroupExRequest{
                  .id = "a b", .requestBody = {.name = "x", .metadata = VMRUtil::ConvertToJObject(" ")}}),
              R"(PUT /api/app/v1/groups/a%20b {"name":"x"})");
    EXPECT_THROW(VMRUtil::ConvertToJObject("[1]"), Exceptions::VMRException);
    EXPECT_EQ(Wire(AddGroupUsersExclusiveRequest{.id = "g"}),
              R"(POST /api/app/v1/groups/g/add {"user_ids":[]})");
    EXPECT_EQ(Wire(GetGroupUsersRequest{.id = "g"}),
              "GET /api/app/v1/groups/g/list?only_members=false&limit=0 -");
    EXPECT_EQ(Wire(PromoteGroupUsersRequest{.id = "g",
                                            .requestBody = {Model::GroupUserState::Admin, {"a", "b", "a"}}}),
              R"(POST /api/app/v1/groups/g/promote {"state":1,"user_ids":["a","b"]})");
    EXPECT_EQ(Wire(GameServerPromoteGroupUsersRequest{.id = "g", .userIds = {"a", "b", "a"}}),
              "POST /v2/group/g/promote?user_ids=a&user_ids=b -");
    EXPECT_EQ(Wire(GetGroupsRequest{.open = true,
                                    .filters = {{1, ComparisonOperation::Less, Engine::JsonValue::Parse("2")},
                                                {3, ComparisonOperation::Equal, {}}},
                                    .groupIds = {"g"}}),
              "GET /api/app/v1/groups?open=true"
              "&filter_fields=%7B%22field%22%3A1%2C%22comparison%22%3A6%2C%22value%22%3A2%7D"
              "&filter_fields=%7B%22field%22%3A3%2C%22comparison%22%3A1%2C%22value%22%3Anull%7D"
              "&group_ids=g -");
}

TEST_F(Requests, NameTheFirstFault) {
    EXPECT_EQ(Fault(TransferSuperadminRightsRequest()), "Id");
    EXPECT_EQ(Fault(TransferSuperadminRightsRequest{.id = "g"}), "UserId");
    EXPECT_EQ(Fault(ClaimGiveawayRequest()), "MessageId");
    EXPECT_EQ(Fault(FulfillResourceReqRequest()), "ChannelId");
    EXPECT_EQ(Fault(FulfillResourceReqRequest{.requestBody = {"c", "k", 0, "u"}}), "Amount");
    EXPECT_EQ(Fault(GetServiceHostRequest()), "ServiceName cannot be null or empty.");
    EXPECT_EQ(Fault(GetGroupGiveawaysRequest()), "none") << "an empty group is the server's business";
}

}  // namespace
}  // namespace Velmora::Services::Requests::Http

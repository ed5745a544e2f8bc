#include <gtest/gtest.h>

#include "quarrow/backend_client/model/Channel.h"
#include "quarrow/backend_client/model/Deserialize.h"
#include "quarrow/backend_client/model/Mail.h"

namespace Velmora::Services::Model {
namespace {

using Numbers = std::map<std::string, int>;

TEST(Records, ReadTheJsonThatTheyCarry) {
    Group group;
    EXPECT_FALSE(group.GetDeserializedMetadata<Numbers>());
    group.metadata = "null";
    EXPECT_FALSE(group.GetDeserializedMetadata<Numbers>());
    group.metadata = R"({"a":5})";
    EXPECT_EQ(group.GetDeserializedMetadata<Numbers>(), (Numbers{{"a", 5}}));
    group.metadata = R"({"a":"many"})";
    EXPECT_THROW(group.GetDeserializedMetadata<Numbers>(), Engine::JsonError);

    auto letter = Engine::FromJson<MailLetter>(R"({"attachment":{"b":7}})");
    EXPECT_EQ(letter.GetDeserializedAttachment<Numbers>(), (Numbers{{"b", 7}}));
    EXPECT_FALSE(letter.GetDeserializedMetadata<Numbers>());
}

TEST(Records, DescribeThemselves) {
    MailLetter letter;
    EXPECT_EQ(letter.TrackingPayload(), "");
    letter.extra = MailLetterExtra{.mailTemplateId = "t", .userId = "u", .mailId = "m"};
    EXPECT_EQ(letter.TrackingPayload(), R"({"mail_id":"t","uid":"u","name":null,"id":"m"})");

    GetGroupUsersResult members{.cursor = "c", .groupUsers = {{.state = GroupUserState::Admin}, {}}};
    members.groupUsers[0].user = User{.displayName = "Ann", .edgeCount = 2, .id = "a", .online = true};
    EXPECT_EQ(
        members.ToString(),
        "Cursor: c, GroupUsers: [State: 1, User: AppleId: , AvatarUrl: , CreateTime: , DisplayName: Ann, "
        "EdgeCount: 2, FacebookId: , FacebookInstantGameId: , GamecenterId: , GoogleId: , Id: a, "
        "LangTag: , Location: , Metadata: , Online: True, SteamId: , Timezone: , UpdateTime: , "
        "Username: , , , State: 0, User: , ], ");
}

}  // namespace
}  // namespace Velmora::Services::Model

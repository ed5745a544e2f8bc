// Records as texts, for logs.
#include "engine/json/Json.h"
#include "quarrow/backend_client/model/Group.h"
#include "quarrow/backend_client/model/Mail.h"

namespace Velmora::Services::Model {

std::string MailLetter::TrackingPayload() const {
    return extra ? Engine::ToJson(*extra, Engine::JsonStyle::Plain) : "";
}

std::string User::ToString() const {
    std::string text;
    auto add = [&](std::string_view name, std::string_view value) {
        text.append(name).append(": ").append(value).append(", ");
    };
    add("AppleId", appleId);
    add("AvatarUrl", avatarUrl.value_or(""));
    add("CreateTime", createTime);
    add("DisplayName", displayName.value_or(""));
    add("EdgeCount", std::to_string(edgeCount));
    add("FacebookId", facebookId);
    add("FacebookInstantGameId", facebookInstantGameId);
    add("GamecenterId", gameCenterId);
    add("GoogleId", googleId);
    add("Id", id);
    add("LangTag", langTag);
    add("Location", location);
    add("Metadata", metadata.value_or(""));
    add("Online", online ? "True" : "False");
    add("SteamId", steamId);
    add("Timezone", timezone);
    add("UpdateTime", updateTime);
    add("Username", username);
    return text;
}

std::string GroupUser::ToString() const {
    return fmt::format("State: {}, User: {}, ", static_cast<int>(state), user ? user->ToString() : "");
}

std::string GetGroupUsersResult::ToString() const {
    std::vector<std::string> users;
    for (const GroupUser& user : groupUsers) users.push_back(user.ToString());
    return fmt::format("Cursor: {}, GroupUsers: [{}], ", cursor, fmt::join(users, ", "));
}

}  // namespace Velmora::Services::Model

// What travels over the realtime socket: chat channels with their people, and the news that the server sends
// as chat messages with a code of their own.
#pragma once

#include "engine/base/Enum.h"
#include "quarrow/backend_client/model/Group.h"

namespace Velmora::Services::Model {

// The numbering is explicit and starts at 1, so 0 names no kind of channel. A plain integer that
// still holds its default, such as BuildChannelResult::channelType, therefore matches no
// enumerator when it is cast to this type.
ENGINE_ENUM(ChannelType, int32_t, Room = 1, DirectMessage = 2, Group = 3);

// Used both for lists of people and for the single `self` of a channel. The session id stands
// beside the user id, so two entries with the same userId can still differ by session; compare
// both when an entry from a leave has to be found among the present ones.
struct UserPresence {
    bool persistence = false;
    std::string sessionId;
    std::string status;
    std::string username;
    std::string userId;

    // Each pair ties a JSON key to a member. The member can be renamed freely, but changing the
    // text changes what is read and written on the wire. The pairs use member pointers, so no
    // object is needed to obtain them.
    static constexpr auto Fields() {
        return FieldList(Field("persistence", &UserPresence::persistence),
                         Field("session_id", &UserPresence::sessionId),
                         Field("status", &UserPresence::status), Field("username", &UserPresence::username),
                         Field("user_id", &UserPresence::userId));
    }
};

// The state of a channel as one whole: the people in it and, apart from them, the presence of this
// session. Later changes come as ChannelPresenceEvent, whose channelId corresponds to `id` here
// although the JSON keys differ ("channel_id" and "id").
struct ChannelInfo {
    std::string id;
    std::vector<UserPresence> presences;
    UserPresence self;
    // The room, the group and the pair of users are plain texts, so one that the server leaves out
    // is empty rather than missing. Test them with empty() before use.
    std::string roomName;
    std::string groupId;
    std::string userIdOne;
    std::string userIdTwo;

    static constexpr auto Fields() {
        return FieldList(Field("id", &ChannelInfo::id), Field("presences", &ChannelInfo::presences),
                         Field("self", &ChannelInfo::self), Field("room_name", &ChannelInfo::roomName),
                         Field("group_id", &ChannelInfo::groupId),
                         Field("user_id_one", &ChannelInfo::userIdOne),
                         Field("user_id_two", &ChannelInfo::userIdTwo));
    }
};

// Has the ids and times of a message but not its content, unlike ChannelMessage. Code that shows
// the message after sending it has to keep the content itself and take messageId from here.
struct ChannelMessageAcknowledgement {
    std::string channelId;
    int32_t code = 0;
    // Both times stay as the server wrote them, unlike the dates elsewhere that are read into
    // Engine::DateTime; parse them before doing arithmetic.
    std::string createTime;
    std::string messageId;
    bool persistent = false;
    std::string updateTime;
    std::string username;
    std::string roomName;
    std::string groupId;
    std::string userIdOne;
    std::string userIdTwo;

    static constexpr auto Fields() {
        return FieldList(Field("channel_id", &ChannelMessageAcknowledgement::channelId),
                         Field("code", &ChannelMessageAcknowledgement::code),
                         Field("create_time", &ChannelMessageAcknowledgement::createTime),
                         Field("message_id", &ChannelMessageAcknowledgement::messageId),
                         Field("persistent", &ChannelMessageAcknowledgement::persistent),
                         Field("update_time", &ChannelMessageAcknowledgement::updateTime),
                         Field("username", &ChannelMessageAcknowledgement::username),
                         Field("room_name", &ChannelMessageAcknowledgement::roomName),
                         Field("group_id", &ChannelMessageAcknowledgement::groupId),
                         Field("user_id_one", &ChannelMessageAcknowledgement::userIdOne),
                         Field("user_id_two", &ChannelMessageAcknowledgement::userIdTwo));
    }
};

// Holds only the changes, not everyone present: apply `joins` and `leaves` to the list kept from
// ChannelInfo::presences instead of replacing that list. Either vector may be empty.
struct ChannelPresenceEvent {
    std::string channelId;
    std::vector<UserPresence> joins;
    std::vector<UserPresence> leaves;
    std::string roomName;
    std::string groupId;
    std::string userIdOne;
    std::string userIdTwo;

    static constexpr auto Fields() {
        return FieldList(Field("channel_id", &ChannelPresenceEvent::channelId),
                         Field("joins", &ChannelPresenceEvent::joins),
                         Field("leaves", &ChannelPresenceEvent::leaves),
                         Field("room_name", &ChannelPresenceEvent::roomName),
                         Field("group_id", &ChannelPresenceEvent::groupId),
                         Field("user_id_one", &ChannelPresenceEvent::userIdOne),
                         Field("user_id_two", &ChannelPresenceEvent::userIdTwo));
    }
};

// The change and the rating are read as two separate numbers, and nothing here works out one from
// the other. The delta is signed, so it can express a loss.
struct GroupRatingUpdate {
    int64_t delta = 0;
    int64_t rating = 0;

    static constexpr auto Fields() {
        return FieldList(Field("delta", &GroupRatingUpdate::delta),
                         Field("rating", &GroupRatingUpdate::rating));
    }
};

// Uses the same three keys as GroupLevelRequirement in Group.h. The size limit is "max_size" here,
// while the Group record has its limit under "max_count", so the two cannot share a field list.
struct GroupExperienceUpdate {
    int64_t level = 0;
    int64_t experience = 0;
    int64_t maxGroupSize = 0;

    static constexpr auto Fields() {
        return FieldList(Field("level", &GroupExperienceUpdate::level),
                         Field("exp", &GroupExperienceUpdate::experience),
                         Field("max_size", &GroupExperienceUpdate::maxGroupSize));
    }
};

struct ResourceGiveawayUpdate {
    int64_t code = 0;
    std::string sender;
    // The reward is JSON inside a JSON string, so it is decoded twice: reading this record removes
    // the outer quoting, and GetDeserializedReward then parses the text that is left.
    std::string rewardJson;  // JSON text
    int64_t itemCount = 0;
    int64_t maxCount = 0;
    std::vector<GiveawayWinner> winners;

    // Parses the text again on each call, so keep the result if it is needed more than once. T has
    // to match what the text holds, or the call throws.
    template <class T>
    std::optional<T> GetDeserializedReward(const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(rewardJson, style);
    }

    static constexpr auto Fields() {
        return FieldList(Field("code", &ResourceGiveawayUpdate::code),
                         Field("sender", &ResourceGiveawayUpdate::sender),
                         Field("reward", &ResourceGiveawayUpdate::rewardJson),
                         Field("itemCount", &ResourceGiveawayUpdate::itemCount),
                         Field("maxCount", &ResourceGiveawayUpdate::maxCount),
                         Field("winners", &ResourceGiveawayUpdate::winners));
    }
};

struct UserOnlineStatusUpdate {
    bool isOnline = false;
    // Read in the engine's usual date format, since no converter is named in Fields(). It is empty
    // when the server sends null, so check it before use.
    std::optional<Engine::DateTime> lastOnline;

    static constexpr auto Fields() {
        return FieldList(Field("online", &UserOnlineStatusUpdate::isOnline),
                         Field("last_online", &UserOnlineStatusUpdate::lastOnline));
    }
};

// Both counters travel in one message, hence the "group_" and "user_" prefixes. Group and
// GroupUser each have a counter of their own under the unprefixed key
// "resource_request_help_times".
struct ResourceRequestHelpUpdate {
    int64_t groupResourceRequestHelpTimes = 0;
    int64_t userResourceRequestHelpTimes = 0;

    static constexpr auto Fields() {
        return FieldList(Field("group_resource_request_help_times",
                               &ResourceRequestHelpUpdate::groupResourceRequestHelpTimes),
                         Field("user_resource_request_help_times",
                               &ResourceRequestHelpUpdate::userResourceRequestHelpTimes));
    }
};

}  // namespace Velmora::Services::Model

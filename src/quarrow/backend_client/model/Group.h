// Groups of players with their chat, and live content: offers, events, giveaways, requests for help and
// trades.
#pragma once

#include "engine/base/Enum.h"
#include "engine/json/JsonWriter.h"
#include "quarrow/backend_client/model/Account.h"

namespace Velmora::Services::Model {

// A date as whole seconds since 1970; a negative number is an error.
struct UnixSecondsConverter {
    // Writes null for an empty date, so the key itself stays in the JSON.
    static void Write(Engine::JsonWriter& writer, const std::optional<Engine::DateTime>& date);
    // Works on an optional, so null clears the date instead of failing. A negative number throws,
    // which ends the reading of the whole record around it. For example, 86400 gives 2 January
    // 1970, 00:00 UTC.
    static void Read(std::optional<Engine::DateTime>& date, Engine::JsonNode node);
};

// The JSON key is the text "1", not a position in an array. An empty filter is left out when
// written, giving {} rather than {"1":null}.
struct GroupFilterList {
    std::optional<int32_t> filter;

    static constexpr auto Fields() {
        return FieldList(Field("1", &GroupFilterList::filter, Engine::LeaveOutNull));
    }
};

// Times are kept as the server's text here. Whether the group has room shows from edgeCount
// against maxCount; nothing in this record compares them.
struct Group {
    std::string avatarUrl;
    std::string createTime;
    std::string creatorId;
    std::string description;
    int32_t edgeCount = 0;  // number of members
    std::string id;
    std::string langTag;
    int32_t maxCount = 0;
    Text metadata;  // JSON text
    std::string name;
    bool open = false;  // anyone may join
    std::string updateTime;
    // Absence has two levels: the list itself may be missing, and a list that is there may hold no
    // filter. Check both before reading the number.
    std::optional<GroupFilterList> filters;
    int64_t rating = 0;
    int64_t experience = 0;
    int64_t level = 0;
    int64_t resourceRequestHelpTimes = 0;

    // The metadata is a `Text`, so Deserialize first checks whether it is there at all and returns
    // nothing if not; only then is the text parsed as T.
    template <class T>
    std::optional<T> GetDeserializedMetadata(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(metadata, style);
    }

    static constexpr auto Fields() {
        return FieldList(Field("avatar_url", &Group::avatarUrl), Field("create_time", &Group::createTime),
                         Field("creator_id", &Group::creatorId), Field("description", &Group::description),
                         Field("edge_count", &Group::edgeCount), Field("id", &Group::id),
                         Field("lang_tag", &Group::langTag), Field("max_count", &Group::maxCount),
                         Field("metadata", &Group::metadata), Field("name", &Group::name),
                         Field("open", &Group::open), Field("update_time", &Group::updateTime),
                         Field("filters", &Group::filters), Field("rating", &Group::rating),
                         Field("exp", &Group::experience), Field("level", &Group::level),
                         Field("resource_request_help_times", &Group::resourceRequestHelpTimes));
    }
};

// Lower numbers mean more rights, so `state <= Member` picks out the real members. JoinRequest and
// Banned are states as well, so being listed does not prove membership. Superadmin is 0, so a
// value-initialised state equals it and must not be taken for "unknown". The numbers are the wire
// format and must not be reordered.
ENGINE_ENUM(GroupUserState, int32_t, Superadmin = 0, Admin = 1, Member = 2, JoinRequest = 3, Banned = 4);

// A member of a group, or a group of a user.
struct GroupUser {
    // Optional because the record serves two lists: in GetGroupUsersResult the user is the point
    // of interest, in GetUserGroupsResult the group is. Check `group` and `user` before
    // dereferencing either.
    std::optional<Group> group;
    GroupUserState state{};
    std::optional<User> user;
    int64_t resourceRequestHelpTimes = 0;
    bool isOnline = false;
    std::optional<Engine::DateTime> lastOnline;
    // Not optional, unlike lastOnline: Earliest stands for "no date read". Compare with it before
    // showing the date or computing how long someone has been a member.
    Engine::DateTime joinedAt = Earliest;

    std::string ToString() const;

    static constexpr auto Fields() {
        return FieldList(Field("group", &GroupUser::group), Field("state", &GroupUser::state),
                         Field("user", &GroupUser::user),
                         Field("resource_request_help_times", &GroupUser::resourceRequestHelpTimes),
                         Field("online", &GroupUser::isOnline), Field("last_online", &GroupUser::lastOnline),
                         Field("join_time", &GroupUser::joinedAt));
    }
};

// One page of groups. The cursor is the server's own text for continuing the list: pass it back
// unchanged, and take an empty one as no further page.
struct GetGroupsResult {
    std::vector<Group> groups;
    std::string cursor;

    static constexpr auto Fields() {
        return FieldList(Field("groups", &GetGroupsResult::groups),
                         Field("cursor", &GetGroupsResult::cursor));
    }
};

// The list of one group's people, under "group_users". GetUserGroupsResult holds the same element
// type under "user_groups", so mixing up the two keys would still compile.
struct GetGroupUsersResult {
    std::string cursor;
    std::vector<GroupUser> groupUsers;

    std::string ToString() const;

    static constexpr auto Fields() {
        return FieldList(Field("cursor", &GetGroupUsersResult::cursor),
                         Field("group_users", &GetGroupUsersResult::groupUsers));
    }
};

struct GetUserGroupsResult {
    std::vector<GroupUser> groups;
    std::string cursor;

    static constexpr auto Fields() {
        return FieldList(Field("user_groups", &GetUserGroupsResult::groups),
                         Field("cursor", &GetUserGroupsResult::cursor));
    }
};

// One row of the level table: a level with the experience and the group size that belong to it.
// The keys are those of GroupExperienceUpdate, so an update can be compared with a row field by
// field.
struct GroupLevelRequirement {
    int64_t level = 0;
    int64_t experience = 0;
    int64_t maxGroupSize = 0;

    static constexpr auto Fields() {
        return FieldList(Field("level", &GroupLevelRequirement::level),
                         Field("exp", &GroupLevelRequirement::experience),
                         Field("max_size", &GroupLevelRequirement::maxGroupSize));
    }
};

// The rows stay in the order in which the server sends them; nothing here sorts them. Find a row
// by its `level` member and not by its index, since level 1, for instance, would sit at index 0 in
// a table that starts there.
struct GroupLevelConfig {
    std::vector<GroupLevelRequirement> levelRequirements;

    static constexpr auto Fields() {
        return FieldList(Field("levels", &GroupLevelConfig::levelRequirements));
    }
};

struct BuildChannelResult {
    std::string target;
    // A plain number, because ChannelType is declared in Channel.h, which itself includes this
    // header. The values correspond to that enum; the default 0 is none of them.
    int32_t channelType = 0;
    std::string channelId;

    static constexpr auto Fields() {
        return FieldList(Field("target", &BuildChannelResult::target),
                         Field("channel_type", &BuildChannelResult::channelType),
                         Field("channel_id", &BuildChannelResult::channelId));
    }
};

// Carries both what players write and the news of the server, told apart by `code`. Look at the
// code first and choose the type for GetDeserializedMessage by it: content of
// {"delta":5,"rating":105} read as GroupRatingUpdate gives delta 5 and rating 105.
struct ChannelMessage {
    std::string channelId;
    int32_t code = 0;
    std::string content;  // JSON text
    std::string createTime;
    std::string groupId;
    std::string messageId;
    bool persistent = false;
    std::string roomName;
    std::string senderId;
    std::string updateTime;
    std::string userIdOne;
    std::string userIdTwo;
    std::string username;

    // The content is a JSON string that holds JSON, so this is a second parse after that of the
    // message. It throws when the content does not fit T, so a wrong choice of type by `code`
    // shows up here.
    template <class T>
    std::optional<T> GetDeserializedMessage(const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(content, style);
    }

    static constexpr auto Fields() {
        return FieldList(
            Field("channel_id", &ChannelMessage::channelId), Field("code", &ChannelMessage::code),
            Field("content", &ChannelMessage::content), Field("create_time", &ChannelMessage::createTime),
            Field("group_id", &ChannelMessage::groupId), Field("message_id", &ChannelMessage::messageId),
            Field("persistent", &ChannelMessage::persistent), Field("room_name", &ChannelMessage::roomName),
            Field("sender_id", &ChannelMessage::senderId), Field("update_time", &ChannelMessage::updateTime),
            Field("user_id_one", &ChannelMessage::userIdOne),
            Field("user_id_two", &ChannelMessage::userIdTwo), Field("username", &ChannelMessage::username));
    }
};

// Three separate cursors come with a page: one for each direction and one to keep for a later
// request. They are all plain strings, so the compiler will not notice when they are swapped.
struct GetChannelMessagesResult {
    std::string cacheableCursor;
    std::vector<ChannelMessage> messages;
    std::string nextCursor;
    std::string prevCursor;

    static constexpr auto Fields() {
        return FieldList(Field("cacheable_cursor", &GetChannelMessagesResult::cacheableCursor),
                         Field("messages", &GetChannelMessagesResult::messages),
                         Field("next_cursor", &GetChannelMessagesResult::nextCursor),
                         Field("prev_cursor", &GetChannelMessagesResult::prevCursor));
    }
};

struct ServerInfo {
    std::string goVersion;

    static constexpr auto Fields() { return FieldList(Field("go", &ServerInfo::goVersion)); }
};

// Where a named service is reached.
struct ServiceHost {
    std::string scheme;
    std::string host;
    std::string region;
    // 0 until a port has been read, so it is not a port to connect to.
    int32_t port = 0;

    static constexpr auto Fields() {
        return FieldList(Field("scheme", &ServiceHost::scheme), Field("host", &ServiceHost::host),
                         Field("region", &ServiceHost::region), Field("port", &ServiceHost::port));
    }
};

// Live content made for the player.
struct Event {
    Text hash;  // of the content; set when the answer has been read
    std::string id;
    std::string eventId;
    // Both dates travel as whole Unix seconds through UnixSecondsConverter. Null gives no date, so
    // check before comparing with the clock.
    std::optional<Engine::DateTime> startAt;
    std::optional<Engine::DateTime> expireAt;
    // Optional, so that type 0 can be told from no type at all.
    std::optional<int32_t> eventType;
    int32_t version = 0;
    // Nested JSON kept as a value, not JSON packed into a string as in ChannelMessage::content. It
    // is therefore not unquoted a second time, and Deserialize hands it straight to the engine.
    Engine::JsonValue customDataJson;
    std::string abGroup;  // the player's test group

    template <class T>
    std::optional<T> GetDeserializedCustomData(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(customDataJson, style);
    }

    static constexpr auto Fields() {
        return FieldList(Field("Hash", &Event::hash), Field("id", &Event::id),
                         Field("event_id", &Event::eventId),
                         Field("started_at", &Event::startAt, Engine::Using<UnixSecondsConverter>()),
                         Field("expire_at", &Event::expireAt, Engine::Using<UnixSecondsConverter>()),
                         Field("event_type", &Event::eventType), Field("version", &Event::version),
                         Field("custom_data", &Event::customDataJson), Field("ab_group", &Event::abGroup));
    }
};

// Much like Event, but with a product, a discount and loot. The keys differ in style: "expireAt"
// here is "expire_at" there, so neither field list can be copied to the other.
struct Offer {
    Text hash;
    std::string id;
    std::string publicationId;
    std::optional<Engine::DateTime> startAt;
    std::optional<Engine::DateTime> expireAt;
    // A length in seconds, separate from the expireAt date. Nothing here derives one from the
    // other or checks that they agree.
    int32_t durationSeconds = 0;
    std::optional<int32_t> priority;
    std::optional<int32_t> offerType;
    int32_t version = 0;
    std::string productId;
    std::string discountProductId;
    // Text and not a number; convert it before calculating with it.
    std::string discountValue;
    std::string trackingPayload;
    Engine::JsonValue loot;
    Engine::JsonValue customDataJson;
    std::string abGroup;
    std::vector<std::string> tags;

    // Loot and custom data are separate JSON values, each with a reader of its own, so they can be
    // read as different types and one can fail without affecting the other.
    template <class T>
    std::optional<T> GetDeserializedLoot(const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(loot, style);
    }
    template <class T>
    std::optional<T> GetDeserializedCustomData(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(customDataJson, style);
    }

    // Some keys do not resemble their members: publicationId is "uniqueId" and trackingPayload is
    // "extra". Search for the key, not the member name, when comparing with the server's JSON.
    static constexpr auto Fields() {
        return FieldList(
            Field("Hash", &Offer::hash), Field("id", &Offer::id), Field("uniqueId", &Offer::publicationId),
            Field("start", &Offer::startAt, Engine::Using<UnixSecondsConverter>()),
            Field("expireAt", &Offer::expireAt, Engine::Using<UnixSecondsConverter>()),
            Field("duration", &Offer::durationSeconds), Field("priority", &Offer::priority),
            Field("offerType", &Offer::offerType), Field("version", &Offer::version),
            Field("productId", &Offer::productId), Field("discountProductId", &Offer::discountProductId),
            Field("discountValue", &Offer::discountValue), Field("extra", &Offer::trackingPayload),
            Field("loot", &Offer::loot), Field("customData", &Offer::customDataJson),
            Field("abGroup", &Offer::abGroup), Field("tags", &Offer::tags));
    }
};

// Also the element type of ResourceGiveawayUpdate::winners in Channel.h, so a change to its keys
// affects the live update as well as the stored giveaway.
struct GiveawayWinner {
    std::string id;
    std::string displayName;

    static constexpr auto Fields() {
        return FieldList(Field("id", &GiveawayWinner::id),
                         Field("displayName", &GiveawayWinner::displayName));
    }
};

// The part of a giveaway that sits inside Giveaway::details. The limit has the key "itemMaxCount"
// here but "maxCount" in ResourceGiveawayUpdate. The reward is JSON text in both.
struct GiveawayDetails {
    std::string channelId;
    std::string messageId;
    std::vector<GiveawayWinner> winners;
    int64_t itemCount = 0;
    std::string reward;  // JSON text
    int64_t itemMaxCount = 0;

    template <class T>
    std::optional<T> GetDeserializedReward(const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(reward, style);
    }

    static constexpr auto Fields() {
        return FieldList(
            Field("channelId", &GiveawayDetails::channelId), Field("messageId", &GiveawayDetails::messageId),
            Field("winners", &GiveawayDetails::winners), Field("itemCount", &GiveawayDetails::itemCount),
            Field("reward", &GiveawayDetails::reward), Field("itemMaxCount", &GiveawayDetails::itemMaxCount));
    }
};

// The details come under the key "metadata" as a nested object, whereas Group::metadata is JSON
// text. They may be missing, so use the outer messageId when only the message has to be found.
struct Giveaway {
    std::string messageId;
    std::string userId;
    std::optional<GiveawayDetails> details;
    // These two dates name no converter, so they are read in the engine's usual format and not by
    // the rules of UnixSecondsConverter.
    std::optional<Engine::DateTime> createdAt;
    std::optional<Engine::DateTime> updatedAt;
    bool isClosed = false;

    static constexpr auto Fields() {
        return FieldList(Field("message_id", &Giveaway::messageId), Field("user_id", &Giveaway::userId),
                         Field("metadata", &Giveaway::details), Field("created_at", &Giveaway::createdAt),
                         Field("updated_at", &Giveaway::updatedAt), Field("is_closed", &Giveaway::isClosed));
    }
};

struct ResourceRequestDetails {
    std::string channelId;
    std::vector<std::string> helpUserIds;  // players who helped
    std::string resourceId;
    // The count and its limit, under keys that read differently:
    // {"requestItemCount":3,"requestItemMaxCount":10} gives amount 3 and requestedAmount 10.
    int32_t amount = 0;
    int32_t requestedAmount = 0;
    // Whole Unix seconds, unlike createdAt and updatedAt of the request around it. No date when
    // the server sends null.
    std::optional<Engine::DateTime> nextRequestTime;

    static constexpr auto Fields() {
        return FieldList(Field("requestHelpChannelId", &ResourceRequestDetails::channelId),
                         Field("requestHelpUserIds", &ResourceRequestDetails::helpUserIds),
                         Field("requestItemId", &ResourceRequestDetails::resourceId),
                         Field("requestItemCount", &ResourceRequestDetails::amount),
                         Field("requestItemMaxCount", &ResourceRequestDetails::requestedAmount),
                         Field("requestHelpNextTimestamp", &ResourceRequestDetails::nextRequestTime,
                               Engine::Using<UnixSecondsConverter>()));
    }
};

// Key styles are mixed: "messageId" and "userId" here, but "created_at" and "is_closed". Giveaway
// writes the same two ids as "message_id" and "user_id", so the two records cannot share a field
// list.
struct ResourceRequest {
    std::optional<ResourceRequestDetails> details;
    std::string messageId;
    std::string userId;
    std::optional<Engine::DateTime> createdAt;
    std::optional<Engine::DateTime> updatedAt;
    bool isClosed = false;

    static constexpr auto Fields() {
        return FieldList(
            Field("metadata", &ResourceRequest::details), Field("messageId", &ResourceRequest::messageId),
            Field("userId", &ResourceRequest::userId), Field("created_at", &ResourceRequest::createdAt),
            Field("updated_at", &ResourceRequest::updatedAt), Field("is_closed", &ResourceRequest::isClosed));
    }
};

struct ResourceRequestFulfillResult {
    int32_t returnedAmount = 0;

    static constexpr auto Fields() {
        return FieldList(Field("itemsReturned", &ResourceRequestFulfillResult::returnedAmount));
    }
};

// One trade on offer, seen from the player: "from" is what is sent and "to" is what is wanted. If
// 10 of item 1 buy 2 of item 5, then sentItemId is 1, sentItemCount 10, wantedItemId 5 and
// wantedItemCount 2.
struct ResourceTradeConfig {
    int64_t sentItemId = 0;
    int64_t sentItemCount = 0;
    int64_t wantedItemId = 0;
    int64_t wantedItemCount = 0;
    int64_t tradeType = 0;
    Engine::JsonValue clientReward;
    std::vector<int64_t> serverEvents;

    // The client reward is a JSON value, so a null one gives nothing and one of another shape
    // throws.
    template <class T>
    std::optional<T> GetDeserializedClientReward(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(clientReward, style);
    }

    static constexpr auto Fields() {
        return FieldList(Field("from_entity", &ResourceTradeConfig::sentItemId),
                         Field("from_quantity", &ResourceTradeConfig::sentItemCount),
                         Field("to_entity", &ResourceTradeConfig::wantedItemId),
                         Field("to_quantity", &ResourceTradeConfig::wantedItemCount),
                         Field("type", &ResourceTradeConfig::tradeType),
                         Field("client_reward", &ResourceTradeConfig::clientReward),
                         Field("server_events", &ResourceTradeConfig::serverEvents));
    }
};

struct ResourceTradesConfig {
    std::vector<ResourceTradeConfig> trades;

    static constexpr auto Fields() { return FieldList(Field("trades", &ResourceTradesConfig::trades)); }
};

// Repeats the items and counts of a ResourceTradeConfig but without the server events. tradeType
// is 32 bits wide here and 64 there, so a comparison or copy between them converts.
struct TradeResourceResult {
    int64_t sentItemId = 0;
    int64_t sentItemCount = 0;
    int64_t wantedItemId = 0;
    int64_t wantedItemCount = 0;
    int32_t tradeType = 0;
    Engine::JsonValue clientRewardJson;

    template <class T>
    std::optional<T> GetDeserializedClientReward(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(clientRewardJson, style);
    }

    static constexpr auto Fields() {
        return FieldList(Field("from_entity", &TradeResourceResult::sentItemId),
                         Field("from_quantity", &TradeResourceResult::sentItemCount),
                         Field("to_entity", &TradeResourceResult::wantedItemId),
                         Field("to_quantity", &TradeResourceResult::wantedItemCount),
                         Field("type", &TradeResourceResult::tradeType),
                         Field("client_reward", &TradeResourceResult::clientRewardJson));
    }
};

struct ResourceConfig {
    int32_t maxCount = 0;

    static constexpr auto Fields() { return FieldList(Field("maxCount", &ResourceConfig::maxCount)); }
};

struct ResourceRequestConfig {
    int32_t period = 0;
    // Keyed by text, so iteration follows text order and "10" comes before "2". Look entries up
    // with find(): operator[] would add a missing resource with a maxCount of 0.
    std::map<std::string, ResourceConfig> resources;

    static constexpr auto Fields() {
        return FieldList(Field("requestTimeLimit", &ResourceRequestConfig::period),
                         Field("resources", &ResourceRequestConfig::resources));
    }
};

}  // namespace Velmora::Services::Model

// Chat channels: their history over HTTP, and joining, writing and hearing over the realtime connection.
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

enum ChannelType { Room = 1, DirectMessage = 2, Group = 3 };
enum MessageCode { Message = 0, MessageUpdate = 1, MessageRemoval = 2 };

// What a channel is about; messages and answers carry it beside the channel's id.
Json DescribeChannel(const std::string& id) {
    size_t dot = id.find('.');
    std::string kind = id.substr(0, dot), target = dot == std::string::npos ? "" : id.substr(dot + 1);
    Json about = {{"room_name", ""}, {"group_id", ""}, {"user_id_one", ""}, {"user_id_two", ""}};
    if (kind == "room") about["room_name"] = target;
    if (kind == "group") about["group_id"] = target;
    if (kind == "direct") {
        about["user_id_one"] = target.substr(0, target.find('.'));
        about["user_id_two"] = target.substr(target.find('.') + 1);
    }
    return about;
}

std::string BuildChannelId(Call& call, const std::string& target, int64_t type) {
    if (type == Room) return "room." + target;
    if (type == Group) {
        RequireGroupState(call, target, 2);
        return "group." + target;
    }
    if (type != DirectMessage) throw Refusal(400, "no such type of channel");
    if (PublicUser(call.data, target).is_null()) throw Refusal(404, "no player has this id");
    return "direct." + std::min(call.user, target) + "." + std::max(call.user, target);
}

void CheckChannel(Call& call, const std::string& id) {
    Json about = DescribeChannel(id);
    if (id.starts_with("group.")) RequireGroupState(call, about["group_id"], 2);
    bool foreign =
        id.starts_with("direct.") && about["user_id_one"] != call.user && about["user_id_two"] != call.user;
    if (foreign || (!id.starts_with("group.") && !id.starts_with("direct.") && !id.starts_with("room."))) {
        throw Refusal(403, "the channel is not open to the player");
    }
}

void Publish(Call& call, const std::string& channel, const Json& envelope) {
    for (Peer* peer : call.peers) {
        if (peer->IsIn(channel)) peer->send(envelope.dump());
    }
}

constexpr const char* MessageColumns =
    "id AS message_id, channel_id, code, sender_id, username, content, persistent, create_time, update_time";

Json FindMessage(Call& call, const std::string& channel, const std::string& id) {
    Json message = call.data.First(
        fmt::format("SELECT {} FROM message WHERE id = ? AND channel_id = ?", MessageColumns), id, channel);
    if (message.is_null()) throw Refusal(404, "the channel has no such message");
    message.update(DescribeChannel(channel));
    return message;
}

Json AddMessage(Call& call, const std::string& channel, int code, const std::string& content) {
    std::string id = call.NewId();
    Json author = PublicUser(call.data, call.user);
    call.data.Run(
        "INSERT INTO message (id, channel_id, code, sender_id, username, content, create_time, update_time) "
        "VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
        id, channel, code, call.user, author["username"], content, call.Now(), call.Now());
    Json message = FindMessage(call, channel, id);
    Publish(call, channel, {{"channel_message", message}});
    return message;
}

// The sender alone changes a message. The others hear of it as a message of its own code.
Json ChangeMessage(Call& call, const std::string& channel, const std::string& id, int code,
                   const std::string& content) {
    Json message = FindMessage(call, channel, id);
    if (message["sender_id"] != call.user) throw Refusal(403, "another player wrote the message");
    if (code == MessageRemoval) {
        call.data.Run("DELETE FROM message WHERE id = ?", id);
    } else {
        call.data.Run("UPDATE message SET content = ?, update_time = ? WHERE id = ?", content, call.Now(),
                      id);
    }
    message["code"] = code;
    message["content"] = content;
    message["update_time"] = call.Now();
    Publish(call, channel, {{"channel_message", message}});
    return message;
}

Json BuildChannel(Call& call) {
    std::string target = call.body.RequiredText("target");
    int64_t type = call.body.RequiredInteger("channel_type");
    return {{"target", target}, {"channel_type", type}, {"channel_id", BuildChannelId(call, target, type)}};
}

Json ListMessages(Call& call) {
    CheckChannel(call, call.path[0]);
    int64_t limit = ReadLimit(call.query.Integer("limit")), skipped = ReadCursor(call.query.Text("cursor"));
    bool forward = call.query.Flag("forward").value_or(true);
    Json messages = call.data.Rows(
        fmt::format(
            "SELECT {} FROM message WHERE channel_id = ? ORDER BY create_time {}, rowid {} LIMIT ? OFFSET ?",
            MessageColumns, forward ? "ASC" : "DESC", forward ? "ASC" : "DESC"),
        call.path[0], limit, skipped);
    for (Json& message : messages) message.update(DescribeChannel(call.path[0]));
    Json page = {{"messages", messages},
                 {"cacheable_cursor", WriteCursor(skipped + static_cast<int64_t>(messages.size()))}};
    if (static_cast<int64_t>(messages.size()) == limit) page["next_cursor"] = WriteCursor(skipped + limit);
    if (skipped > 0) page["prev_cursor"] = WriteCursor(std::max<int64_t>(0, skipped - limit));
    return page;
}

Json DeleteMessage(Call& call) {
    CheckChannel(call, call.path[0]);
    call.body.Flag("persistent");
    ChangeMessage(call, call.path[0], call.body.RequiredText("message_id"), MessageRemoval, "{}");
    return Json::object();
}

Json Presence(const Peer& peer) {
    return {{"persistence", true},
            {"session_id", peer.id},
            {"status", ""},
            {"username", peer.username},
            {"user_id", peer.user}};
}

Json JoinChannel(Call& call, Peer& peer, Fields& request) {
    request.Flag("hidden");
    request.Flag("persistence");
    std::string id = BuildChannelId(call, request.RequiredText("target"), request.RequiredInteger("type"));
    Json answer = {{"id", id}, {"presences", Json::array()}, {"self", Presence(peer)}};
    answer.update(DescribeChannel(id));
    if (!peer.IsIn(id)) {
        Json event = {{"channel_id", id}, {"joins", {Presence(peer)}}, {"leaves", Json::array()}};
        Publish(call, id, {{"channel_presence_event", event}});
        peer.channels.push_back(id);
    }
    for (Peer* other : call.peers) {
        if (other->IsIn(id)) answer["presences"].push_back(Presence(*other));
    }
    return {{"channel", answer}};
}

void LeaveChannel(Call& call, Peer& peer, const std::string& id) {
    if (std::erase(peer.channels, id) == 0) return;
    Json event = {{"channel_id", id}, {"joins", Json::array()}, {"leaves", {Presence(peer)}}};
    Publish(call, id, {{"channel_presence_event", event}});
}

// A message without its writer and its text.
Json Acknowledge(Json message) {
    message.erase("content");
    message.erase("sender_id");
    return {{"channel_message_ack", std::move(message)}};
}

std::string ReadJoinedChannel(const Peer& peer, Fields& request) {
    std::string channel = request.RequiredText("channel_id");
    if (!peer.IsIn(channel)) throw Refusal(403, "the channel is not joined");
    return channel;
}

std::string ReadContent(Fields& request) {
    std::string content = request.RequiredText("content");
    if (!Json::parse(content, nullptr, false).is_object())
        throw Refusal(400, "the content is not a JSON object");
    return content;
}

}  // namespace

void HandleRealtime(Call& call, Peer& peer, Json envelope) {
    std::string cid;
    if (envelope.contains("cid")) cid = envelope["cid"].get<std::string>();
    envelope.erase("cid");
    if (envelope.size() != 1 || !envelope.begin()->is_object())
        throw Refusal(400, "an envelope holds one request");
    std::string kind = envelope.begin().key();
    Fields request(envelope.begin().value(), kind);

    Json answer;
    if (kind == "channel_join") {
        answer = JoinChannel(call, peer, request);
    } else if (kind == "channel_leave") {
        LeaveChannel(call, peer, request.RequiredText("channel_id"));
    } else if (kind == "channel_message_send") {
        std::string channel = ReadJoinedChannel(peer, request);
        answer = Acknowledge(AddMessage(call, channel, Message, ReadContent(request)));
    } else if (kind == "channel_message_update") {
        std::string channel = ReadJoinedChannel(peer, request), id = request.RequiredText("message_id");
        answer = Acknowledge(ChangeMessage(call, channel, id, MessageUpdate, ReadContent(request)));
    } else if (kind == "channel_message_remove") {
        std::string channel = ReadJoinedChannel(peer, request);
        answer = Acknowledge(
            ChangeMessage(call, channel, request.RequiredText("message_id"), MessageRemoval, "{}"));
    } else {
        throw Refusal(400, "unknown request: " + kind);
    }
    request.RefuseRest();
    if (answer.is_null()) return;
    Json whole = {{"cid", cid}};
    whole.update(answer);
    peer.send(whole.dump());
}

void LeaveAllChannels(Call& call, Peer& peer) {
    for (const std::string& id : std::vector(peer.channels)) LeaveChannel(call, peer, id);
}

void TellGroup(Call& call, const std::string& group, int code, const Json& content) {
    AddMessage(call, "group." + group, code, content.dump());
}

void AddChatRoutes(Routes& routes) {
    routes.insert(routes.end(),
                  {
                      {"POST", "/api/{app}/v1/channel/build", Access::Session, BuildChannel},
                      {"GET", "/v2/channel/{id}", Access::Session, ListMessages},
                      {"DELETE", "/api/{app}/v1/channel/{id}/message", Access::Session, DeleteMessage},
                  });
}

}  // namespace StandIns

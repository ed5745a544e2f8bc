#include "quarrow/backend_client/realtime/GameServerSocketClient.h"

#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "engine/net/Network.h"
#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/base/VMRUtil.h"
#include "quarrow/backend_client/middleware/Diagnostics.h"

namespace Velmora::Services::WebSockets {
namespace {

using namespace Model;

struct JoinChatRequest {
    bool hidden = false;
    bool persistence = false;
    std::string target;
    ChannelType type{};
    static constexpr auto Fields() {
        return FieldList(Field("hidden", &JoinChatRequest::hidden),
                         Field("persistence", &JoinChatRequest::persistence),
                         Field("target", &JoinChatRequest::target), Field("type", &JoinChatRequest::type));
    }
};

// What all requests about a message have; members that a request does not know are left out.
struct ChatMessageRequest {
    std::string channelId;
    Text messageId;
    Text content;
    static constexpr auto Fields() {
        return FieldList(Field("channel_id", &ChatMessageRequest::channelId),
                         Field("message_id", &ChatMessageRequest::messageId, Engine::LeaveOutNull),
                         Field("content", &ChatMessageRequest::content, Engine::LeaveOutNull));
    }
};

std::string Envelope(const std::string& cid, const char* name, const std::string& payload) {
    Engine::JsonWriter json;
    json.BeginObject();
    if (!cid.empty()) json.Name("cid").Value(cid);
    json.Name(name).Raw(payload).EndObject();
    return json.Take();
}

}  // namespace

Channel::Channel(Model::ChannelInfo info, GameServerSocketClient& parent)
    : info_(std::move(info)), parent_(parent) {}

Engine::Task<ChannelMessageAcknowledgement> Channel::WriteMessageAsync(std::string content) {
    ChatMessageRequest request{info_.id, {}, std::move(content)};
    return parent_->RequestAsync<ChannelMessageAcknowledgement>(
        "channel_message_send", Engine::ToJson(request), "channel_message_ack");
}

Engine::Task<ChannelMessageAcknowledgement> Channel::UpdateMessageAsync(std::string messageId,
                                                                        std::string content) {
    ChatMessageRequest request{info_.id, std::move(messageId), std::move(content)};
    return parent_->RequestAsync<ChannelMessageAcknowledgement>(
        "channel_message_update", Engine::ToJson(request), "channel_message_ack");
}

Engine::Task<ChannelMessageAcknowledgement> Channel::RemoveMessageAsync(std::string messageId) {
    ChatMessageRequest request{info_.id, std::move(messageId), {}};
    return parent_->RequestAsync<ChannelMessageAcknowledgement>(
        "channel_message_remove", Engine::ToJson(request), "channel_message_ack");
}

Engine::Task<> Channel::LeaveAsync() {
    Engine::Ref<GameServerSocketClient> parent = parent_;
    std::string id = info_.id;
    co_await parent->TellAsync("channel_leave", Engine::ToJson(ChatMessageRequest{id}));
    if (parent) parent->RemoveChannel(id);
}

GameServerSocketClient::GameServerSocketClient(Requests::Http::ServerCredentials serverInfo,
                                               Engine::WebSocketSettings options)
    : serverInfo_(std::move(serverInfo)),
      options_(std::move(options)),
      address_(fmt::format("wss://{}:{}/ws", serverInfo_.host, serverInfo_.port)) {}

GameServerSocketClient::~GameServerSocketClient() {
    MarkGone();
    connection_->FailPending();
}

Engine::Task<> GameServerSocketClient::ConnectAsync(const Session& session, Engine::CancellationToken token) {
    if (SocketState() == Engine::WebSocketState::Open || SocketState() == Engine::WebSocketState::Connecting)
        co_return;
    Engine::WebSocketSettings settings = options_;
    settings.headers.push_back({"X-Appkey", VelmoraAppInfo::Instance().AppKey()});
    settings.headers.push_back({"X-Serverkey", serverInfo_.serverKey});
    settings.headers.push_back({"X-SDK-Version", VelmoraAppInfo::SDKVersion});
    std::string url = fmt::format("{}?lang=en&status=False&token={}", address_,
                                  Engine::EscapeDataString(session.authToken));
    connection_ = std::make_shared<Connection>();
    co_await VMRUtil::TimeoutAfter(
        connection_->socket.ConnectAsync(std::move(url), std::move(settings), token), requestTimeout,
        "Connection failed due to timeout.");
    Engine::Ref<GameServerSocketClient> self = this;
    Connected.Raise();
    if (self) tasks_.Run(ReceiveLoop(connection_, std::move(token)));
}

Engine::Task<> GameServerSocketClient::DisconnectAsync(Engine::CancellationToken token) {
    if (SocketState() != Engine::WebSocketState::Open) co_return;
    co_await VMRUtil::TimeoutAfter(connection_->socket.CloseAsync(1000, token), requestTimeout,
                                   "Disconnect failed due to timeout.");
}

Engine::Task<> GameServerSocketClient::ReceiveLoop(std::shared_ptr<Connection> connection,
                                                   Engine::CancellationToken token) {
    // A handler may destroy the client; then no further event follows.
    Engine::Ref<GameServerSocketClient> self = this;
    auto tellError = [&] {
        if (self) self->ReceivedError.Raise(std::current_exception());
    };
    Engine::WebSocketMessage message;
    while (true) {
        try {
            message = co_await connection->socket.ReceiveAsync(token);
        } catch (const Engine::NetworkError&) {
            message = {Engine::WebSocketMessageType::Close, "The connection is lost.", 1006};
            tellError();
        } catch (const Engine::OperationCancelled&) {
            message = {Engine::WebSocketMessageType::Close, "The connection was cancelled.", 1000};
            tellError();
        }
        if (!self || message.type == Engine::WebSocketMessageType::Close) break;
        VMRDiagnostics::Instance().RegisterSocketResponse(address_);
        if (!self) break;
        try {
            ProcessMessage(*connection, message.bytes);
        } catch (...) {
            if (self) VMRDiagnostics::Instance().RegisterSocketError(address_, std::current_exception());
            tellError();
        }
    }
    connection->FailPending();
    co_await connection->socket.CloseAsync();
    if (self) Closed.Raise(message.closeCode, message.bytes);
}

void GameServerSocketClient::Connection::FailPending() {
    auto pending = std::exchange(pendingRequests, {});
    for (auto& [cid, answer] : pending) {
        answer.SetError(
            std::make_exception_ptr(Engine::NetworkError("Connection closed while waiting for response")));
    }
}

void GameServerSocketClient::ProcessMessage(Connection& connection, const std::string& text) {
    Engine::JsonValue envelope = Engine::JsonValue::Parse(text);
    if (!envelope.IsObject()) throw envelope.Unexpected("an envelope");
    if (std::string cid(envelope["cid"].TextView()); !cid.empty()) {
        auto pending = connection.pendingRequests.extract(cid);
        if (pending) pending.mapped().SetResult(std::move(envelope));
    } else if (!envelope["error"].IsNull()) {
        ReceivedError.Raise(
            std::make_exception_ptr(Exceptions::VMRException(envelope["error"]["message"].AsText())));
    } else if (!envelope["channel_message"].IsNull()) {
        auto message =
            Engine::FromJson<ChannelMessage>(envelope["channel_message"], Engine::JsonStyle::Plain);
        auto channel = openChannels_.find(message.channelId);
        if (channel != openChannels_.end())
            std::shared_ptr(channel->second)->ReceivedChannelMessage.Raise(message);
    } else if (!envelope["channel_presence_event"].IsNull()) {
        auto event = Engine::FromJson<ChannelPresenceEvent>(envelope["channel_presence_event"],
                                                            Engine::JsonStyle::Plain);
        auto channel = openChannels_.find(event.channelId);
        if (channel != openChannels_.end())
            std::shared_ptr(channel->second)->ReceivedChannelPresence.Raise(event);
    } else {
        ReceivedUnknownMessage.Raise(text);
    }
}

void GameServerSocketClient::CheckOpen() const {
    if (SocketState() != Engine::WebSocketState::Open) throw std::logic_error("Socket is not connected.");
}

Engine::Task<Engine::JsonValue> GameServerSocketClient::ExchangeAsync(const char* name, std::string payload) {
    CheckOpen();
    float limit = requestTimeout;
    std::string cid = VMRUtil::GenerateCID();
    Engine::Completion<Engine::JsonValue> answer;
    connection_->pendingRequests.emplace(cid, answer);
    // However the wait ends, the request is no longer waited for.
    struct Forget {
        std::shared_ptr<Connection> connection;
        const std::string& cid;
        ~Forget() { connection->pendingRequests.erase(cid); }
    } forget{connection_, cid};

    VMRDiagnostics::Instance().RegisterSocketRequest(address_);
    co_await forget.connection->socket.SendAsync(Envelope(cid, name, payload));
    auto wait = [](Engine::Completion<Engine::JsonValue> awaited) -> Engine::Task<Engine::JsonValue> {
        co_return co_await awaited.Wait();
    };
    co_return co_await VMRUtil::TimeoutAfter(wait(answer), limit,
                                             "The request with code " + cid + " has timed out.");
}

Engine::Task<> GameServerSocketClient::TellAsync(const char* name, std::string payload) {
    CheckOpen();
    const float limit = requestTimeout;
    const std::shared_ptr<Connection> connection = connection_;
    VMRDiagnostics::Instance().RegisterSocketRequest(address_);
    co_await VMRUtil::TimeoutAfter(connection->socket.SendAsync(Envelope("", name, payload)), limit,
                                   "The request has timed out.");
}

template <class Answer>
Engine::Task<Answer> GameServerSocketClient::RequestAsync(const char* name, std::string payload,
                                                          const char* part) {
    Engine::JsonValue envelope = co_await ExchangeAsync(name, std::move(payload));
    if (!envelope[part].IsObject()) {
        std::string reason = envelope["error"]["message"].AsText();
        throw Exceptions::VMRException(reason.empty() ? fmt::format("The answer holds no \"{}\".", part)
                                                      : reason);
    }
    co_return Engine::FromJson<Answer>(envelope[part], Engine::JsonStyle::Plain);
}

Engine::Task<std::shared_ptr<Channel>> GameServerSocketClient::JoinChatAsync(std::string target,
                                                                             ChannelType type,
                                                                             bool persistence, bool hidden) {
    Engine::Ref<GameServerSocketClient> self = this;
    JoinChatRequest request{hidden, persistence, std::move(target), type};
    ChannelInfo info = co_await RequestAsync<ChannelInfo>("channel_join", Engine::ToJson(request), "channel");
    if (info.id.empty()) throw Exceptions::VMRException("The joined channel has no id.");
    auto channel = std::make_shared<Channel>(info, *self);
    openChannels_[info.id] = channel;
    co_return channel;
}

std::vector<std::shared_ptr<Channel>> GameServerSocketClient::OpenChannels() const {
    std::vector<std::shared_ptr<Channel>> channels;
    for (const auto& [id, channel] : openChannels_) channels.push_back(channel);
    return channels;
}

}  // namespace Velmora::Services::WebSockets

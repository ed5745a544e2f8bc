// The realtime connection to the game server: chat channels, and news that the server sends at once.
// Everything happens on the main thread. Destroying the client breaks the connection off; any handler may do
// so.
//
//     GameServerSocketClient socket(credentials);
//     co_await socket.ConnectAsync(session);
//     std::shared_ptr<Channel> channel = co_await socket.JoinChatAsync("lobby", ChannelType::Room);
//     co_await channel->WriteMessageAsync(R"({"text":"hello"})");
//
// Nothing in the game uses this yet: it waits for teams and their chat.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/json/JsonWriter.h"
#include "engine/net/WebSocket.h"
#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/backend_client/model/Channel.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::WebSockets {

class GameServerSocketClient;

// A channel that was joined. Left, or joined again as another object, it hears nothing more; when its client
// has gone, its calls fail.
class Channel {
public:
    Channel(Model::ChannelInfo info, GameServerSocketClient& parent);

    const Model::ChannelInfo& ChannelInfo() const { return info_; }
    // The content is a JSON object's text.
    Engine::Task<Model::ChannelMessageAcknowledgement> WriteMessageAsync(std::string content);
    Engine::Task<Model::ChannelMessageAcknowledgement> UpdateMessageAsync(std::string messageId,
                                                                          std::string content);
    Engine::Task<Model::ChannelMessageAcknowledgement> RemoveMessageAsync(std::string messageId);
    Engine::Task<> LeaveAsync();

    Engine::Event<const Model::ChannelMessage&> ReceivedChannelMessage;
    Engine::Event<const Model::ChannelPresenceEvent&> ReceivedChannelPresence;

private:
    Model::ChannelInfo info_;
    Engine::Ref<GameServerSocketClient> parent_;
};

class GameServerSocketClient : public Engine::Referable {
public:
    explicit GameServerSocketClient(Requests::Http::ServerCredentials serverInfo,
                                    Engine::WebSocketSettings options = {});
    ~GameServerSocketClient();
    GameServerSocketClient(const GameServerSocketClient&) = delete;
    GameServerSocketClient& operator=(const GameServerSocketClient&) = delete;

    // Seconds for connecting, disconnecting, and waiting for an answer.
    float requestTimeout = 10;

    Engine::WebSocketState SocketState() const { return connection_->socket.State(); }
    // Does nothing when the connection is there already. The token ends the connection too, at any time.
    Engine::Task<> ConnectAsync(const Session& session, Engine::CancellationToken token = {});
    Engine::Task<> DisconnectAsync(Engine::CancellationToken token = {});

    Engine::Task<std::shared_ptr<Channel>> JoinChatAsync(std::string target, Model::ChannelType type,
                                                         bool persistence = true, bool hidden = false);
    std::vector<std::shared_ptr<Channel>> OpenChannels() const;
    void RemoveChannel(const std::string& channelId) { openChannels_.erase(channelId); }

    Engine::Event<> Connected;
    Engine::Event<int, const std::string&> Closed;  // close code and reason
    Engine::Event<std::exception_ptr> ReceivedError;
    // An envelope that nothing else takes.
    Engine::Event<const std::string&> ReceivedUnknownMessage;

private:
    friend class Channel;

    // What waits for an answer fails with its own connection, whether or not another has begun by then.
    struct Connection {
        Engine::WebSocket socket;
        std::map<std::string, Engine::Completion<Engine::JsonValue>> pendingRequests;  // by correlation id
        void FailPending();
    };

    // Sends a request and waits for its answer, of which `part` is read. Throws what the server answers
    // instead.
    template <class Answer>
    Engine::Task<Answer> RequestAsync(const char* name, std::string payload, const char* part);
    Engine::Task<Engine::JsonValue> ExchangeAsync(const char* name, std::string payload);
    // Sends a request that is not answered.
    Engine::Task<> TellAsync(const char* name, std::string payload);
    Engine::Task<> ReceiveLoop(std::shared_ptr<Connection> connection, Engine::CancellationToken token);
    void ProcessMessage(Connection& connection, const std::string& text);
    void CheckOpen() const;

    Requests::Http::ServerCredentials serverInfo_;
    Engine::WebSocketSettings options_;
    std::string address_;  // without the token
    std::shared_ptr<Connection> connection_ = std::make_shared<Connection>();
    std::map<std::string, std::shared_ptr<Channel>> openChannels_;
    Engine::TaskScope tasks_;
};

}  // namespace Velmora::Services::WebSockets

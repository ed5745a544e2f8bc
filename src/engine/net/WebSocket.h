// A secured connection on which messages go both ways; certificates are always checked. All waiting happens
// in tasks of the main thread; the connection has a thread of its own and is broken off when the object goes.
//
//     WebSocket socket;
//     co_await socket.ConnectAsync("wss://example.org/ws", {.headers = {{"X-Key", key}}}, token);
//     co_await socket.SendAsync("{}", token);
//     WebSocketMessage answer = co_await socket.ReceiveAsync(token);
#pragma once

#include <memory>
#include <string>

#include "engine/base/Enum.h"
#include "engine/net/HttpMessage.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {

ENGINE_ENUM(WebSocketState, int32_t, None = 0, Connecting = 1, Open = 2, CloseSent = 3, CloseReceived = 4,
            Closed = 5, Aborted = 6);
ENGINE_ENUM(WebSocketMessageType, int32_t, Text, Binary, Close);

struct WebSocketMessage {
    WebSocketMessageType type{};
    std::string bytes;  // of a close message, its reason
    int closeCode = 0;
};

struct WebSocketSettings {
    HttpHeaders headers;
    // How long nothing may be heard before the other side is asked whether it is there.
    float keepAliveSeconds = 20;
    // A file of certificates to trust instead of the system's.
    std::string certificateFile;
    // Fragments are joined up to here; a longer message comes in several pieces.
    size_t longestMessage = 262144;
};

class WebSocket {
public:
    WebSocket();
    ~WebSocket();

    WebSocketState State() const;
    // A connection that was there before is left. Throws NetworkError when none comes about.
    Task<> ConnectAsync(std::string url, WebSocketSettings settings = {}, CancellationToken token = {});
    // The next message, in order; the last one is a close message. Throws NetworkError when the connection is
    // lost.
    Task<WebSocketMessage> ReceiveAsync(CancellationToken token = {});
    // Ends when the message has gone out. Messages go out one after the other.
    Task<> SendAsync(std::string bytes, WebSocketMessageType type = WebSocketMessageType::Text,
                     CancellationToken token = {});
    // Says goodbye and waits for the other side's.
    Task<> CloseAsync(int code = 1000, CancellationToken token = {});

private:
    class Connection;
    class Line;
    std::shared_ptr<Connection> connection_;
};

}  // namespace Engine

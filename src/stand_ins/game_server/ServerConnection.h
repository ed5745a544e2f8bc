// The network of a game that plays against a running game server (`./run --server`): every request,
// look-up and time query goes to that one server, for any host, in the clear. Nothing else leaves the machine.
#pragma once

#include <optional>

#include "engine/net/Internet.h"

namespace StandIns {

struct ServerAddress {
    std::string host;
    int port = 0;  // for players, and for time queries

    // Empty for anything but "HOST:PORT".
    static std::optional<ServerAddress> Parse(std::string_view text);
};

class ServerConnection final : public Engine::Network {
public:
    explicit ServerConnection(ServerAddress server) : server_(std::move(server)) {}

    Engine::Task<Engine::HttpResponse> SendAsync(Engine::HttpRequest request,
                                                 Engine::CancellationToken token) override;
    Engine::Task<std::vector<std::string>> ResolveAsync(std::string host,
                                                        Engine::CancellationToken token) override;
    Engine::Task<Engine::Datagram> ExchangeAsync(Engine::Datagram datagram, float timeoutSeconds,
                                                 Engine::CancellationToken token) override;
    bool IsWriting() const override { return internet_.IsWriting(); }
    bool IsReachable() const override { return true; }

private:
    ServerAddress server_;
    Engine::Internet internet_{{.usesProxy = false}};
};

}  // namespace StandIns

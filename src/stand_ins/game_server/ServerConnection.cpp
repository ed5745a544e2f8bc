#include "stand_ins/game_server/ServerConnection.h"

#include "engine/net/Encoding.h"

namespace StandIns {

using namespace Engine;

std::optional<ServerAddress> ServerAddress::Parse(std::string_view text) {
    auto url = SplitUrl(fmt::format("http://{}", text));
    if (!url || url->host.empty() || text != fmt::format("{}:{}", url->host, url->port)) return {};
    return ServerAddress{url->host, url->port};
}

Task<HttpResponse> ServerConnection::SendAsync(HttpRequest request, CancellationToken token) {
    CheckRequest(request);
    std::string_view url = request.url;
    size_t path = url.find('/', url.find("://") + 3);
    request.url =
        fmt::format("http://{}:{}{}", server_.host, server_.port, path == url.npos ? "/" : url.substr(path));
    co_return co_await internet_.SendAsync(std::move(request), std::move(token));
}

Task<std::vector<std::string>> ServerConnection::ResolveAsync(std::string, CancellationToken token) {
    return internet_.ResolveAsync(server_.host, std::move(token));
}

Task<Datagram> ServerConnection::ExchangeAsync(Datagram datagram, float timeoutSeconds,
                                               CancellationToken token) {
    int askedPort = std::exchange(datagram.port, server_.port);
    Datagram answer = co_await internet_.ExchangeAsync(std::move(datagram), timeoutSeconds, std::move(token));
    if (answer.port == server_.port) answer.port = askedPort;
    co_return answer;
}

}  // namespace StandIns

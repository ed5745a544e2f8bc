#include "engine/net/LocalNetwork.h"

#include "engine/net/Encoding.h"
#include "engine/tasks/TaskLoop.h"

namespace Engine {

Task<HttpResponse> LocalNetwork::SendAsync(HttpRequest request, CancellationToken token) {
    CheckRequest(request);
    token.ThrowIfCancelled();
    if (!reachable_) {
        co_await NextFrame(token);
        throw NetworkError("no connection to " + SplitUrl(request.url)->host);
    }
    LocalAnswer answer = http_(request);
    if (answer.delaySeconds >= request.timeoutSeconds) {
        co_await UnscaledSeconds(static_cast<float>(request.timeoutSeconds), token);
        throw OperationCancelled();
    }
    co_await UnscaledSeconds(static_cast<float>(answer.delaySeconds), token);
    if (answer.dropped) throw NetworkError("the connection to " + SplitUrl(request.url)->host + " broke");
    UnpackBody(answer);
    co_return std::move(answer);
}

Task<std::vector<std::string>> LocalNetwork::ResolveAsync(std::string, CancellationToken token) {
    co_await NextFrame(token);
    if (!reachable_) throw NetworkError("no connection");
    co_return std::vector<std::string>{"127.0.0.1"};
}

Task<Datagram> LocalNetwork::ExchangeAsync(Datagram datagram, float timeoutSeconds, CancellationToken token) {
    std::string bytes = reachable_ && datagrams_ ? datagrams_(datagram.bytes) : std::string();
    if (bytes.empty()) {
        co_await UnscaledSeconds(timeoutSeconds, token);
        throw OperationCancelled();
    }
    co_await NextFrame(token);
    co_return Datagram{datagram.address, datagram.port, std::move(bytes)};
}

}  // namespace Engine

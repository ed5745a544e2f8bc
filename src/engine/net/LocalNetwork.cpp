#include "engine/net/LocalNetwork.h"

#include "engine/net/Encoding.h"
#include "engine/tasks/TaskLoop.h"

namespace Engine {

Task<HttpResponse> LocalNetwork::SendAsync(HttpRequest request, CancellationToken token) {
    CheckRequest(request);
    token.ThrowIfCancelled();
    if (!reachable_ || farEnd_.mood == FarEnd::Mood::Refuses) {
        co_await NextFrame(token);
        throw NetworkError("no connection to " + SplitUrl(request.url)->host);
    }
    LocalAnswer answer;
    const Loss loss = losses_(request.url);
    const bool isHeard = farEnd_.mood == FarEnd::Mood::Answers && loss != Loss::Request;
    if (isHeard) answer = http_(request);
    answer.delaySeconds += isHeard ? farEnd_.delaySeconds : request.timeoutSeconds;
    answer.dropped |= loss == Loss::Answer;
    if (answer.delaySeconds >= request.timeoutSeconds) {
        co_await UnscaledSeconds(static_cast<float>(request.timeoutSeconds), token);
        throw OperationCancelled();
    }
    co_await UnscaledSeconds(static_cast<float>(answer.delaySeconds), token);
    if (answer.dropped) throw NetworkError("the connection to " + SplitUrl(request.url)->host + " broke");
    UnpackBody(answer);
    co_return std::move(answer);
}

Task<std::vector<std::string>> LocalNetwork::ResolveAsync(std::string host, CancellationToken token) {
    co_await NextFrame(token);
    if (!reachable_ || losses_(host) != Loss::None)
        throw NetworkError(fmt::format("the host \"{}\" is not found", host));
    co_return std::vector<std::string>{"127.0.0.1"};
}

Task<Datagram> LocalNetwork::ExchangeAsync(Datagram datagram, float timeoutSeconds, CancellationToken token) {
    const bool isHeard = reachable_ && datagrams_ && farEnd_.mood == FarEnd::Mood::Answers &&
                         losses_(datagram.address) == Loss::None;
    std::string bytes = isHeard ? datagrams_(datagram.bytes) : std::string();
    const auto delay = static_cast<float>(farEnd_.delaySeconds);
    if (bytes.empty() || delay >= timeoutSeconds) {
        co_await UnscaledSeconds(timeoutSeconds, token);
        throw OperationCancelled();
    }
    co_await UnscaledSeconds(delay, token);
    co_return Datagram{datagram.address, datagram.port, std::move(bytes)};
}

}  // namespace Engine

// A network that ends within the process: requests go to functions, at once and on the main thread, so that a
// run can be repeated exactly. An answer comes a frame later at the earliest, and waits in game-independent
// time.
#pragma once

#include <functional>

#include "engine/net/Network.h"

namespace Engine {

struct LocalAnswer : HttpResponse {
    // To be waited before the answer comes.
    double delaySeconds = 0;
    // The connection breaks instead.
    bool dropped = false;
};

struct FarEnd {
    enum class Mood : uint8_t { Answers, Silent, Refuses };
    Mood mood = Mood::Answers;
    double delaySeconds = 0;  // of each answer, beside its own
};

enum class Loss : uint8_t {
    None,
    Request,  // nothing arrives, and the time runs out
    Answer,   // the other end has done it, and the connection breaks
};

class LocalNetwork final : public Network {
public:
    using HttpHandler = std::function<LocalAnswer(const HttpRequest&)>;
    // An empty text is no answer.
    using DatagramHandler = std::function<std::string(std::string_view bytes)>;

    explicit LocalNetwork(HttpHandler http, DatagramHandler datagrams = {})
        : http_(std::move(http)), datagrams_(std::move(datagrams)) {}

    Task<HttpResponse> SendAsync(HttpRequest request, CancellationToken token = {}) override;
    Task<std::vector<std::string>> ResolveAsync(std::string host, CancellationToken token = {}) override;
    Task<Datagram> ExchangeAsync(Datagram datagram, float timeoutSeconds,
                                 CancellationToken token = {}) override;
    bool IsReachable() const override { return reachable_; }
    // While the network is not reachable, every request fails.
    void SetReachable(bool reachable) { reachable_ = reachable; }
    // How the other end treats what is sent from now on.
    void SetFarEnd(const FarEnd& farEnd) { farEnd_ = farEnd; }
    // Asked about each request, by where it goes.
    void SetLosses(std::function<Loss(std::string_view address)> losses) { losses_ = std::move(losses); }

private:
    HttpHandler http_;
    DatagramHandler datagrams_;
    FarEnd farEnd_;
    std::function<Loss(std::string_view)> losses_ = [](std::string_view) { return Loss::None; };
    bool reachable_ = true;
};

}  // namespace Engine

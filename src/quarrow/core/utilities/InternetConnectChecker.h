// Whether a request can reach the internet right now, for features that need it before they act:
//
//     if (!co_await internetConnectChecker.Have(token)) { ... }
//
// One check runs at a time; later ones wait for it. No answer in time ends in OperationCancelled, as does the
// caller's own cancellation.
#pragma once

#include <string>

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {
class Network;
}

namespace Infrastructure {

class InternetConnectChecker {
public:
    static constexpr int TimeoutMs = 3000;
    static const std::string DefaultUrl;

    explicit InternetConnectChecker(Engine::Network& network) : network_(network) {}

    Engine::Task<bool> Have(Engine::CancellationToken token) {
        return Have(DefaultUrl, TimeoutMs, std::move(token));
    }
    Engine::Task<bool> Have(std::string checkUrl, int timeoutMs, Engine::CancellationToken token);
    // Whether the device has a connection at all; sends nothing.
    bool IsInternetReachable() const;
    bool IsReady() const { return !isBusy_; }

private:
    Engine::Network& network_;
    bool isBusy_ = false;
};

}  // namespace Infrastructure

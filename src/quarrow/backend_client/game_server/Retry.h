// How often and when a failed call is made again. The game asks for no repetition anywhere.
#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "engine/base/Random.h"
#include "quarrow/backend_client/requests/Request.h"

namespace GameServer {

// One past repetition, in milliseconds.
struct Retry {
    int exponentialBackoff = 0;
    int jitterBackoff = 0;
};

// Turns a delay into the one to wait, so that many players do not come back at once.
using Jitter = std::function<int(const std::vector<Retry>& history, int delay, Engine::Random& random)>;

namespace RetryJitter {
// Anything from nothing up to the delay.
int FullJitter(const std::vector<Retry>& history, int delay, Engine::Random& random);
}  // namespace RetryJitter

struct RetryConfiguration {
    int baseDelayMs = 500;
    int maxAttempts = 4;  // all sends together
    Jitter jitter = RetryJitter::FullJitter;
    std::function<void(int count, const Retry& retry)> retryListener;
};

// The waits of one call: each time twice as long, then jittered.
class GameServerRetrySettings final : public Velmora::Services::Requests::Http::IRetrySettings {
public:
    // The same key draws the same delays.
    GameServerRetrySettings(RetryConfiguration configuration, std::string_view jitterKey);

    int AttemptCount() const override { return configuration_.maxAttempts; }
    int GetNextRetryInterval() override;
    const std::vector<Retry>& Retries() const { return retries_; }

private:
    RetryConfiguration configuration_;
    std::vector<Retry> retries_;
    Engine::Random random_;
};

}  // namespace GameServer

/*
 * Works out the waits between the tries of one call; the list of past waits also serves as the
 * count of doublings.
 */
#include "quarrow/backend_client/game_server/Retry.h"

#include <cmath>

namespace GameServer {

int RetryJitter::FullJitter(const std::vector<Retry>&, int delay, Engine::Random& random) {
    // The history plays no part: a delay of 1000 and a draw of 0.25 give 250.
    return static_cast<int>(std::lround(static_cast<float>(delay) * random.Value()));
}

GameServerRetrySettings::GameServerRetrySettings(RetryConfiguration configuration, std::string_view jitterKey)
    : configuration_(std::move(configuration)), random_(std::hash<std::string_view>()(jitterKey)) {}

int GameServerRetrySettings::GetNextRetryInterval() {
    // More doublings than this would not fit the number.
    int doublings = std::min(static_cast<int>(retries_.size()), 20);
    // Shifted in 64 bits, then capped. A base of 500 gives 500, 1000, 2000; a base of 4000 reaches
    // the cap at 20 doublings.
    int64_t delay =
        std::min<int64_t>(static_cast<int64_t>(configuration_.baseDelayMs) << doublings, INT32_MAX);
    // The jitter sees earlier waits only, while the listener's count includes this one and so
    // starts at 1.
    Retry retry{static_cast<int>(delay), configuration_.jitter(retries_, static_cast<int>(delay), random_)};
    retries_.push_back(retry);
    if (configuration_.retryListener) configuration_.retryListener(static_cast<int>(retries_.size()), retry);
    return retry.jitterBackoff;
}

}  // namespace GameServer

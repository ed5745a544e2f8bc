// The pauses between tries to reach somebody who doesn't answer: short at first, as after a tunnel, longer while
// it lasts.
//
//     for (RetryPause pause; !co_await ReachAsync();) co_await Engine::UnscaledSeconds(pause.Next());
#pragma once

#include <algorithm>
#include <utility>

namespace Infrastructure {

class RetryPause {
public:
    float Next() { return std::exchange(seconds_, std::min(seconds_ * 2, Longest)); }
    void Reset() { seconds_ = First; }

private:
    static constexpr float First = 5, Longest = 60;
    float seconds_ = First;
};

}  // namespace Infrastructure

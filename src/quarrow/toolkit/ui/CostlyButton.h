// Marks a button that spends money, coins or lives, or gives something up. When its popup comes into view it
// takes taps a moment later than the rest: a tap that was meant for what lay there before must cost nothing.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Infrastructure {

struct CostlyButton final : Engine::Component {
    explicit CostlyButton(float holdSeconds = 0.8f) : seconds(holdSeconds) {}

    const float seconds;
};

}  // namespace Infrastructure

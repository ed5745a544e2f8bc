// Marks a button that spends money, coins or lives, or gives something up. When it comes into view it takes taps
// a moment later than the rest: a tap that was meant for what lay there before must cost nothing. Popups see to
// that when they open; who moves such buttons in an open one calls HoldAll.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/TapLock.h"

namespace Infrastructure {

struct CostlyButton final : Engine::Component {
    static constexpr float UsualSeconds = 0.8f;
    explicit CostlyButton(float holdSeconds = UsualSeconds) : seconds(holdSeconds) {}
    // Those on and below an object.
    static void HoldAll(const Engine::SceneObject& object) {
        for (CostlyButton* button : object.FindAllBelow<CostlyButton>(true))
            Engine::TapLock::Hold(button->Object(), button->seconds);
    }

    float seconds;
};

}  // namespace Infrastructure

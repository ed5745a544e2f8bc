// Does something as soon as its object is shown, and then every second until it is hidden: a countdown is
// written anew.
//
//     timer.Object().Add<EverySecond>([&] { timer.SetText(TimeUtils::GetTimeStringForWidget(TimeRest())); });
#pragma once

#include <functional>

#include "engine/base/FrameClock.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Infrastructure {

class EverySecond final : public Engine::Component {
public:
    explicit EverySecond(std::function<void()> act) : act_(std::move(act)) {}

    void OnEnabled() override { untilNext_ = 0; }
    void Update() override {
        untilNext_ -= GetWorld().Clock().UnscaledDelta();
        if (untilNext_ > 0) return;
        untilNext_ = 1;
        act_();
    }

private:
    std::function<void()> act_;
    float untilNext_ = 0;
};

}  // namespace Infrastructure

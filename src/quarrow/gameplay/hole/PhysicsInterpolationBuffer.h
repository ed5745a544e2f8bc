// The last few places of something that moves in physics steps, from which it is shown smoothly at any frame
// rate: one step behind, where everything else that moves is shown too.
#pragma once

#include <array>

#include "engine/base/FrameClock.h"
#include "engine/base/Math.h"

namespace Features::Level {

class PhysicsInterpolationBuffer {
public:
    static constexpr int Min = 2;
    static constexpr int Max = 4;

    void AddValue(Engine::Vec3 value, double time) {
        buffer_[(startIdx_ + length_) % Max] = {value, time};
        if (length_ < Max) {
            ++length_;
        } else {
            startIdx_ = (startIdx_ + 1) % Max;
        }
    }

    bool HaveValues() const { return length_ >= Min; }
    void Clear() { length_ = startIdx_ = 0; }

    // Where it was a physics step ago. There must be a value.
    Engine::Vec3 GetValue(double now) const {
        double time = now - Engine::FrameClock::FixedStep;
        for (int i = 0; i + 1 < length_; ++i) {
            const PhysicsState& earlier = At(i);
            const PhysicsState& later = At(i + 1);
            if (time > later.time) continue;
            double gap = later.time - earlier.time;
            double share = gap > 0 ? std::clamp((time - earlier.time) / gap, 0.0, 1.0) : 0;
            return glm::mix(earlier.value, later.value, static_cast<float>(share));
        }
        return At(length_ - 1).value;
    }

private:
    struct PhysicsState {
        Engine::Vec3 value{0};
        double time = 0;
    };
    const PhysicsState& At(int i) const { return buffer_[(startIdx_ + i) % Max]; }

    std::array<PhysicsState, Max> buffer_;
    int length_ = 0;
    int startIdx_ = 0;
};

}  // namespace Features::Level

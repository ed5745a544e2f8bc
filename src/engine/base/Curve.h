// A curve through keyframes, each with the slope on either side, as designers draw them for eases and speeds.
#pragma once

#include <vector>

namespace Engine {

struct Keyframe {
    float time = 0;
    float value = 0;
    float inTangent = 0;
    float outTangent = 0;
};

class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<Keyframe> keys) : keys_(std::move(keys)) {}
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);

    bool Empty() const { return keys_.empty(); }
    const std::vector<Keyframe>& Keys() const { return keys_; }
    // Before the first key its value holds, after the last key the last one's; an empty curve is 0.
    float Evaluate(float time) const;

private:
    std::vector<Keyframe> keys_;
};

}  // namespace Engine

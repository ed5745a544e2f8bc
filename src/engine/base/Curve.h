// A curve through keyframes, each with the slope on either side, as designers draw them for eases and speeds.
// In JSON it is a list of keys: [time, value], or [time, value, inTangent, outTangent] where the slopes
// matter.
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
    // A smooth way through the keys' times and values, which never leaves the range between two neighbours:
    // each key's slopes are worked out.
    static Curve Through(std::vector<Keyframe> keys);

    bool Empty() const { return keys_.empty(); }
    const std::vector<Keyframe>& Keys() const { return keys_; }
    // Before the first key its value holds, after the last key the last one's; an empty curve is 0.
    float Evaluate(float time) const;

private:
    std::vector<Keyframe> keys_;
};

}  // namespace Engine

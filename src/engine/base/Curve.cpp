#include "engine/base/Curve.h"

#include <algorithm>

namespace Engine {

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    float slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

Curve Curve::Through(std::vector<Keyframe> keys) {
    auto slopeAfter = [&](size_t i) {
        return (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
    };
    for (size_t i = 0; keys.size() > 1 && i < keys.size(); ++i) {
        float before = slopeAfter(i > 0 ? i - 1 : 0);
        float after = slopeAfter(std::min(i, keys.size() - 2));
        // Level at a peak; elsewhere nearer to the flatter side.
        float slope = before * after > 0 ? 2 * before * after / (before + after) : 0;
        keys[i].inTangent = keys[i].outTangent = slope;
    }
    return Curve(std::move(keys));
}

float Curve::Evaluate(float time) const {
    if (keys_.empty()) return 0;
    auto next = std::upper_bound(keys_.begin(), keys_.end(), time,
                                 [](float t, const Keyframe& key) { return t < key.time; });
    if (next == keys_.begin()) return next->value;
    if (next == keys_.end()) return keys_.back().value;
    const Keyframe& a = next[-1];
    const Keyframe& b = *next;
    float span = b.time - a.time;
    float t = (time - a.time) / span;
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.inTangent;
}

}  // namespace Engine

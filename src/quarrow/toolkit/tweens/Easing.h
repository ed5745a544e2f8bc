// How progress is bent on its way from 0 to 1: the well-known ease functions by name, or a designer's curve.
#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Enum.h"

namespace Infrastructure {

// Tables name them; the numbers are stored.
ENGINE_ENUM(Ease, uint8_t, Default = 0, Linear = 1, InSine = 2, OutSine = 3, InOutSine = 4, InQuad = 5,
            OutQuad = 6, InOutQuad = 7, InCubic = 8, OutCubic = 9, InOutCubic = 10, InQuart = 11,
            OutQuart = 12, InOutQuart = 13, InQuint = 14, OutQuint = 15, InOutQuint = 16, InExpo = 17,
            OutExpo = 18, InOutExpo = 19, InCirc = 20, OutCirc = 21, InOutCirc = 22, InElastic = 23,
            OutElastic = 24, InOutElastic = 25, InBack = 26, OutBack = 27, InOutBack = 28, InBounce = 29,
            OutBounce = 30, InOutBounce = 31,
            Custom = 255);  // a curve of its own

struct StandardEasing {
    // `t` from 0 to 1. The back and elastic eases swing beyond that on their way.
    static float Evaluate(float t, Ease ease);
    static float InElastic(float t);
    static float OutElastic(float t);
    static float OutBounce(float t);
};

// A curve sampled at even steps, for code that evaluates it very often.
// Nothing in the game uses this yet: it waits for curves that are read thousands of times a frame.
class CachedAnimationCurve {
public:
    CachedAnimationCurve(const Engine::Curve& curve, int resolution);
    float Evaluate(float t) const;

private:
    std::vector<float> samples_;
};

}  // namespace Infrastructure

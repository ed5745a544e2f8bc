// The way of a punch (a push that swings back and settles) or a shake (jitter that may fade out): values to
// reach one after another, the last one always where it began.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {
class Random;
}

namespace Infrastructure {

struct VectorStep {
    Engine::Vec3 target;  // a position, angles in degrees or a scale
    float duration;       // seconds
};

struct PunchParams {
    Engine::Vec3 direction{0};
    float duration = 0.3f;
    int countPerSec = 10;
    float elasticity = 1;                // how far it swings to the other side, 0 to 1
    std::optional<Engine::Vec3> around;  // where it comes to rest; what is there now when left out
};

struct ShakeParams {
    Engine::Vec3 strength{0};
    float duration = 0.3f;
    int countPerSec = 10;
    float angleRandomness = 90;  // degrees
    bool fadeOut = true;
    bool isFullRandomness = true;  // to both sides
    std::optional<Engine::Vec3> around;
};

// Both replace what `steps` held.
struct VectorStepsCalculator {
    static void GetRandomPunches(std::vector<VectorStep>& steps, Engine::Vec3 around,
                                 const PunchParams& punch);
    static void GetRandomShakes(std::vector<VectorStep>& steps, Engine::Vec3 around, const ShakeParams& shake,
                                Engine::Random& random);
    // So far in the plane, so many degrees from its x axis.
    static Engine::Vec3 Vector3FromAngle(float degrees, float magnitude);
};

}  // namespace Infrastructure

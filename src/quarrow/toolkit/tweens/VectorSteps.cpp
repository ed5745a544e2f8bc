/*
 * Turns a punch or a shake into a list of timed targets around a resting value. SetUpSteps first
 * lays out the whole list, every target at rest and the time already shared out; the two public
 * methods then add an offset to each target but the last. That untouched step is what brings the
 * motion home.
 */
#include "quarrow/toolkit/tweens/VectorSteps.h"

#include "engine/base/Random.h"

namespace Infrastructure {
namespace {

using Engine::Vec3;

Vec3 Limit(Vec3 v, float length) {
    return glm::dot(v, v) > length * length ? glm::normalize(v) * length : v;
}

// At least two steps, one out and one back, which last `duration` together: all the same or each longer than
// the one before.
void SetUpSteps(std::vector<VectorStep>& steps, Vec3 around, float duration, int countPerSec, bool grow) {
    // The fraction is cut off: 10 per second over 0.35 seconds gives 3 steps.
    auto count = static_cast<size_t>(std::max(static_cast<double>(countPerSec) * duration, 2.0));
    steps.assign(count, {around, 0});
    // The sum 1 + 2 + ... + count, so that growing steps still fill the duration: 3 steps in 0.3
    // seconds last 0.05, 0.1 and 0.15.
    float all = grow ? static_cast<float>(count * (count + 1)) / 2 : static_cast<float>(count);
    for (size_t i = 0; i < count; ++i)
        steps[i].duration = duration * (grow ? static_cast<float>(i + 1) : 1) / all;
}

}  // namespace

void VectorStepsCalculator::GetRandomPunches(std::vector<VectorStep>& steps, Vec3 around,
                                             const PunchParams& punch) {
    SetUpSteps(steps, around, punch.duration, punch.countPerSec, true);
    const float elasticity = std::clamp(punch.elasticity, 0.0f, 1.0f);
    float strength = glm::length(punch.direction);
    const float loss = strength / static_cast<float>(steps.size());
    // Even steps go out along the direction, odd ones go back scaled by elasticity. A punch of
    // length 6 in 3 steps loses 2 each time: +6, then -4 at full elasticity, then rest.
    for (size_t i = 0; i + 1 < steps.size(); ++i, strength -= loss) {
        steps[i].target +=
            i % 2 ? -Limit(punch.direction, elasticity * strength) : Limit(punch.direction, strength);
    }
}

void VectorStepsCalculator::GetRandomShakes(std::vector<VectorStep>& steps, Vec3 around,
                                            const ShakeParams& shake, Engine::Random& random) {
    SetUpSteps(steps, around, shake.duration, shake.countPerSec, shake.fadeOut);
    auto turn = [&] {
        return random.Range(shake.isFullRandomness ? -shake.angleRandomness : 0, shake.angleRandomness);
    };
    Vec3 limits = shake.strength;
    float strength = glm::length(limits);
    const float loss = shake.fadeOut ? strength / static_cast<float>(steps.size()) : 0;
    float angle = random.Range(0.0f, 360.0f);
    for (size_t i = 0; i + 1 < steps.size(); ++i, strength -= loss) {
        // To the other side each time, and out of the plane by as much again.
        if (i > 0) angle += turn() - 180;
        limits = Limit(limits, strength);
        Vec3 way = Engine::FromEuler({0, turn(), 0}) * Vector3FromAngle(angle, strength);
        // Shortens each axis by its own limit, measuring the length anew because the axis before
        // may have changed it. An axis with limit 0 stays still.
        for (int axis = 0; axis < 3; ++axis) {
            float length = glm::length(way);
            if (length > std::abs(limits[axis])) way[axis] *= limits[axis] / length;
        }
        float length = glm::length(way);
        // Restores the full strength, so the limits shape the direction only. Zero strength leaves
        // the step at rest instead of dividing by zero.
        if (length > 0.00001f) steps[i].target += way * (strength / length);
    }
}

Vec3 VectorStepsCalculator::Vector3FromAngle(float degrees, float magnitude) {
    float angle = glm::radians(degrees);
    return {std::cos(angle) * magnitude, std::sin(angle) * magnitude, 0};
}

}  // namespace Infrastructure

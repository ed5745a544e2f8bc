// Places, distances and draws of the level.
//
// The game uses only GetClosestPoint so far. The others wait for things that are thrown, aimed or drawn
// by lot.
#pragma once

#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Random.h"

namespace Engine {
class Collider;
class Transform;
}  // namespace Engine

namespace Infrastructure::GameplayUtils {

using Engine::Random;
using Engine::Vec3;

// Along z: the centre first, then alternately to both sides, as far as half the length.
std::vector<Vec3> GetPositionsFromCenterToSides(float height, float length, int posCount);
// In a row along the object's own x, around where it stands.
std::vector<Vec3> GetPositionsStraightLine(const Engine::Transform& transform, float offsetX, int posCount);

// Points at `range`, fanned out by the angle and its multiples to both sides of `forward`.
std::vector<Vec3> GetTargetPositionsAngled(Vec3 launchPos, Vec3 forward, float range, float angle,
                                           int posCount);
Vec3 GetTargetPosByAngle(Vec3 launchPos, Vec3 forward, float range, float angle);

// Between two circles around a centre, standing (2d) or lying on the table (3d).
Vec3 GetRandomPointInCircle2d(Random& random, Vec3 center, float radiusMin, float radiusMax);
Vec3 GetRandomPointInCircle3d(Random& random, Vec3 center, float radiusMin, float radiusMax);

// Draws an index as often as its weight says; weights of 0 and below are never drawn. -1 when `totalWeight`
// is more than the weights give and nothing was hit.
bool TryGetRandomByWeight(Random& random, std::span<const int> weights, int totalWeight, int& resultIndex);

// Whether the target lies in a cone of `angle` degrees around the direction.
bool IsInAngle(Vec3 sourceDir, Vec3 sourcePos, Vec3 targetPos, float angle);

// On the nearest of the colliders; the point itself when it lies on one of them, or when there are none. Null
// stands for one that is gone.
Vec3 GetClosestPoint(std::span<Engine::Collider* const> colliders, Vec3 point);

// How the distance compares with the gap between two points: DistanceLess says `distance < gap`.
inline float SquaredGap(Vec3 from, Vec3 to) {
    return glm::dot(to - from, to - from);
}
inline bool DistanceLess(float distance, Vec3 from, Vec3 to) {
    return distance * distance < SquaredGap(from, to);
}
inline bool DistanceGreater(float distance, Vec3 from, Vec3 to) {
    return distance * distance > SquaredGap(from, to);
}
inline bool DistanceLessOrEqual(float distance, Vec3 from, Vec3 to) {
    return !DistanceGreater(distance, from, to);
}
inline bool DistanceGreaterOrEqual(float distance, Vec3 from, Vec3 to) {
    return !DistanceLess(distance, from, to);
}
bool DistanceEqual(float distance, Vec3 from, Vec3 to);

// Appends `count` different elements. The source comes out in another order. False, and nothing changed, when
// it has fewer or none are asked for. (A whole list is shuffled by Random::Shuffle.)
template <class T>
bool TryGetRandomUniqueElements(Random& random, std::vector<T>& source, int count, std::vector<T>& result) {
    if (count <= 0 || source.size() < static_cast<size_t>(count)) return false;
    for (int i = 0; i < count; ++i)
        std::swap(source[i], source[random.Range(i, static_cast<int>(source.size()))]);
    result.insert(result.end(), source.begin(), source.begin() + count);
    return true;
}

}  // namespace Infrastructure::GameplayUtils

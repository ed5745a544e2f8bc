#include "quarrow/core/utilities/GameplayUtils.h"

#include <limits>

#include "engine/physics/Collider.h"

namespace Infrastructure::GameplayUtils {

std::vector<Vec3> GetPositionsFromCenterToSides(float height, float length, int posCount) {
    if (posCount < 2) return {Vec3(0, height, 0)};
    std::vector<Vec3> positions;
    float step = length / 2 / static_cast<float>(posCount / 2 * 2);
    for (int i = 0; i < posCount; ++i) {
        positions.emplace_back(0, height, step * static_cast<float>(i % 2 == 0 ? i : -(i + 1)));
    }
    return positions;
}

std::vector<Vec3> GetPositionsStraightLine(const Engine::Transform& transform, float offsetX, int posCount) {
    posCount = std::max(posCount, 1);
    std::vector<Vec3> positions;
    float middle = static_cast<float>(posCount - 1) / 2;
    for (int i = 0; i < posCount; ++i) {
        positions.push_back(transform.PointToWorld({(static_cast<float>(i) - middle) * offsetX, 0, 0}));
    }
    return positions;
}

std::vector<Vec3> GetTargetPositionsAngled(Vec3 launchPos, Vec3 forward, float range, float angle,
                                           int posCount) {
    std::vector<Vec3> positions;
    for (int i = 0; i < posCount; ++i) {
        float turn = angle * static_cast<float>(i / 2 + 1);
        positions.push_back(GetTargetPosByAngle(launchPos, forward, range, i % 2 == 0 ? turn : -turn));
    }
    return positions;
}

Vec3 GetTargetPosByAngle(Vec3 launchPos, Vec3 forward, float range, float angle) {
    return launchPos + Engine::FromEuler({0, angle, 0}) * forward * range;
}

Vec3 GetRandomPointInCircle2d(Random& random, Vec3 center, float radiusMin, float radiusMax) {
    float radius = random.Range(radiusMin, radiusMax), angle = random.Range(-Engine::Pi, Engine::Pi);
    return {center.x + radius * std::cos(angle), center.y + radius * std::sin(angle), 0};
}

Vec3 GetRandomPointInCircle3d(Random& random, Vec3 center, float radiusMin, float radiusMax) {
    float radius = random.Range(radiusMin, radiusMax), angle = random.Range(-Engine::Pi, Engine::Pi);
    return {center.x + radius * std::cos(angle), center.y, center.z + radius * std::sin(angle)};
}

bool TryGetRandomByWeight(Random& random, std::span<const int> weights, int totalWeight, int& resultIndex) {
    resultIndex = -1;
    if (weights.empty()) return false;
    int64_t left = random.Range(0, totalWeight);
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] <= 0) continue;
        left -= weights[i];
        if (left < 0) {
            resultIndex = static_cast<int>(i);
            return true;
        }
    }
    return false;
}

bool IsInAngle(Vec3 sourceDir, Vec3 sourcePos, Vec3 targetPos, float angle) {
    Vec3 toTarget = targetPos - sourcePos;
    float distance = glm::length(toTarget), length = glm::length(sourceDir);
    if (distance < 0.00001f || length == 0) return angle > 0;
    float cosine = glm::dot(sourceDir, toTarget) / (distance * length);
    return glm::degrees(std::acos(std::clamp(cosine, -1.0f, 1.0f))) < angle / 2;
}

Vec3 GetClosestPoint(std::span<Engine::Collider* const> colliders, Vec3 point) {
    constexpr float OnIt = 0.01f;
    Vec3 closest = point;
    float least = std::numeric_limits<float>::max();
    for (Engine::Collider* collider : colliders) {
        if (!collider) continue;
        Vec3 candidate = collider->ClosestPoint(point);
        float distance = glm::distance(candidate, point);
        if (distance <= OnIt) return point;
        if (distance >= least) continue;
        least = distance;
        closest = candidate;
    }
    return closest;
}

bool DistanceEqual(float distance, Vec3 from, Vec3 to) {
    float squared = distance * distance, gap = SquaredGap(from, to);
    float tolerance =
        std::max(0.000001f * std::max(squared, gap), 8 * std::numeric_limits<float>::denorm_min());
    return std::abs(squared - gap) < tolerance;
}

}  // namespace Infrastructure::GameplayUtils

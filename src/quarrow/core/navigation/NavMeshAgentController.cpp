/*
 * Hands orders on to the agent while it is enabled and stands on a mesh, and drops them otherwise.
 * Questions then get a harmless answer: the object's own position or an invalid path.
 */
#include "quarrow/core/navigation/NavMeshAgentController.h"

#include "engine/scene/SceneObject.h"

namespace Infrastructure {

using namespace Engine;

void NavMeshAgentController::Move(Vec3 direction, float speed, float deltaTime) {
    if (IsAgentReady()) agent_.Move(direction * speed * deltaTime);
}

void NavMeshAgentController::SetDestination(Vec3 point, float speed, bool ignorePartialPath) {
    if (!IsAgentReady()) return;
    // The new speed counts even when the destination below stays as it is.
    agent_.speed = speed;
    Vec3 change = point - agent_.Destination();
    // This compares squares: a point within 0.00001 of the present destination keeps the path,
    // which needn't be searched again.
    if (agent_.HasPath() && glm::dot(change, change) < 1e-10f) return;
    // At the end of a partial path no distance remains, and the agent is free to go elsewhere.
    bool isPartial = agent_.Path().status == NavPathStatus::Partial && agent_.RemainingDistance() > 0;
    if (!isPartial || ignorePartialPath) agent_.SetDestination(point);
}

Vec3 NavMeshAgentController::GetDestinationPoint() const {
    return IsAgentReady() ? agent_.Destination() : GetTransform().Position();
}

void NavMeshAgentController::ResetPath() {
    if (IsAgentReady()) agent_.ResetPath();
}

void NavMeshAgentController::Warp(Vec3 point) {
    // Asks only for an enabled agent, so that one that is off the mesh can still be put somewhere
    // else.
    if (agent_.Enabled()) agent_.Warp(point);
}

NavPathStatus NavMeshAgentController::CalculatePath(Vec3 from, Vec3 to) const {
    return IsAgentReady() ? agent_.Mesh().FindPath(from, to).status : NavPathStatus::Invalid;
}

}  // namespace Infrastructure

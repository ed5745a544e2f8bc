/*
 * Moves an object along a NavMesh path whose first corner is always the object's current place.
 * Each Update shortens the path from the front, and clears it on arrival.
 */
#include "engine/navigation/NavMeshAgent.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

bool NavMeshAgent::IsOnNavMesh() const {
    return mesh_ && mesh_->Contains(GetTransform().Position());
}

void NavMeshAgent::SetDestination(Vec3 destination) {
    // Kept as asked even if the path ends short of it, so Move can plan for the same target again.
    destination_ = destination;
    path_ = mesh_->FindPath(GetTransform().Position(), destination);
}

void NavMeshAgent::Move(Vec3 offset) {
    Vec3 from = GetTransform().Position();
    GetTransform().SetPosition(mesh_->Nearest(from + offset));
    // The old path starts where the object was, and the next Update would pull it back there.
    if (HasPath()) SetDestination(destination_);
}

void NavMeshAgent::Warp(Vec3 position) {
    GetTransform().SetPosition(position);
    ResetPath();
}

void NavMeshAgent::Update() {
    if (!HasPath()) return;
    std::vector<Vec3>& corners = path_.corners;
    float left = speed * GetWorld().Clock().Delta();
    // With 2 to go and corners 1.5 and then 4 apart, the first is used up and the remaining 0.5
    // covers an eighth of the next.
    while (corners.size() > 1) {
        float distance = glm::distance(corners[0], corners[1]);
        if (distance > left) {
            corners[0] += (corners[1] - corners[0]) * (left / distance);
            break;
        }
        left -= distance;
        corners.erase(corners.begin());
    }
    GetTransform().SetPosition(corners[0]);
    if (corners.size() == 1) ResetPath();
}

}  // namespace Engine

// Walks its object over a NavMesh: at once towards each new destination, round corners, as far as there is a
// way.
#pragma once

#include "engine/navigation/NavMesh.h"
#include "engine/scene/Component.h"

namespace Engine {

class NavMeshAgent final : public Component {
public:
    explicit NavMeshAgent(const NavMesh& mesh) : mesh_(mesh) {}

    const NavMesh& Mesh() const { return *mesh_; }
    bool IsOnNavMesh() const;

    float speed = 3.5f;
    int avoidancePriority = 50;  // the lower one goes first where two meet

    void SetDestination(Vec3 destination);
    Vec3 Destination() const { return destination_; }
    const NavPath& Path() const { return path_; }
    bool HasPath() const { return !path_.corners.empty(); }
    void ResetPath() { path_ = {}; }
    float RemainingDistance() const { return path_.Length(); }

    // By that much, but never off the mesh.
    void Move(Vec3 offset);
    void Warp(Vec3 position);
    void Update() override;

private:
    Ref<const NavMesh> mesh_;
    Vec3 destination_{0};
    NavPath path_;  // from here
};

}  // namespace Engine

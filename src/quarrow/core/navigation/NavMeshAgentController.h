// Moves a character along paths of a navigation mesh, and keeps what its agent can't do at the moment
// harmless: without a mesh under its feet nothing happens.
//
// Nothing in the game uses this yet: it waits for characters that walk.
#pragma once

#include "engine/navigation/NavMeshAgent.h"

namespace Infrastructure {

class NavMeshAgentController final : public Engine::Component {
public:
    explicit NavMeshAgentController(Engine::NavMeshAgent& agent) : agent_(agent) {}

    bool IsAgentReady() const { return agent_.Enabled() && agent_.IsOnNavMesh(); }

    void Move(Engine::Vec3 direction, float speed, float deltaTime);
    void SetAvoidancePriority(int value) { agent_.avoidancePriority = value; }
    // While the agent is on its way to the end of a partial path, only `ignorePartialPath` turns it
    // elsewhere.
    void SetDestination(Engine::Vec3 point, float speed, bool ignorePartialPath);
    Engine::Vec3 GetDestinationPoint() const;
    void ResetPath();
    void Warp(Engine::Vec3 point);

    Engine::NavPathStatus CalculatePath(Engine::Vec3 from, Engine::Vec3 to) const;
    bool HasPath(Engine::Vec3 from, Engine::Vec3 to) const {
        return CalculatePath(from, to) == Engine::NavPathStatus::Complete;
    }
    bool HasPath() const { return IsAgentReady() && agent_.HasPath(); }
    // Whether the straight line is blocked.
    bool Raycast(Engine::Vec3 from, Engine::Vec3 to) const { return agent_.Mesh().Raycast(from, to); }

private:
    Engine::NavMeshAgent& agent_;
};

}  // namespace Infrastructure

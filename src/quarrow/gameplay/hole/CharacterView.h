// The hole as it is in the scene: an opening in the ground that physics knows, moved in physics steps, and what the player
// sees of it, which follows every frame. It carries the triggers that swallow things.
#pragma once

#include "engine/physics/GroundOpening.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/gameplay/hole/PhysicsInterpolationBuffer.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class PhysicsWorld;
class RenderWorld;
}  // namespace Engine
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class LayerChanger;

class CharacterView final : public Engine::Component {
public:
    CharacterView(Engine::PhysicsWorld& physics, Engine::RenderWorld& renderWorld, Events::CollectItemEvent& collectItemEvent);
    ~CharacterView() override;

    // Where it starts, and its radius.
    void Initialize(float startScale, Engine::Vec3 startPos);
    void Deinitialize();

    void Tick(Engine::Vec2 input, float dt);
    void FixedTick(Engine::Vec2 input, float moveSpeed, float dt);
    void StopMove();

    void SetScale(float value);

    // Where the player sees it.
    Engine::Vec3 GetPosition() const { return viewRoot_->GetTransform().Position(); }
    Engine::SceneObject& GetViewRoot() const { return *viewRoot_; }

    void OnCreated() override;

private:
    void ShowOpening();

    Engine::RenderWorld& renderWorld_;
    Events::CollectItemEvent& collectItemEvent_;
    Engine::GroundOpening opening_;
    Engine::SceneObject* viewRoot_ = nullptr;
    LayerChanger* layerChanger_ = nullptr;
    Infrastructure::BroTweenSafe scaleTween_;
    PhysicsInterpolationBuffer moveInterpolator_;
};

// A stick's tilt as a direction on the table: the full length, however far it is tilted.
Engine::Vec3 MoveDirection(Engine::Vec2 input);

}  // namespace Features::Level

// The hole as it is in the scene: an opening in the ground that physics knows, moved in physics steps, and
// what the player sees of it, which follows every frame. It carries the triggers that swallow things, its
// effects and its progress.
#pragma once

#include "engine/physics/GroundOpening.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/gameplay/hole/PhysicsInterpolationBuffer.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class PhysicsWorld;
class RenderWorld;
class UiSystem;
struct RenderView;
}  // namespace Engine
namespace Features::Events {
class CollectItemEvent;
}
namespace Features::LevelConfiguration {
class LevelTableView;
}

namespace Features::Level {

class CharacterFXController;
class LayerChanger;
class ProgressSceneView;

// The hole's looks.
enum class CharacterViewType : int32_t {
    Base = 0,
    Boosted = 1,  // the size booster runs
    SuperSpeed = 2,
};

class CharacterView final : public Engine::Component {
public:
    struct Services {
        Engine::PhysicsWorld& physics;
        Engine::RenderWorld& renderWorld;
        const Engine::RenderView& camera;
        Engine::UiSystem& ui;
        Events::CollectItemEvent& collectItemEvent;
        const LevelConfiguration::LevelTableView& table;  // which it does not leave
        float largestThing;                               // on the table
    };
    explicit CharacterView(const Services& services);
    ~CharacterView() override;

    // Where it starts, and its radius.
    void Initialize(float startScale, Engine::Vec3 startPos);
    void Deinitialize();

    // A stick's tilt sets the direction only: any tilt moves at full speed.
    void Tick(Engine::Vec2 input, float dt);
    void FixedTick(Engine::Vec2 input, float moveSpeed, float dt);
    void StopMove();

    // Things feel the new radius at once, the player sees it grow.
    void SetScale(float value);
    void SetCharacterViewType(CharacterViewType type);
    void PlayLevelUpFx();
    // Something has gone down.
    void Gulp() { gulp_ = 1; }
    CharacterFXController& Effects() const { return *fxController_; }
    ProgressSceneView& Progress() const { return *progressView_; }

    // Where the player sees it.
    Engine::Vec3 GetPosition() const { return viewRoot_->GetTransform().Position(); }
    Engine::SceneObject& GetViewRoot() const { return *viewRoot_; }

    void OnCreated() override;
    void PhysicsStep() override;
    void LateUpdate() override;

private:
    void ShowArrow();

    Services services_;
    Engine::GroundOpening opening_;
    Engine::SceneObject* viewRoot_ = nullptr;
    LayerChanger* layerChanger_ = nullptr;
    ProgressSceneView* progressView_ = nullptr;
    CharacterFXController* fxController_ = nullptr;

    std::optional<Engine::Vec3> wish_;  // where the player wants it after this step
    float gulp_ = 0;                    // 1 to 0
    bool isArrowShown_ = false;
    float arrowTurn_ = 0;  // degrees
    Engine::Color arrowColor_;
    Infrastructure::BroTweenSafe scaleTween_;
    PhysicsInterpolationBuffer moveInterpolator_;
};

// A stick's tilt as a direction on the table, 1 long, or 0 for hardly any.
Engine::Vec3 MoveDirection(Engine::Vec2 input);

}  // namespace Features::Level

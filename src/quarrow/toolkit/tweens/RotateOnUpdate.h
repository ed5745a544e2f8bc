// Turns a thing about its own axes by so many degrees every frame.
// Nothing in the game uses this yet: it waits for decorations that spin.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Infrastructure {

class RotateOnUpdate final : public Engine::Component {
public:
    RotateOnUpdate(Engine::SceneObject& target, Engine::Vec3 angles)
        : target_(target), turn_(Engine::FromEuler(angles)) {}

    void Update() override {
        if (!target_) return SetEnabled(false);
        Engine::Transform& transform = target_->GetTransform();
        transform.SetLocalRotation(glm::normalize(transform.LocalRotation() * turn_));
    }

private:
    Engine::Ref<Engine::SceneObject> target_;
    Engine::Quat turn_;
};

}  // namespace Infrastructure

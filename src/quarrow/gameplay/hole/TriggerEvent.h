// Tells whoever subscribes what enters and leaves the triggers on its object, for listeners that are no
// neighbours of them.
#pragma once

#include "engine/base/Event.h"
#include "engine/physics/Collider.h"

namespace Features::Level {

class TriggerEvent final : public Engine::Component, public Engine::TriggerListener {
public:
    Engine::Event<Engine::Collider&> OnEnter;
    Engine::Event<Engine::Collider&> OnExit;

    void OnTriggerEnter(Engine::Collider& other) override { OnEnter.Raise(other); }
    void OnTriggerExit(Engine::Collider& other) override { OnExit.Raise(other); }
};

}  // namespace Features::Level

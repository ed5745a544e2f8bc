// Raises an event for what enters and leaves the triggers on its object, for listeners that are no
// neighbours of them.
//
// Nothing in the game uses this yet: it waits for triggers whose listener is another object.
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

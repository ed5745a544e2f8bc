// On a booster's slot in the level's HUD: a finger that stays on it steers after a moment, so that a thumb
// which came down a little too low still plays. As long as it hasn't moved, its tap remains the slot's own.
#pragma once

#include "engine/ui/PointerEvents.h"

namespace Infrastructure {

class InputService;

class HoldToSteer final : public Engine::Component,
                          public Engine::IPointerDownListener,
                          public Engine::IPointerUpListener,
                          public Engine::IDragListener {
public:
    void Construct(InputService& input) { input_ = &input; }

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;

private:
    InputService* input_ = nullptr;
};

}  // namespace Infrastructure

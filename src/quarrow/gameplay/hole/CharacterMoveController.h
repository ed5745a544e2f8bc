// Puts the stick into the hole's movement: its body goes in physics steps, what is seen of it follows each
// frame.
#pragma once

namespace Engine {
class FrameClock;
}
namespace Infrastructure {
class InputService;
}

namespace Features::Level {

class CharacterView;

class CharacterMoveController {
public:
    CharacterMoveController(CharacterView& view, const Infrastructure::InputService& input,
                            const Engine::FrameClock& clock)
        : view_(view), input_(input), clock_(clock) {}

    // Units a second, at any tilt of the stick.
    void SetMoveSpeed(float value) { moveSpeed_ = value; }
    void Tick();
    void FixedTick();
    void StopMove();

private:
    CharacterView& view_;
    const Infrastructure::InputService& input_;
    const Engine::FrameClock& clock_;
    float moveSpeed_ = 0;
    bool isMoving_ = false;
};

}  // namespace Features::Level

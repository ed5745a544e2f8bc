// How the player steers: one joystick that appears wherever a finger comes down on the level. The hole reads it every
// frame and every physics step; whoever needs the player's full attention switches it off meanwhile.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class Canvas;
class Joystick;
class UiInput;
class UiSystem;
}  // namespace Engine

namespace Infrastructure {

class InputService final : public Engine::Component {
public:
    // Below the HUD, which gets its taps first.
    static constexpr int CanvasSortOrder = -1;

    InputService(Engine::UiSystem& ui, const Engine::UiInput& uiInput) : ui_(ui), uiInput_(uiInput) {}
    void OnCreated() override;
    void Initialize();

    // The stick's tilt while it is held, else 0.
    float X() const;
    float Y() const;
    bool HasInput() const;
    float Distance() const;

    void EnableInput();
    void DisableInput();
    void ResetInput();

    bool ScreenIsPressed() const;
    bool ScreenWasPressedThisFrame() const;

    Engine::Joystick& MovementJoystick() const { return *movementJoystick_; }

private:
    Engine::UiSystem& ui_;
    const Engine::UiInput& uiInput_;
    Engine::SceneObject* thisCanvas_ = nullptr;
    Engine::Joystick* movementJoystick_ = nullptr;
    bool isEnabled_ = false;
};

}  // namespace Infrastructure

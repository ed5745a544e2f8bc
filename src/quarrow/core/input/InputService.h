// How the player steers: one joystick that appears wherever a finger comes down on the level. The hole reads
// it every frame and every physics step; a screen that needs the player's full attention switches it off.
#pragma once

#include <optional>

#include "engine/ui/PointerEvents.h"
#include "quarrow/core/utilities/Timer.h"

namespace Engine {
class Canvas;
class Joystick;
class UiInput;
class UiSystem;
}  // namespace Engine

namespace Infrastructure {

class ConfigProvider;
class SystemSettingsConfig;

class InputService final : public Engine::Component {
public:
    // Below the HUD, which gets its taps first.
    static constexpr int CanvasSortOrder = -1;

    InputService(Engine::UiSystem& ui, Engine::UiInput& uiInput) : ui_(ui), uiInput_(uiInput) {}
    void Construct(const ConfigProvider& configProvider);
    void OnCreated() override;
    void Initialize();
    void Update() override;

    // The stick's tilt while it is held, else 0.
    float X() const;
    float Y() const;
    bool HasInput() const;
    float Distance() const;

    void EnableInput();
    void DisableInput();
    void ResetInput();
    // A finger that came down too early steers from now on.
    void TakeWaitingFinger();
    // Whether the hole can be steered.
    bool IsEnabled() const { return isEnabled_; }

    bool ScreenIsPressed() const;
    bool ScreenWasPressedThisFrame() const;

    // Of a finger on a booster's slot (HoldToSteer), which the stick takes over when it stays there.
    void OnSlotPressed(Engine::PointerEvent& event);
    void OnSlotDragged(Engine::PointerEvent& event);
    void OnSlotReleased(Engine::PointerEvent& event);

    Engine::Joystick& MovementJoystick() const { return *movementJoystick_; }

private:
    Engine::UiSystem& ui_;
    Engine::UiInput& uiInput_;
    Engine::SceneObject* thisCanvas_ = nullptr;
    Engine::Joystick* movementJoystick_ = nullptr;
    const SystemSettingsConfig* systemSettingsConfig_ = nullptr;
    Timer longTapTimer_{300, TimerUnit::Ms};
    std::optional<Engine::PointerEvent> lastPointerDownData_;
    bool redirectStarted_ = false;
    bool isEnabled_ = false;
};

}  // namespace Infrastructure

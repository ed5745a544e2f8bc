#include "quarrow/core/input/InputService.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"

namespace Infrastructure {

using namespace Engine;

namespace {

SceneObject& AddDisc(SceneObject& parent, const char* name, float size, Color fill, float line) {
    auto paint = [=](Painter& painter, const Rect& rect) {
        painter.Box(rect,
                    {.fill = fill, .radius = size, .line = line, .lineColor = Color::Rgb(0xFFFFFF, 0.55f)});
    };
    SceneObject& disc = Place(parent.AddChild(name)).Size(size);
    disc.Add<Shape>(paint).SetRaycastTarget(false);
    return disc;
}

}  // namespace

void InputService::OnCreated() {
    thisCanvas_ = &Object().AddRectChild("JoystickCanvas");
    thisCanvas_->Add<Canvas>(ui_, CanvasSortOrder);
    SceneObject& area = Place(thisCanvas_->AddChild("MovementJoystick")).Fill();
    area.Add<TapArea>();
    movementJoystick_ = &area.Add<Joystick>();
    SceneObject& base = AddDisc(area, "Base", 300, Color::Rgb(0x2C1B66, 0.16f), 7);
    SceneObject& knob = AddDisc(area, "Knob", 130, Color::Rgb(0xFFFFFF, 0.5f), 0);
    movementJoystick_->SetParts(base, knob);
    thisCanvas_->SetActive(false);
}

void InputService::Construct(const ConfigProvider& configProvider) {
    systemSettingsConfig_ = &configProvider.Get<SystemSettingsConfig>();
}

void InputService::Initialize() {
    const SettingsData& settings = systemSettingsConfig_->SettingsData();
    longTapTimer_.Reset(settings.tapEventRedirectDelayMs, TimerUnit::Ms);
    movementJoystick_->SetFollow(settings.haveJoystickFollow);
    redirectStarted_ = false;
    EnableInput();
}

void InputService::Update() {
    if (!isEnabled_ || !lastPointerDownData_ || redirectStarted_ || HasInput()) return;
    const SettingsData& settings = systemSettingsConfig_->SettingsData();
    if (!settings.tapEventRedirectToJoystick || !longTapTimer_.IsOffAfterUpdate(GetWorld().Clock().Delta()))
        return;
    redirectStarted_ = true;
    movementJoystick_->OnPointerDown(*lastPointerDownData_);
}

void InputService::OnSlotPressed(PointerEvent& event) {
    if (lastPointerDownData_) return;
    lastPointerDownData_ = event;
    longTapTimer_.Reset(systemSettingsConfig_->SettingsData().tapEventRedirectDelayMs, TimerUnit::Ms);
}

void InputService::OnSlotDragged(PointerEvent& event) {
    if (redirectStarted_) movementJoystick_->OnDrag(event);
}

void InputService::OnSlotReleased(PointerEvent& event) {
    if (!lastPointerDownData_ || lastPointerDownData_->pointer != event.pointer) return;
    if (redirectStarted_) {
        movementJoystick_->OnPointerUp(event);
        if (event.isDragging) event.clickable = nullptr;  // a finger that steers does not tap
    }
    lastPointerDownData_.reset();
    redirectStarted_ = false;
}

bool InputService::HasInput() const {
    return movementJoystick_->IsHeld();
}
float InputService::X() const {
    return movementJoystick_->Axis().x;
}
float InputService::Y() const {
    return movementJoystick_->Axis().y;
}
float InputService::Distance() const {
    return movementJoystick_->Distance();
}

void InputService::EnableInput() {
    if (isEnabled_) return;
    thisCanvas_->SetActive(true);
    isEnabled_ = true;
    TakeWaitingFinger();
}

void InputService::TakeWaitingFinger() {
    if (isEnabled_ && !HasInput()) uiInput_.PressAgain(movementJoystick_->Object());
}

void InputService::DisableInput() {
    if (!isEnabled_) return;
    ResetInput();
    thisCanvas_->SetActive(false);
    isEnabled_ = false;
}

void InputService::ResetInput() {
    if (!isEnabled_) return;
    movementJoystick_->Center();
    lastPointerDownData_.reset();
    redirectStarted_ = false;
}

bool InputService::ScreenIsPressed() const {
    return uiInput_.ScreenIsPressed();
}
bool InputService::ScreenWasPressedThisFrame() const {
    return uiInput_.ScreenWasPressedThisFrame();
}

}  // namespace Infrastructure

// Fingers and keys on their way to the interface. The named action map "UI" switches all of it: while it is
// off no button, list or text field reacts. TapLock does the same for a part of the interface.
//
// A finger that strays by a hair still taps: until it has moved further than the drag threshold it is where
// it came down on what it pressed, also when that moves or grows meanwhile.
#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/ui/PointerEvents.h"

namespace Engine {

class UiSystem;
struct InputEvent;

class ActionMap {
public:
    explicit ActionMap(std::string name) : name_(std::move(name)) {}

    const std::string& Name() const { return name_; }
    bool Enabled() const { return enabled_; }
    void Enable() { enabled_ = true; }
    void Disable() { enabled_ = false; }

private:
    std::string name_;
    bool enabled_ = true;
};

class UiInput {
public:
    explicit UiInput(UiSystem& ui);
    ~UiInput();

    // Once a frame, with what the display has polled.
    void Process(std::span<const InputEvent> events);

    // For a stick that has just appeared: a finger that lies on the screen and holds nothing else, because it came
    // too early, comes down on the target now. What lies between, a button perhaps, was not meant and isn't pressed.
    void PressAgain(SceneObject& target);

    // "UI"; null for any other name.
    ActionMap* FindActionMap(std::string_view name);

    // The first finger, anywhere on the screen, also while the interface is switched off.
    bool ScreenIsPressed() const { return touches_.contains(0); }
    bool ScreenWasPressedThisFrame() const { return wasPressed_; }

private:
    struct Finger;

    void HandOn(const InputEvent& event);
    void Press(int pointer, Vec2 position, SceneObject* hit);
    void Move(Finger& finger, Vec2 position);
    void Release(Finger& finger, bool cancelled);
    void Hover(Finger& finger, SceneObject* object);
    SceneObject* Under(const Finger& finger) const;
    float DragThreshold() const;
    void ReleaseAll();
    void ReleaseAllWhenOff();
    void FollowTouches(const InputEvent& event);
    Finger* FingerOf(int pointer);

    UiSystem& ui_;
    ActionMap map_{"UI"};
    std::vector<std::unique_ptr<Finger>> fingers_;
    float dragThreshold_ = 20;
    std::map<int, Vec2> touches_;  // where each finger lies, also while the interface is switched off
    bool wasPressed_ = false;
};

}  // namespace Engine

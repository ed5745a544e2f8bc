// One run through layout controllers that depend on each other: those of an object, of its children, and so
// on as long as there are any. Used by UiSystem and LayoutNow.
#pragma once

#include "engine/ui/Layout.h"

namespace Engine {

class LayoutPass {
public:
    // The topmost object whose layout depends on this one's.
    static SceneObject& RootOf(SceneObject& object);
    static void Run(SceneObject& root);
    // Run, and all others further down.
    static void RunBelow(SceneObject& object);

    static void MarkOld(const SceneObject& object);
    // Whether anything has changed since the controller's last pass.
    static bool IsOld(const LayoutController& controller);

private:
    static bool HasController(const SceneObject& object);
    static void Measure(const SceneObject& object, Axis axis);
    static void Arrange(const SceneObject& object, Axis axis);
    static void Remember(const SceneObject& object);
    static uint64_t WhatIsSeen(const SceneObject& object);
};

}  // namespace Engine

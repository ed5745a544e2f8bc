// One run through layout controllers that depend on each other: those of an object, of the children that take
// their size from what they hold, of their children, and so on. Used by UiSystem and LayoutNow.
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
    // Whether the group above has to know what the object holds.
    static bool IsTiedToParent(const SceneObject& object);
    template <class Call>
    static void ForEachTied(const SceneObject& object, Call call);
    static void Measure(const SceneObject& object, Axis axis);
    static void Arrange(const SceneObject& object, Axis axis);
    static void Remember(const SceneObject& object);
};

}  // namespace Engine

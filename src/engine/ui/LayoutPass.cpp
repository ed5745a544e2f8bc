#include "engine/ui/LayoutPass.h"

#include <bit>

namespace Engine {
namespace {

template <class Call>
void ForEachController(const SceneObject& object, Call call) {
    for (Component* component : object.Components()) {
        auto* part = dynamic_cast<UiPart*>(component);
        if (part && part->GetRole() == UiPart::Role::Layout && part->Enabled())
            call(static_cast<LayoutController&>(*part));
    }
}

template <class Call>
void ForEachChild(const SceneObject& object, Call call) {
    for (SceneObject* child : object.Children()) {
        if (child->ActiveSelf() && !child->IsDestroyed() && child->RectOrNull()) call(*child);
    }
}

}  // namespace

bool LayoutPass::HasController(const SceneObject& object) {
    bool has = false;
    ForEachController(object, [&](LayoutController&) { has = true; });
    return has;
}

SceneObject& LayoutPass::RootOf(SceneObject& object) {
    SceneObject* root = &object;
    while (root->Parent() && HasController(*root->Parent())) root = root->Parent();
    return *root;
}

void LayoutPass::Run(SceneObject& root) {
    for (Axis axis : {Axis::X, Axis::Y}) {
        Measure(root, axis);
        Arrange(root, axis);
    }
    Remember(root);
}

void LayoutPass::RunBelow(SceneObject& object) {
    bool isRoot = HasController(object) && !(object.Parent() && HasController(*object.Parent()));
    if (isRoot) Run(object);
    ForEachChild(object, [](SceneObject& child) { RunBelow(child); });
}

void LayoutPass::Measure(const SceneObject& object, Axis axis) {
    if (!HasController(object)) return;
    ForEachChild(object, [&](SceneObject& child) { Measure(child, axis); });
    ForEachController(object, [&](LayoutController& controller) { controller.Measure(axis); });
}

void LayoutPass::Arrange(const SceneObject& object, Axis axis) {
    if (!HasController(object)) return;
    for (bool ownSize : {true, false}) {
        ForEachController(object, [&](LayoutController& controller) {
            if (controller.SetsOwnSize() == ownSize) controller.Arrange(axis);
        });
    }
    ForEachChild(object, [&](SceneObject& child) { Arrange(child, axis); });
}

void LayoutPass::Remember(const SceneObject& object) {
    if (!HasController(object)) return;
    uint64_t seen = WhatIsSeen(object);
    ForEachController(object, [&](LayoutController& controller) {
        controller.isOld_ = false;
        controller.seen_ = seen;
    });
    ForEachChild(object, [](SceneObject& child) { Remember(child); });
}

void LayoutPass::MarkOld(const SceneObject& object) {
    ForEachController(object, [](LayoutController& controller) { controller.isOld_ = true; });
}

bool LayoutPass::IsOld(const LayoutController& controller) {
    return controller.isOld_ || controller.seen_ != WhatIsSeen(controller.Object());
}

// A number that differs when the object's or a child's size, or the children themselves, do.
uint64_t LayoutPass::WhatIsSeen(const SceneObject& object) {
    uint64_t seen = 0;
    auto add = [&](uint64_t value) { seen = (std::rotl(seen, 5) ^ value) * 0x9E3779B97F4A7C15u; };
    auto addSize = [&](const SceneObject& rect) {
        Vec2 size = rect.Rectangle().Size();
        add(uint64_t{std::bit_cast<uint32_t>(size.x)} << 32 | std::bit_cast<uint32_t>(size.y));
    };
    addSize(object);
    ForEachChild(object, [&](const SceneObject& child) {
        add(reinterpret_cast<uintptr_t>(&child));
        addSize(child);
    });
    return seen;
}

}  // namespace Engine

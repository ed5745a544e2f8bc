#include "engine/ui/LayoutPass.h"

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

bool LayoutPass::IsTiedToParent(const SceneObject& object) {
    const auto* fitter = object.Find<ContentSizeFitter>();
    return fitter && fitter->Enabled() && object.Parent() && HasController(*object.Parent());
}

template <class Call>
void LayoutPass::ForEachTied(const SceneObject& object, Call call) {
    ForEachChild(object, [&](SceneObject& child) {
        if (IsTiedToParent(child)) call(child);
    });
}

SceneObject& LayoutPass::RootOf(SceneObject& object) {
    SceneObject* root = &object;
    while (IsTiedToParent(*root)) root = root->Parent();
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
    if (HasController(object) && !IsTiedToParent(object)) Run(object);
    ForEachChild(object, [](SceneObject& child) { RunBelow(child); });
}

void LayoutPass::Measure(const SceneObject& object, Axis axis) {
    ForEachTied(object, [&](SceneObject& child) { Measure(child, axis); });
    ForEachController(object, [&](LayoutController& controller) { controller.Measure(axis); });
}

void LayoutPass::Arrange(const SceneObject& object, Axis axis) {
    for (bool ownSize : {true, false}) {
        ForEachController(object, [&](LayoutController& controller) {
            if (controller.SetsOwnSize() == ownSize) controller.Arrange(axis);
        });
    }
    ForEachTied(object, [&](SceneObject& child) { Arrange(child, axis); });
}

void LayoutPass::Remember(const SceneObject& object) {
    ForEachController(object, [](LayoutController& controller) { controller.isOld_ = false; });
    ForEachChild(object, [](const SceneObject& child) { child.Rectangle().Size(); });
    object.Rectangle().ForgetChangesInside();
    ForEachTied(object, [](SceneObject& child) { Remember(child); });
}

void LayoutPass::MarkOld(const SceneObject& object) {
    ForEachController(object, [](LayoutController& controller) { controller.isOld_ = true; });
}

bool LayoutPass::IsOld(const LayoutController& controller) {
    return controller.isOld_ || controller.GetRectTransform().HasChangedInside();
}

}  // namespace Engine

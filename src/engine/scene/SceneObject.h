// A thing in the scene: a name, a place, children in order, components. Its parent owns it; all other code
// keeps a Ref, which tests as gone from the moment the object is destroyed.
//
//     SceneObject& lamp = room.AddChild("Lamp");
//     lamp.Add<Light>(warm);
//     Ref<SceneObject> later = lamp;
//     lamp.Destroy();                       // gone now, removed at the end of the frame
//
// An object made under an inactive parent runs no code of its components until it comes under an active one:
// InjectAll hands them their services in between.
#pragma once

#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/container/Scope.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {

// What a list owns, as plain pointers for those who only look.
template <class T>
auto PointersTo(const std::vector<std::unique_ptr<T>>& owned) {
    return owned | std::views::transform([](const std::unique_ptr<T>& item) { return item.get(); });
}

class SceneObject final : public Referable {
public:
    ~SceneObject();

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    // "Canvas/Popup/CloseButton", for logs and for finding objects from outside.
    std::string Path() const;
    World& GetWorld() const { return world_; }

    // The object's own switch, and whether every switch up to the top is on.
    bool ActiveSelf() const { return activeSelf_; }
    bool IsActive() const { return active_; }
    void SetActive(bool active);

    int Layer() const { return layer_; }
    void SetLayer(int layer);
    void SetLayerBelow(int layer);

    Transform& GetTransform() const { return *transform_; }
    RectTransform& Rectangle() const;
    RectTransform* RectOrNull() const { return rect_; }

    // Children that are rectangles under a rectangle, plain ones elsewhere.
    SceneObject& AddChild(std::string name);
    // Nothing of the child runs before the returned object is switched on.
    SceneObject& AddInactiveChild(std::string name);
    SceneObject& AddRectChild(std::string name);

    SceneObject* Parent() const { return parent_; }
    auto Children() const { return PointersTo(children_); }
    // By name, or by a path of names with '/'; inactive ones too.
    SceneObject* FindChild(std::string_view path) const;
    void SetParent(SceneObject& parent, bool keepWorldPose = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(static_cast<int>(parent_->children_.size()) - 1); }
    void SetAsFirstSibling() { SetSiblingIndex(0); }

    template <class T, class... Args>
    T& Add(Args&&... args);
    template <class T>
    T* Find() const;
    template <class T>
    T& Get() const;  // throws when there is none
    template <class T>
    T* FindBelow(bool alsoInactive = false) const;  // this object first
    template <class T>
    std::vector<T*> FindAllBelow(bool alsoInactive = false) const;
    template <class T>
    T* FindAbove() const;  // this object first
    auto Components() const { return PointersTo(components_); }

    // Hands every component of this object and of those below it the services that its Construct names.
    void InjectAll(Scope& scope);

    void Destroy();
    bool IsDestroyed() const { return destroyed_; }
    CancellationToken DestroyToken() const;
    TaskScope& Tasks() { return tasks_; }

private:
    friend class Component;
    friend class Transform;
    friend class World;
    SceneObject(World& world, std::string name, bool isRectangle);
    SceneObject& MakeChild(std::string name, bool isRectangle);
    // Takes it out of its parent's children, so that it can get another place or go.
    std::unique_ptr<SceneObject> LeaveParent();
    void Attach(std::unique_ptr<Component> component);
    void RefreshActive(bool parentActive);
    void SwitchComponent(Component& component);
    void MarkDestroyed();
    void TearDown();
    void MarkReordered();
    template <class T>
    void CollectBelow(std::vector<T*>& found, bool alsoInactive) const;

    World& world_;
    std::string name_;
    SceneObject* parent_ = nullptr;
    std::unique_ptr<Transform> transform_;
    RectTransform* rect_ = nullptr;
    int layer_ = 0;
    bool activeSelf_ = true;
    bool active_ = false;
    bool destroyed_ = false;
    bool hearsMoves_ = false;  // one of the components overrides OnMoved
    mutable std::unique_ptr<CancellationSource> life_;
    TaskScope tasks_;
    // Last, so that they go first: the children, then the components, while the rest still stands.
    std::vector<std::unique_ptr<Component>> components_;
    std::vector<std::unique_ptr<SceneObject>> children_;
};

template <class T, class... Args>
T& SceneObject::Add(Args&&... args) {
    static_assert(std::is_base_of_v<Component, T>);
    auto owned = std::make_unique<T>(std::forward<Args>(args)...);
    T* component = owned.get();
    component->ticks_[Component::UpdateTick] =
        !std::is_same_v<decltype(&T::Update), decltype(&Component::Update)>;
    component->ticks_[Component::PhysicsTick] =
        !std::is_same_v<decltype(&T::PhysicsStep), decltype(&Component::PhysicsStep)>;
    component->ticks_[Component::LateTick] =
        !std::is_same_v<decltype(&T::LateUpdate), decltype(&Component::LateUpdate)>;
    hearsMoves_ |= !std::is_same_v<decltype(&T::OnMoved), decltype(&Component::OnMoved)>;
    if constexpr (HasConstruct<T>) {
        component->inject_ = [](Component& self, Scope& scope) { scope.Inject(static_cast<T&>(self)); };
    }
    Attach(std::move(owned));
    return *component;
}

template <class T>
T* SceneObject::Find() const {
    for (Component* component : Components()) {
        if (T* found = dynamic_cast<T*>(component)) return found;
    }
    return nullptr;
}

template <class T>
T& SceneObject::Get() const {
    if (T* found = Find<T>()) return *found;
    throw std::runtime_error("'" + Path() + "' has no " + std::string(ShortTypeName<T>()));
}

template <class T>
T* SceneObject::FindBelow(bool alsoInactive) const {
    if (!alsoInactive && !active_) return nullptr;
    if (T* found = Find<T>()) return found;
    for (SceneObject* child : Children()) {
        if (T* found = child->FindBelow<T>(alsoInactive)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAllBelow(bool alsoInactive) const {
    std::vector<T*> found;
    CollectBelow(found, alsoInactive);
    return found;
}

template <class T>
void SceneObject::CollectBelow(std::vector<T*>& found, bool alsoInactive) const {
    if (!alsoInactive && !active_) return;
    for (Component* component : Components()) {
        if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
    }
    for (SceneObject* child : Children()) child->CollectBelow(found, alsoInactive);
}

template <class T>
T* SceneObject::FindAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_) {
        if (T* found = object->Find<T>()) return found;
    }
    return nullptr;
}

template <class T>
T* Component::Find() const {
    return Object().Find<T>();
}

}  // namespace Engine

#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace Engine {

Transform& Component::GetTransform() const {
    return object_->GetTransform();
}
RectTransform& Component::GetRectTransform() const {
    return object_->Rectangle();
}
World& Component::GetWorld() const {
    return object_->GetWorld();
}

namespace {

// An object's tasks last until the end of the frame in which it is destroyed, though what they use has gone:
// one that is resumed then has no fault to report.
Task<> WhileItLives(const SceneObject& owner, Task<> task) {
    try {
        co_await std::move(task);
    } catch (const GoneError&) {
        if (!owner.IsDestroyed()) throw;
    }
}

}  // namespace

void Component::Run(Task<> task) const {
    if (!task.IsDone()) task = WhileItLives(*object_, std::move(task));
    object_->Tasks().Run(std::move(task));
}
CancellationToken Component::DestroyToken() const {
    return object_->DestroyToken();
}

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    object_->SwitchComponent(*this);
}

SceneObject::SceneObject(World& world, std::string name, bool isRectangle)
    : world_(world), name_(std::move(name)) {
    if (isRectangle) {
        auto rect = std::make_unique<RectTransform>(*this);
        rect_ = rect.get();
        transform_ = std::move(rect);
    } else {
        transform_ = std::make_unique<Transform>(*this);
    }
}

SceneObject::~SceneObject() = default;

std::string SceneObject::Path() const {
    return parent_ && parent_->parent_ ? parent_->Path() + "/" + name_ : name_;
}

RectTransform& SceneObject::Rectangle() const {
    if (rect_) return *rect_;
    throw std::runtime_error("'" + Path() + "' is no rectangle of the interface; make it with AddRectChild");
}

SceneObject& SceneObject::MakeChild(std::string name, bool isRectangle) {
    SceneObject& child = *children_.emplace_back(new SceneObject(world_, std::move(name), isRectangle));
    child.parent_ = this;
    child.layer_ = layer_;
    child.MarkReordered();
    if (destroyed_) child.MarkDestroyed();
    return child;
}
std::unique_ptr<SceneObject> SceneObject::LeaveParent() {
    auto& siblings = parent_->children_;
    auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    return self;
}

SceneObject& SceneObject::AddChild(std::string name) {
    SceneObject& child = MakeChild(std::move(name), rect_ != nullptr);
    child.RefreshActive(active_);
    return child;
}
SceneObject& SceneObject::AddInactiveChild(std::string name) {
    SceneObject& child = MakeChild(std::move(name), rect_ != nullptr);
    child.activeSelf_ = false;
    return child;
}
SceneObject& SceneObject::AddRectChild(std::string name) {
    SceneObject& child = MakeChild(std::move(name), true);
    child.RefreshActive(active_);
    return child;
}

void SceneObject::Attach(std::unique_ptr<Component> owned) {
    Component& component = *components_.emplace_back(std::move(owned));
    component.object_ = this;
    SwitchComponent(component);
}

void SceneObject::SetActive(bool active) {
    if (activeSelf_ == active) return;
    activeSelf_ = active;
    MarkReordered();
    RefreshActive(!parent_ || parent_->active_);
}

void SceneObject::RefreshActive(bool parentActive) {
    bool active = parentActive && activeSelf_;
    if (active == active_) return;
    active_ = active;
    // Callbacks may add, remove or switch others; those were switched by their own calls then.
    for (size_t i = 0; i < components_.size() && active_ == active; ++i) SwitchComponent(*components_[i]);
    for (size_t i = 0; i < children_.size() && active_ == active;) {
        SceneObject* child = children_[i].get();
        child->RefreshActive(active);
        // If the child has left its place meanwhile, the next one stands there now.
        if (i < children_.size() && children_[i].get() == child) ++i;
    }
}

void SceneObject::SwitchComponent(Component& component) {
    bool shouldRun = active_ && !destroyed_;
    if (shouldRun && !component.created_) {
        component.created_ = true;
        World::Guard(component, "OnCreated", [&] { component.OnCreated(); });
        shouldRun = active_ && !destroyed_;
    }
    shouldRun = shouldRun && component.enabled_;
    if (shouldRun == component.running_) return;
    component.running_ = shouldRun;
    if (shouldRun) {
        world_.JoinTicks(component);
        World::Guard(component, "OnEnabled", [&] { component.OnEnabled(); });
    } else {
        world_.LeaveTicks(component);
        World::Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
    }
}

void SceneObject::SetLayer(int layer) {
    if (layer_ == layer) return;
    layer_ = layer;
    for (size_t i = 0; i < components_.size(); ++i) components_[i]->OnLayerChanged();
}

void SceneObject::SetLayerBelow(int layer) {
    SetLayer(layer);
    for (SceneObject* child : Children()) child->SetLayerBelow(layer);
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    for (SceneObject* child : Children()) {
        if (child->name_ != name || child->destroyed_) continue;
        if (slash == std::string_view::npos) return child;
        if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

void SceneObject::SetParent(SceneObject& parent, bool keepWorldPose) {
    if (parent_ == &parent || destroyed_) return;
    for (const SceneObject* above = &parent; above; above = above->parent_) {
        if (above == this) throw std::logic_error("'" + Path() + "' can't stand below itself");
    }
    Vec3 position = transform_->Position();
    Quat rotation = transform_->Rotation();
    Vec3 scale = transform_->Scale();
    MarkReordered();
    parent.children_.push_back(LeaveParent());
    parent_ = &parent;
    MarkReordered();
    transform_->OnParentChanged();
    transform_->MarkMoved();
    if (keepWorldPose) {
        transform_->SetPose(position, rotation);
        Vec3 above = parent.transform_->Scale();
        for (int i = 0; i < 3; ++i) scale[i] = above[i] == 0 ? scale[i] : scale[i] / above[i];
        transform_->SetLocalScale(scale);
    }
    if (parent.destroyed_ && !destroyed_) MarkDestroyed();
    RefreshActive(parent.active_);
}

int SceneObject::SiblingIndex() const {
    auto siblings = parent_->Children();
    return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    std::unique_ptr<SceneObject> self = LeaveParent();
    auto& siblings = parent_->children_;
    index = std::clamp(index, 0, static_cast<int>(siblings.size()));
    siblings.insert(siblings.begin() + index, std::move(self));
    MarkReordered();
}

void SceneObject::MarkReordered() {
    if (!rect_) return;
    ++world_.Changes().order;
    if (parent_ && parent_->rect_) parent_->rect_->hasChangedInside_ = true;
}

void SceneObject::InjectAll(Scope& scope) {
    for (size_t i = 0; i < components_.size(); ++i) {
        if (components_[i]->inject_) components_[i]->inject_(*components_[i], scope);
    }
    for (size_t i = 0; i < children_.size(); ++i) children_[i]->InjectAll(scope);
}

CancellationToken SceneObject::DestroyToken() const {
    if (!life_) {
        life_ = std::make_unique<CancellationSource>();
        if (destroyed_) life_->Cancel();
    }
    return life_->Token();
}

void SceneObject::Destroy() {
    if (destroyed_) return;
    world_.destroyed_.push_back(this);
    MarkDestroyed();
}

void SceneObject::MarkDestroyed() {
    if (destroyed_) return;
    destroyed_ = true;
    MarkGone();
    MarkReordered();
    for (Component* component : Components()) {
        component->MarkGone();
        world_.LeaveTicks(*component);
    }
    for (SceneObject* child : Children()) child->MarkDestroyed();
}

void SceneObject::TearDown() {
    for (size_t i = 0; i < children_.size(); ++i) children_[i]->TearDown();
    if (life_) life_->Cancel();
    tasks_.Clear();
    for (size_t i = 0; i < components_.size(); ++i) {
        Component& component = *components_[i];
        if (std::exchange(component.running_, false)) {
            World::Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
        }
        if (component.created_) World::Guard(component, "OnDestroyed", [&] { component.OnDestroyed(); });
    }
}

}  // namespace Engine

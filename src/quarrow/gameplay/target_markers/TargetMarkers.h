// What points a player to things on the table: a marker over one that can be seen, or a pointer at the
// screen's edge towards one that can't. TargetMarkerService places them.
#pragma once

#include "engine/base/Math.h"
#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {
class Icon;
}

namespace Features::Level {

// Where they hang in the interface of the boot scene.
class TargetMarkersRoot final : public Engine::Component {
public:
    void OnCreated() override;

    Engine::SceneObject& Main() const { return Object(); }
    // Pointers stay inside this rectangle.
    Engine::RectTransform& Clamped() const { return *clampedRoot_; }

private:
    Engine::RectTransform* clampedRoot_ = nullptr;
};

// Stays hidden from its pool until it has a place; then it pops up.
class PoolableTargetView : public Infrastructure::Pool::PoolableObject {
public:
    void Show();
    void Hide() { Object().SetActive(false); }
    void OnDisabled() override { scaleTween_.Kill(); }

private:
    void OnPoolGet() override {}

    Infrastructure::BroTweenSafe scaleTween_;
};

class PoolableTargetMarker final : public PoolableTargetView {
public:
    void SetPosition(Engine::Vec2 screenPoint) { GetTransform().SetPosition(Engine::Vec3(screenPoint, 0)); }
};

class PoolableTargetIconPointer final : public PoolableTargetView {
public:
    PoolableTargetIconPointer(Engine::SceneObject& rotatingRoot, Infrastructure::Icon& targetIcon)
        : rotatingRoot_(rotatingRoot), targetIcon_(targetIcon) {}

    void SetPicture(std::string icon);
    void SetLocalPosition(Engine::Vec2 position) {
        GetTransform().SetLocalPosition(Engine::Vec3(position, 0));
    }
    // Degrees, clockwise from the top.
    void PointTowards(float bearing);

private:
    Engine::SceneObject& rotatingRoot_;
    Infrastructure::Icon& targetIcon_;
};

class TargetMarkerPool final : public Infrastructure::Pool::ComponentPoolSingle<PoolableTargetMarker> {
public:
    TargetMarkerPool();

private:
    void OnBeforeInitialize() override;
};

class TargetIconPointerPool final
    : public Infrastructure::Pool::ComponentPoolSingle<PoolableTargetIconPointer> {
public:
    TargetIconPointerPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Features::Level

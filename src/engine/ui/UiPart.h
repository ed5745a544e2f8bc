// The base of everything that takes part in the interface's picture, taps or layout. UiSystem lists the parts
// that are switched on in drawing order: parents before children, siblings in their order.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

class UiSystem;

// Distances from the four edges of a rectangle, inwards.
struct Edges {
    float left = 0, right = 0, top = 0, bottom = 0;

    constexpr Edges() = default;
    constexpr Edges(float all) : left(all), right(all), top(all), bottom(all) {}
    constexpr Edges(float horizontal, float vertical)
        : left(horizontal), right(horizontal), top(vertical), bottom(vertical) {}
    constexpr Edges(float left, float right, float top, float bottom)
        : left(left), right(right), top(top), bottom(bottom) {}
    constexpr bool operator==(const Edges&) const = default;

    // Of a rectangle whose y points up.
    Rect Of(const Rect& rect) const {
        return {rect.min + Vec2(left, bottom), rect.size - Vec2(left + right, top + bottom)};
    }
};

class UiPart : public Component {
public:
    enum class Role : uint8_t { Canvas, Group, Mask, Graphic, Layout, Size };

    explicit UiPart(Role role) : role_(role) {}
    Role GetRole() const { return role_; }

    // Found through the canvas above; throws where there is none.
    UiSystem& Ui() const;

    void OnEnabled() override { ++GetWorld().Changes().order; }
    void OnDisabled() override { ++GetWorld().Changes().order; }

private:
    Role role_;
    mutable UiSystem* ui_ = nullptr;
};

}  // namespace Engine

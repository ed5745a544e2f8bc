#include "engine/ui/paint/Recording.h"

namespace Engine {

Affine Affine::Turn(float degrees) {
    float angle = glm::radians(degrees);
    return {{std::cos(angle), std::sin(angle)}, {-std::sin(angle), std::cos(angle)}, {0, 0}};
}

Rect Affine::BoundsOf(const Rect& rect) const {
    Vec2 half = rect.size * 0.5f;
    Vec2 reach = glm::abs(x) * half.x + glm::abs(y) * half.y;
    return {Apply(rect.Center()) - reach, reach * 2.0f};
}

Clip Clip::And(const Clip& other) const {
    return {glm::max(min, other.min), glm::min(max, other.max), glm::max(soft, other.soft)};
}

Clip Clip::In(const Affine& place) const {
    if (IsNone()) return *this;
    return To(place.BoundsOf({min, max - min}), glm::abs(place.x) * soft.x + glm::abs(place.y) * soft.y);
}

}  // namespace Engine

#include "engine/ui/RectMask.h"

namespace Engine {

void RectMask::SetPadding(const Edges& padding) {
    if (padding_ == padding) return;
    padding_ = padding;
    ++GetWorld().Changes().looks;
}

void RectMask::SetSoftness(Vec2 softness) {
    softness_ = softness;
    ++GetWorld().Changes().looks;
}

Rect RectMask::VisibleRect() const {
    const RectTransform& rect = GetRectTransform();
    Rect inner = padding_.Of(rect.GetRect());
    inner.size = glm::max(inner.size, Vec2(0));
    Vec2 corners[] = {inner.min, inner.Max(), {inner.min.x, inner.Max().y}, {inner.Max().x, inner.min.y}};
    Vec2 min(std::numeric_limits<float>::max()), max(-min);
    for (Vec2 corner : corners) {
        Vec2 world(rect.PointToWorld(Vec3(corner, 0)));
        min = glm::min(min, world);
        max = glm::max(max, world);
    }
    return {min, max - min};
}

}  // namespace Engine

#include "quarrow/toolkit/ui/UiOrientation.h"

#include <array>

#include "engine/scene/Transform.h"

namespace Infrastructure {

using namespace Engine;

Vec2 DirectionOf(UiOrientationType orientation) {
    constexpr std::array Directions{Vec2(0, 1), Vec2(0, -1), Vec2(-1, 0), Vec2(1, 0)};
    return Directions[static_cast<size_t>(orientation)];
}

void PlaceBeside(RectTransform& element, const RectTransform& target, UiOrientationType orientation,
                 Vec2 offset) {
    Rect there = target.WorldRect(), own = element.WorldRect();
    Vec2 middle = there.Center() + DirectionOf(orientation) * (there.size + own.size) / 2.0f +
                  offset * Vec2(element.Scale());
    element.SetPosition(element.Position() + Vec3(middle - own.Center(), 0));
}

}  // namespace Infrastructure

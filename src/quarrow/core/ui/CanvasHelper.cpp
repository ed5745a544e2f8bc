#include "quarrow/core/ui/CanvasHelper.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Infrastructure::CanvasHelper {

using Engine::Rect;
using Engine::Vec2;

Rect GetSafeAreaWorldRect(const Engine::SceneObject& target) {
    const auto* canvas = target.FindAbove<Engine::Canvas>();
    if (!canvas) throw std::runtime_error("'" + target.Path() + "' stands on no canvas");
    return canvas->Root().SafeArea();
}

Vec2 GetClampOffsetToSafeArea(const Engine::RectTransform& element, float margin) {
    Rect rect = element.WorldRect(), safe = GetSafeAreaWorldRect(element.Object());
    auto offset = [](float low, float high, float from, float to) {
        return low < from ? from - low : high > to ? to - high : 0.0f;
    };
    Vec2 from = safe.min + margin, to = safe.Max() - margin;
    return {offset(rect.min.x, rect.Max().x, from.x, to.x), offset(rect.min.y, rect.Max().y, from.y, to.y)};
}

}  // namespace Infrastructure::CanvasHelper

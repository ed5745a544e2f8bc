#include "quarrow/toolkit/main_ui/CanvasHelper.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Infrastructure::CanvasHelper {

using Engine::Rect;
using Engine::Vec2;
using Engine::Vec3;

namespace {

const Engine::Canvas& CanvasOf(const Engine::SceneObject& target) {
    const auto* canvas = target.FindAbove<Engine::Canvas>();
    if (!canvas)
        throw std::runtime_error("'" + target.Path() +
                                 "' stands on no canvas; put it below an object with one");
    return canvas->Root();
}

}  // namespace

Rect GetSafeAreaWorldRect(const Engine::SceneObject& target) {
    return CanvasOf(target).SafeArea();
}

Vec2 GetClampOffsetToSafeArea(const Engine::RectTransform& element, float margin) {
    Rect rect = element.WorldRect(), safe = GetSafeAreaWorldRect(element.Object());
    auto offset = [](float low, float high, float from, float to) {
        return low < from ? from - low : high > to ? to - high : 0.0f;
    };
    Vec2 from = safe.min + margin, to = safe.Max() - margin;
    return {offset(rect.min.x, rect.Max().x, from.x, to.x), offset(rect.min.y, rect.Max().y, from.y, to.y)};
}

Vec3 GetClampedPositionToSafeArea(const Engine::RectTransform& element, float margin) {
    return element.Position() + Vec3(GetClampOffsetToSafeArea(element, margin), 0);
}

float GetDiffScreenRatio(const Engine::SceneObject& target) {
    const Engine::Canvas& canvas = CanvasOf(target);
    Vec2 screen = canvas.PixelRect().size, design = canvas.ReferenceResolution();
    return 1 + screen.x / screen.y - design.x / design.y;
}

Vec2 GetCorrectiveCoefficients(const Engine::SceneObject& target) {
    const Engine::Canvas& canvas = CanvasOf(target);
    return GetDiffScreenRatio(target) * canvas.PixelRect().size / canvas.ReferenceResolution();
}

}  // namespace Infrastructure::CanvasHelper

#include "quarrow/gameplay/target_markers/TargetMarkers.h"

#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float AppearDuration = 0.3f;
const Curve& AppearCurve() {
    static const Curve curve = Curve::Through({{0, 0.3f}, {0.55f, 1.15f}, {1, 1}});
    return curve;
}

constexpr float PointerSize = 112;

// The lower half of a square that stands on its corner.
void PaintArrowDown(Painter& paint, Vec2 tip, float size, Color color) {
    Painter::Scope scope(paint);
    float half = size * 0.72f;
    Vec2 center = tip - Vec2(0, half);
    paint.CutTo({center - Vec2(half, 0), {half * 2, half}});
    paint.Turn(45, center);
    paint.Box({center - size / 2, Vec2(size)}, {.fill = color, .radius = size * 0.16f});
}

// A ring round the thing and an arrow down to it.
void PaintMarker(Painter& paint, const Rect& rect) {
    Vec2 center = rect.Center();
    float radius = rect.size.x / 2;
    Color green = Style::ColorsOf(Style::Tone::Green).face.bottom;
    paint.Circle(center, radius + 5, {.line = 18, .lineColor = Style::White});
    paint.Circle(center, radius, {.line = 8, .lineColor = green});
    Vec2 tip = center - Vec2(0, radius + 4);
    PaintArrowDown(paint, tip, 72, Style::White);
    PaintArrowDown(paint, tip - Vec2(0, 12), 46, green);
}

PoolableTargetMarker& BuildTargetMarker(SceneObject& object) {
    Place(object).Size(150);
    object.Add<Shape>(PaintMarker).SetRaycastTarget(false);
    return object.Add<PoolableTargetMarker>();
}

// A dark disc with the thing's picture; its white corner shows the way.
PoolableTargetIconPointer& BuildTargetIconPointer(SceneObject& object) {
    Place(object).Size(PointerSize);
    SceneObject& turning = Place(object.AddChild("Direction")).Size(PointerSize);
    turning
        .Add<Shape>([](Painter& paint, const Rect& rect) {
            Vec2 tip(rect.Center().x, rect.min.y + 8);
            paint.Turn(45, tip);
            paint.Box({tip - 28.0f, Vec2(56)}, {.fill = Style::White, .radius = 10});
        })
        .SetRaycastTarget(false);
    Place(object.AddChild("Disc"))
        .Fill()
        .Add<Shape>([](Painter& paint, const Rect& rect) { Style::Pill(paint, rect); })
        .SetRaycastTarget(false);
    return object.Add<PoolableTargetIconPointer>(turning, AddIcon(object, "", PointerSize * 0.8f));
}

}  // namespace

void TargetMarkersRoot::OnCreated() {
    // Free of the HUD above and the boosters below.
    SceneObject& clamped = Place(Object().AddChild("Clamped")).Fill({90, 90, 450, 330});
    clampedRoot_ = &clamped.Rectangle();
}

void PoolableTargetView::Show() {
    Object().SetActive(true);
    scaleTween_.Kill();
    GetTransform().SetLocalScale(AppearCurve().Evaluate(0));  // the tween begins with the next frame
    scaleTween_ = BroTween::ScaleByCurve(GetTransform(), Vec3(1), AppearDuration, AppearCurve()).Play();
}

void PoolableTargetIconPointer::SetPicture(std::string icon) {
    targetIcon_.SetPicture(std::move(icon));
}
void PoolableTargetIconPointer::PointTowards(float bearing) {
    rotatingRoot_.GetTransform().SetEuler({0, 0, -bearing});
}

TargetMarkerPool::TargetMarkerPool() : ComponentPoolSingle(BuildTargetMarker) {}
void TargetMarkerPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().Part<TargetMarkersRoot>().Main());
}

TargetIconPointerPool::TargetIconPointerPool() : ComponentPoolSingle(BuildTargetIconPointer) {}
void TargetIconPointerPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().Part<TargetMarkersRoot>().Clamped().Object());
}

}  // namespace Features::Level

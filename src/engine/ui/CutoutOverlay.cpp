/*
 * Paints a veil with shapes cut out of it and refuses hits inside the holes. Holes enter and leave
 * the overlay's list as they are enabled and disabled, and each change asks for a repaint. The
 * painting is kept between frames, so the overlay also watches for movement before rendering.
 */
#include "engine/ui/CutoutOverlay.h"

#include "engine/ui/UiSystem.h"

namespace Engine {

void CutoutOverlay::OnEnabled() {
    Graphic::OnEnabled();
    beforeRender_ = Ui().OnBeforeRender.Subscribe([this] {
        uint32_t places = GetWorld().Changes().place;
        // The counter is the whole world's, so any counted move repaints, not just a hole's. The
        // exchange stores the new count while comparing: 5 against 7 repaints once, then 7 equals
        // 7.
        if (!holes_.empty() && std::exchange(seenPlaces_, places) != places) Repaint();
    });
}

void CutoutOverlay::OnDisabled() {
    Graphic::OnDisabled();
    beforeRender_.Dispose();
}

Rect CutoutOverlay::RectOf(const CutoutHole& hole) const {
    const RectTransform& own = GetRectTransform();
    Rect world = hole.GetRectTransform().WorldRect();
    Vec2 min(own.PointToLocal(Vec3(world.min, 0)));
    return {min, Vec2(own.PointToLocal(Vec3(world.Max(), 0))) - min};
}

bool CutoutOverlay::IsHit(Vec2 point) const {
    if (!Graphic::IsHit(point)) return false;
    // The hole's whole rectangle lets the point through, whatever shape is painted in it.
    return std::ranges::none_of(
        holes_, [&](const CutoutHole* hole) { return hole->GetRectTransform().WorldRect().Contains(point); });
}

void CutoutOverlay::Paint(Painter& painter, const Rect& rect) const {
    if (holes_.empty()) {
        painter.Area(rect, veil_);
        return;
    }
    painter.BeginVeil(rect, veil_);
    Rect own = GetRectTransform().GetRect();
    for (const CutoutHole* hole : holes_) {
        Rect place = RectOf(*hole);
        Vec2 size = hole->GetRectTransform().Size();
        if (size.x <= 0 || size.y <= 0) continue;
        Painter::Scope scope(painter);
        // Rectangles have y up and painting has y down: with the overlay's top at 100 and the
        // hole's at 80, painting starts 20 down.
        painter.Move({place.min.x - own.min.x, own.Max().y - place.Max().y});
        // The shape is painted at the hole's own size, then scaled to what it covers here: 200
        // units covering 100 give 0.5. Empty sizes were skipped above, as they would divide by
        // zero.
        painter.Scale(place.size / size, {0, 0});
        if (hole->GetShape()) {
            hole->GetShape()(painter, {{0, 0}, size});
        } else {
            painter.Area({{0, 0}, size}, Engine::Color{});
        }
    }
    painter.EndVeil();
}

void CutoutHole::CopyShape(const Graphic& graphic) {
    Ref<const Graphic> source(&graphic);
    SetShape([source](Painter& painter, const Rect& rect) {
        if (source) source->Paint(painter, rect);
    });
}

void CutoutHole::SetShape(Shape::PaintFunction shape) {
    shape_ = std::move(shape);
    if (overlay_) overlay_->Repaint();
}

void CutoutHole::OnEnabled() {
    if (!overlay_) return;
    overlay_->holes_.push_back(this);
    overlay_->Repaint();
}

void CutoutHole::OnDisabled() {
    if (!overlay_) return;
    std::erase(overlay_->holes_, this);
    overlay_->Repaint();
}

}  // namespace Engine

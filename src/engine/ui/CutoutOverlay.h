// A veil over the screen with holes that show what lies behind and let taps through to it. Each CutoutHole
// below it (or anywhere else) cuts the shape of a picture or of another graphic.
//
//     CutoutOverlay& veil = panel.Add<CutoutOverlay>(Color::Rgb(0x1A1150, 0.62f));
//     panel.AddChild("Hole").Add<CutoutHole>(veil).CopyShape(playButtonFace);
#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Graphic.h"

namespace Engine {

class CutoutHole;

class CutoutOverlay final : public Graphic {
public:
    explicit CutoutOverlay(Engine::Color veil) : veil_(veil) {}

    bool IsHit(Vec2 point) const override;
    void Paint(Painter& painter, const Rect& rect) const override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class CutoutHole;
    // A hole's rectangle in this one's space.
    Rect RectOf(const CutoutHole& hole) const;

    Engine::Color veil_;
    std::vector<CutoutHole*> holes_;
    uint32_t seenPlaces_ = 0;
    Subscription beforeRender_;
};

// The hole is where and as large as its object's rectangle; a plain rectangle until it is given a shape.
class CutoutHole final : public Component {
public:
    explicit CutoutHole(CutoutOverlay& overlay) : overlay_(overlay) {}

    // The shape that another graphic has just now, stretched to this hole's rectangle.
    void CopyShape(const Graphic& graphic);
    void SetShape(Shape::PaintFunction shape);
    const Shape::PaintFunction& GetShape() const { return shape_; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<CutoutOverlay> overlay_;
    Shape::PaintFunction shape_;
};

}  // namespace Engine

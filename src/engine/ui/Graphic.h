// Something to see: it paints itself once and is painted again only when its size or its looks have changed.
// Where it stands and how it fades costs nothing anew.
#pragma once

#include <functional>

#include "engine/ui/UiPart.h"
#include "engine/ui/paint/Painter.h"

namespace Engine {

class Graphic : public UiPart {
public:
    Graphic() : UiPart(Role::Graphic) {}

    // Tints pictures and texts, and fades everything.
    Engine::Color Color() const { return color_; }
    void SetColor(Engine::Color color);
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

    // Whether it catches taps. A fully transparent one still does.
    bool RaycastTarget() const { return raycastTarget_; }
    void SetRaycastTarget(bool target) { raycastTarget_ = target; }
    // Grows the area that catches taps beyond the rectangle.
    float TouchMargin() const { return touchMargin_; }
    void SetTouchMargin(float margin) { touchMargin_ = margin; }
    // Whether a point of the world lies on the graphic, even if something else lies above it.
    virtual bool IsHit(Vec2 point) const;

    // Asks for a new painting in the next frame.
    void Repaint();

    // Paints into a rectangle whose upper left corner is at (0, 0), y down.
    virtual void Paint(Painter& painter, const Rect& rect) const = 0;

private:
    friend class UiSystem;
    void MarkLooks();

    Engine::Color color_{};
    float touchMargin_ = 0;
    bool raycastTarget_ = true;
    bool isOld_ = true;         // the recording
    bool looksChanged_ = true;  // or how it fades
    Vec2 paintedSize_{-1, -1};
    Recording recording_;
};

// Anything that a function can paint: the panels, buttons and bars of a style.
//
//     card.Add<Shape>(
//         [](Painter& paint, const Rect& rect) { paint.Box(rect, {.fill = cream, .radius = 40}); });
class Shape final : public Graphic {
public:
    using PaintFunction = std::function<void(Painter&, const Rect&)>;

    explicit Shape(PaintFunction paint) : paint_(std::move(paint)) {}
    void SetPaint(PaintFunction paint) {
        paint_ = std::move(paint);
        Repaint();
    }

    void Paint(Painter& painter, const Rect& rect) const override {
        if (paint_) paint_(painter, rect);
    }

private:
    PaintFunction paint_;
};

// Shows nothing and catches taps.
class TapArea final : public Graphic {
public:
    void Paint(Painter&, const Rect&) const override {}
};

}  // namespace Engine

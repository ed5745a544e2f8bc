/*
 * Fits the topmost canvas to the screen and gives interface parts the way to their system. A
 * nested canvas takes its scale from the root's reference and leaves its own rectangle alone.
 * While enabled, a canvas stands in the system's list.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/ui/UiSystem.h"

namespace Engine {

UiSystem& UiPart::Ui() const {
    // Found on first need and kept, so later calls skip the climb.
    if (!ui_) {
        const Canvas* canvas = Object().FindAbove<Canvas>();
        if (!canvas)
            throw std::runtime_error("'" + Object().Path() +
                                     "' stands on no canvas; put it below an object with one");
        ui_ = &canvas->GetUi();
    }
    return *ui_;
}

Canvas::Canvas(UiSystem& ui, int sortingOrder) : UiPart(Role::Canvas), ui_(ui), sortingOrder_(sortingOrder) {}

const Canvas& Canvas::Root() const {
    const SceneObject* above = Object().Parent();
    // Starts at the parent, so a canvas can't find itself; the recursion ends where no canvas is
    // above.
    const Canvas* parent = above ? above->FindAbove<Canvas>() : nullptr;
    return parent ? parent->Root() : *this;
}

UiSystem& Canvas::GetUi() const {
    return *ui_;
}

void Canvas::SetSortingOrder(int order) {
    if (sortingOrder_ == order) return;
    sortingOrder_ = order;
    ++GetWorld().Changes().order;
}

void Canvas::SetReferenceResolution(Vec2 size, CanvasMatch match) {
    reference_ = size;
    match_ = match;
    FitScreen();
}

float Canvas::ScaleFactor() const {
    const Canvas& root = Root();
    Vec2 scale = ui_->Screen() / root.reference_;
    switch (root.match_) {
        case CanvasMatch::Width:
            return scale.x;
        case CanvasMatch::Height:
            return scale.y;
        case CanvasMatch::Whole:
            break;
    }
    return std::min(scale.x, scale.y);
}

Rect Canvas::PixelRect() const {
    return {{0, 0}, ui_->Screen()};
}
Rect Canvas::SafeArea() const {
    return ui_->SafeArea();
}

void Canvas::FitScreen() {
    if (&Root() != this) return;
    RectTransform& rect = GetRectTransform();
    // On a 2160 x 4800 screen the default design gives min(2, 2.5) = 2, so the rectangle becomes
    // 1080 x 2400 units. Placing the pivot at its share of the screen puts the lower left corner
    // at zero.
    float scale = ScaleFactor();
    rect.SetLocalScale(Vec3(scale, scale, 1));
    rect.SetSize(ui_->Screen() / scale);
    rect.SetPosition(Vec3(ui_->Screen() * rect.Pivot(), 0));
}

void Canvas::OnEnabled() {
    UiPart::OnEnabled();
    ui_->canvases_.push_back(this);
    FitScreen();
}

void Canvas::OnDisabled() {
    UiPart::OnDisabled();
    if (ui_) std::erase(ui_->canvases_, this);
}

}  // namespace Engine

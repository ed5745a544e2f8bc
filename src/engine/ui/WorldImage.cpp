#include "engine/ui/WorldImage.h"

namespace Engine {
namespace {

std::vector<WorldImage*> shown;

}  // namespace

const std::vector<WorldImage*>& WorldImage::Shown() {
    return shown;
}

void WorldImage::OnEnabled() {
    Graphic::OnEnabled();
    shown.push_back(this);
}

void WorldImage::OnDisabled() {
    std::erase(shown, this);
    sprite_ = {};
    surface_.reset();
    Graphic::OnDisabled();
}

void WorldImage::Draw(WorldRenderer& renderer) {
    Vec2 screen = GetRectTransform().WorldRect().size;
    IVec2 size = glm::max(IVec2(screen * resolution_), IVec2(1));
    if (!surface_ || surface_->Size() != size) {
        sprite_ = {};
        surface_.emplace(size, GlSurface::Options{.smooth = true, .depth = true});
        sprite_ = Sprite::Whole(PaintImage::Of(surface_->Texture()));
        Repaint();
    }
    view.camera.screen = screen;
    Pose();
    renderer.Draw(world, view, *surface_);
}

void WorldImage::Paint(Painter& painter, const Rect& rect) const {
    if (sprite_.image) painter.Picture(sprite_, rect);
}

}  // namespace Engine

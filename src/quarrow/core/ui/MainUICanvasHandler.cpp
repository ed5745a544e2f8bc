#include "quarrow/core/ui/MainUICanvasHandler.h"

#include "engine/ui/Canvas.h"

namespace Infrastructure {

void MainUICanvasHandler::OnCreated() {
    canvas_ = Object().FindAbove<Engine::Canvas>();
    Update();
}

void MainUICanvasHandler::SetBannerHeight(float height) {
    bannerHeight_ = height;
    FitFrame();
}

void MainUICanvasHandler::Update() {
    if (safeArea_ == canvas_->SafeArea() && screen_ == canvas_->PixelRect()) return;
    safeArea_ = canvas_->SafeArea();
    screen_ = canvas_->PixelRect();
    FitFrame();
}

void MainUICanvasHandler::FitFrame() {
    using Engine::Vec2;
    bool hasBanner = bannerHeight_ > 0;
    Vec2 from = safeArea_.min / screen_.size, to = safeArea_.Max() / screen_.size;
    if (hasBanner) from.y = 0;
    GetRectTransform().SetAnchors(from, to);
    GetRectTransform().SetOffsets({0, hasBanner ? bannerHeight_ : 0}, {0, 0});
}

}  // namespace Infrastructure

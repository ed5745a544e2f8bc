#include "quarrow/toolkit/main_ui/MainUICanvasHandler.h"

#include "engine/ui/Canvas.h"

namespace Infrastructure {

void MainUICanvasHandler::OnCreated() {
    canvas_ = Object().FindAbove<Engine::Canvas>();
    Update();
}

void MainUICanvasHandler::SetBanner(bool isOn, float height) {
    isBannerOn_ = isOn;
    bannerHeight_ = isOn ? std::max(height, 0.0f) : 0;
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
    Vec2 from = safeArea_.min / screen_.size, to = safeArea_.Max() / screen_.size;
    if (isBannerOn_) from.y = 0;
    GetRectTransform().SetAnchors(from, to);
    GetRectTransform().SetOffsets({0, bannerHeight_}, {0, 0});
}

}  // namespace Infrastructure

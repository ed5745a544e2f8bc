// Fits the frame of the main interface to what no notch covers, and lifts its foot over an advertising
// banner.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class Canvas;
}

namespace Infrastructure {

class MainUICanvasHandler final : public Engine::Component {
public:
    // The height is in units of the canvas. A banner also covers what the system keeps free below, even while
    // its height isn't known yet.
    void SetBanner(bool isOn, float height);

    void OnCreated() override;
    // A window may change its size at any time.
    void Update() override;

private:
    void FitFrame();

    const Engine::Canvas* canvas_ = nullptr;
    Engine::Rect safeArea_, screen_;
    bool isBannerOn_ = false;
    float bannerHeight_ = 0;
};

}  // namespace Infrastructure

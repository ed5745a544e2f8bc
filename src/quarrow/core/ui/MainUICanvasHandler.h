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
    // In units of the canvas; 0 while no banner shows. The banner covers whatever the system keeps free
    // below.
    void SetBannerHeight(float height);

    void OnCreated() override;
    // A window may change its size at any time.
    void Update() override;

private:
    void FitFrame();

    const Engine::Canvas* canvas_ = nullptr;
    Engine::Rect safeArea_, screen_;
    float bannerHeight_ = 0;
};

}  // namespace Infrastructure

// How far from the camera things still throw shadows.
#pragma once

#include "engine/render/WorldRenderer.h"

namespace Infrastructure {

class ShadowsController {
public:
    explicit ShadowsController(Engine::RenderView& view) : view_(view) {}
    void SetShadowsMaxDistance(float distance) { view_.shadowDistance = distance; }

private:
    Engine::RenderView& view_;
};

}  // namespace Infrastructure

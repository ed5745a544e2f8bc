#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/WorldImage.h"
#include "quarrow/core/graphics/GraphicsQualityHandler.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"

namespace Infrastructure {

using namespace Engine;

Overlay3dCameraService::Overlay3dCameraService(const MainUIProvider& uiProvider,
                                               const GraphicsQualityHandler& graphicsQualityHandler)
    : rtImage_(uiProvider.Overlay3d()), graphicsQualityHandler_(graphicsQualityHandler) {
    // From far away, so that models at the screen's edge look like those in its middle.
    rtImage_.view.camera = {.position = {0, 100, 0}, .fieldOfView = 20, .nearest = 10, .farthest = 40};
    rtImage_.view.sun = {-0.4f, 0.8f, -1};
    rtImage_.view.bounce = Color::Rgb(0xFFFFFF);
    rtImage_.view.shadows = false;
}

void Overlay3dCameraService::Initialize() {
    rtImage_.SetResolution(graphicsQualityHandler_.GetCurrentResolutionScale());
}

void Overlay3dCameraService::Overlay3DCameraRefreshRt() {
    Deinitialize();
    Initialize();
}

void Overlay3dCameraService::Acquire(const void* user) {
    rtImage_.Object().SetActive(true);
    users_.push_back(user);
}

void Overlay3dCameraService::Release(const void* user) {
    auto held = std::find(users_.begin(), users_.end(), user);
    if (held != users_.end()) users_.erase(held);
    if (users_.empty()) rtImage_.Object().SetActive(false);
}

RenderWorld& Overlay3dCameraService::World() const {
    return rtImage_.world;
}

Vec3 Overlay3dCameraService::RectTransformToWorldPointOverlay3DCamera(const RectTransform& rect,
                                                                      Vec2 localPoint, float distance) const {
    CameraView camera = rtImage_.view.camera;
    camera.screen = rtImage_.GetRectTransform().WorldRect().size;
    Vec3 screenPoint = rect.PointToWorld(Vec3(localPoint, 0));
    return camera.ScreenToWorld({screenPoint.x, screenPoint.y, camera.nearest + distance});
}

}  // namespace Infrastructure

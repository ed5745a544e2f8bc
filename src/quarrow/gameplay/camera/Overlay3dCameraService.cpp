#include "quarrow/gameplay/camera/Overlay3dCameraService.h"

#include "engine/scene/SceneObject.h"
#include "quarrow/core/device/MainUIProvider.h"

namespace Infrastructure {

using namespace Engine;

Overlay3dView::Overlay3dView() {
    SetRaycastTarget(false);
    // From far away, so that models at the screen's edge look like those in its middle; high enough for the ground to
    // hide none.
    view.camera = {.position = {0, 100, 0}, .fieldOfView = 20, .nearest = 10, .farthest = 40};
    view.sun = {-0.4f, 0.8f, -1};
    view.bounce = Color::Rgb(0xFFFFFF);
    view.shadows = false;
}

const CameraView& Overlay3dView::Camera() {
    view.camera.screen = GetRectTransform().WorldRect().size;
    return view.camera;
}

Overlay3dCameraService::Overlay3dCameraService(const MainUIProvider& uiProvider) : view_(uiProvider.Overlay3d()) {}

void Overlay3dCameraService::Acquire(const void* user) {
    users_.push_back(user);
    view_.Object().SetActive(true);
}

void Overlay3dCameraService::Release(const void* user) {
    auto held = std::find(users_.begin(), users_.end(), user);
    if (held != users_.end()) users_.erase(held);
    if (users_.empty()) view_.Object().SetActive(false);
}

Vec3 Overlay3dCameraService::RectTransformToWorldPointOverlay3DCamera(const RectTransform& rect, Vec2 localPoint,
                                                                      float distance) const {
    const CameraView& camera = view_.Camera();
    Vec3 screenPoint = rect.PointToWorld(Vec3(localPoint, 0));
    return camera.ScreenToWorld({screenPoint.x, screenPoint.y, camera.nearest + distance});
}

}  // namespace Infrastructure

#include "quarrow/gameplay/camera/Overlay3dCameraService.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CameraPicture.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/core/device/GraphicsQualityHandler.h"
#include "quarrow/core/device/MainUIProvider.h"

namespace Infrastructure {

using namespace Engine;

Overlay3dCameraService::Overlay3dCameraService(CameraPictures& cameras, const UiSystem& ui,
                                               const MainUIProvider& uiProvider,
                                               const GraphicsQualityHandler& graphicsQualityHandler)
    : picture_(cameras.Add()),
      ui_(ui),
      rtImage_(uiProvider.Overlay3d()),
      graphicsQualityHandler_(graphicsQualityHandler) {
    // From far away, so that models at the screen's edge look like those in its middle.
    picture_->view.camera = {.position = {0, 100, 0}, .fieldOfView = 20, .nearest = 10, .farthest = 40};
    picture_->view.sun = {-0.4f, 0.8f, -1};
    picture_->view.shadows = false;
    picture_->view.bounce = Color::Rgb(0xFFFFFF);
}

void Overlay3dCameraService::FitScreen() {
    picture_->view.camera.screen = ui_.Screen();
    picture_->SetSize(graphicsQualityHandler_.CurrentResolution());
    rtImage_.Get<Image>().SetSprite(Sprite::Whole(picture_));
}

void Overlay3dCameraService::Overlay3DCameraRefreshRt() {
    Deinitialize();
    Initialize();
}

void Overlay3dCameraService::Acquire(const void* user) {
    if (users_.empty()) Show(true);
    users_.push_back(user);
}

void Overlay3dCameraService::Release(const void* user) {
    auto held = std::find(users_.begin(), users_.end(), user);
    if (held != users_.end()) users_.erase(held);
    if (users_.empty()) Show(false);
}

void Overlay3dCameraService::Show(bool isShown) {
    if (isShown) FitScreen();
    picture_->SetOn(isShown);
    rtImage_.SetActive(isShown);
}

RenderWorld& Overlay3dCameraService::World() const {
    return picture_->world;
}

Vec3 Overlay3dCameraService::RectTransformToWorldPointOverlay3DCamera(const RectTransform& rect,
                                                                      Vec2 localPoint, float distance) const {
    const CameraView& camera = picture_->view.camera;
    Vec3 screenPoint = rect.PointToWorld(Vec3(localPoint, 0));
    return camera.ScreenToWorld({screenPoint.x, screenPoint.y, camera.nearest + distance});
}

}  // namespace Infrastructure

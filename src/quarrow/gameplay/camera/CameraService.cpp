#include "quarrow/gameplay/camera/CameraService.h"

#include "engine/render/WorldRenderer.h"
#include "engine/scene/World.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/gameplay/camera/CameraVFX.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Infrastructure {

using namespace Engine;

namespace {

// Looks down so that the hole stays in the middle of the screen at every height: depth is 0.52 of the height.
const Quat LookDown = FromEuler({62.5f, 0, 0});

// A critically damped spring's way to the target in `seconds`.
Vec3 SmoothDamp(Vec3 from, Vec3 target, Vec3& velocity, float smoothTime, float seconds) {
    float omega = 2 / smoothTime;
    float decay = std::exp(-omega * seconds);
    Vec3 change = from - target;
    Vec3 rest = (velocity + omega * change) * seconds;
    velocity = (velocity - omega * rest) * decay;
    return target + (change + rest) * decay;
}

}  // namespace

void CameraService::OnCreated() {
    view_.camera.rotation = LookDown;
}

void CameraService::Deinitialize() {
    for (BroTweenSafe* tween : {&posYTween_, &posZTween_, &shakeTween_}) tween->Kill();
}

void CameraService::SetCameraPosition(float posY, float posZ, float duration) {
    posYTween_.Kill();
    posZTween_.Kill();
    if (duration > 0) {
        posYTween_ = BroTween::Float(
                         *this, [this](float y) { posY_ = y; }, posY_, posY, duration)
                         .SetEase(Ease::InOutQuad)
                         .Play();
        posZTween_ = BroTween::Float(
                         *this, [this](float z) { posZ_ = z; }, posZ_, posZ, duration)
                         .SetEase(Ease::InOutQuad)
                         .Play();
        return;
    }
    posY_ = posY;
    posZ_ = posZ;
    position_ = {position_.x, posY, posZ};
}

void CameraService::SetPosition(Vec3 targetPos) {
    position_ = Above(targetPos);
    velocity_ = Vec3(0);
}

void CameraService::SmoothFollow(Vec3 targetPos) {
    float seconds = GetWorld().Clock().Delta();
    if (seconds > 0) position_ = SmoothDamp(position_, Above(targetPos), velocity_, SmoothTime, seconds);
}

void CameraService::LateUpdate() {
    // The object itself stands still, but for its shaking.
    view_.camera.position = position_ + GetTransform().Position();
    view_.camera.FitScreen(ui_.Screen());
    view_.seconds = static_cast<float>(GetWorld().Clock().Time());
}

void CameraService::ShakeCamera(const ShakeData& fxData) {
    shakeTween_.Kill();
    shakeTween_ = BroTween::ShakePosition(GetTransform(), {.strength = Vec3(fxData.strength),
                                                           .duration = fxData.duration,
                                                           .countPerSec = fxData.vibrato,
                                                           .angleRandomness = fxData.randomness,
                                                           .fadeOut = fxData.fadeout,
                                                           .isFullRandomness = fxData.isFullRandomness,
                                                           .around = Vec3(0)})
                      .Play();
}

void CameraService::ShowRedVignette(const VignetteData& config, bool repeat) {
    isRedRepeated_ = repeat;
    cameraVFX_.RedVignette().Show(config.curve, config.minAlpha, config.maxAlpha, config.duration, repeat);
}
void CameraService::HideRedVignette() {
    if (std::exchange(isRedRepeated_, false)) cameraVFX_.RedVignette().InstantHide();
}

void CameraService::ShowFreezeVignette(const VignetteData& config) {
    cameraVFX_.GetFreezeVignette().Show(config.curve, config.minAlpha, config.maxAlpha, config.duration,
                                        false);
}
void CameraService::HideFreezeVignette(const VignetteData& config, bool isAnimated) {
    if (isAnimated) {
        cameraVFX_.GetFreezeVignette().Hide(config.curve, config.maxAlpha, config.minAlpha, config.duration);
    } else {
        cameraVFX_.GetFreezeVignette().InstantHide();
    }
}

Vec3 CameraService::WorldToScreenPoint(Vec3 point) const {
    return view_.camera.WorldToScreen(point);
}
Vec3 CameraService::WorldToViewportPoint(Vec3 point) const {
    return view_.camera.WorldToViewport(point);
}
Vec3 CameraService::ViewportToWorldPoint(Vec3 point) const {
    return view_.camera.ViewportToWorld(point);
}

}  // namespace Infrastructure

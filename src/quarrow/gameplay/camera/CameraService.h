// The main camera: stands above what it follows, glides after it, zooms and shakes; and the vignettes that
// lie over its picture. The level's camera manager drives it.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class UiSystem;
struct CameraView;
struct RenderView;
}  // namespace Engine

namespace Features::Level {
struct CameraShakeFxData;
struct VignetteAnimFxData;
}  // namespace Features::Level

namespace Infrastructure {

class CameraVFX;

class CameraService final : public Engine::Component {
public:
    using ShakeData = Features::Level::CameraShakeFxData;
    using VignetteData = Features::Level::VignetteAnimFxData;

    CameraService(Engine::RenderView& view, const Engine::UiSystem& ui, CameraVFX& cameraVFX)
        : view_(view), ui_(ui), cameraVFX_(cameraVFX) {}

    void OnCreated() override;
    void Deinitialize();

    // Height, and depth offset from the target. With a duration the camera gets there through SmoothFollow.
    void SetCameraPosition(float posY, float posZ, float duration);
    // At once above the target.
    void SetPosition(Engine::Vec3 targetPos);
    // Each late frame.
    void SmoothFollow(Engine::Vec3 targetPos);

    // Screen points are pixels from the lower left.
    Engine::Vec3 WorldToScreenPoint(Engine::Vec3 point) const;
    Engine::Vec3 WorldToViewportPoint(Engine::Vec3 point) const;
    Engine::Vec3 ViewportToWorldPoint(Engine::Vec3 point) const;

    void ShakeCamera(const ShakeData& fxData);
    void ShowRedVignette(const VignetteData& config, bool repeat);
    // Ends a repeated one; a single flash goes by itself.
    void HideRedVignette();
    void ShowFreezeVignette(const VignetteData& config);
    void HideFreezeVignette(const VignetteData& config, bool isAnimated);

    void LateUpdate() override;

private:
    Engine::Vec3 Above(Engine::Vec3 target) const { return {target.x, posY_, target.z + posZ_}; }

    static constexpr float SmoothTime = 0.2f;
    Engine::RenderView& view_;
    const Engine::UiSystem& ui_;
    CameraVFX& cameraVFX_;
    bool isRedRepeated_ = false;
    float posY_ = 10;
    float posZ_ = -5;
    Engine::Vec3 velocity_{0};
    Engine::Vec3 position_{0, 10, -5};
    BroTweenSafe posYTween_, posZTween_, shakeTween_;
};

}  // namespace Infrastructure

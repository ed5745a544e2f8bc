// What danger and frost do to the whole screen: a vignette over the level, under the HUD.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class CanvasGroup;
class Curve;
}  // namespace Engine

namespace Infrastructure {

class CameraVignette : public Engine::Component {
public:
    // Its visibility. A hidden one costs nothing.
    explicit CameraVignette(Engine::CanvasGroup& canvasGroup) : canvasGroup_(canvasGroup) {}

    // Pulses along the curve and is gone at the end; with `yoyo` it goes on until it is hidden.
    virtual void Show(const Engine::Curve& curve, float from, float to, float duration, bool yoyo);
    virtual void InstantHide();
    virtual void Hide(const Engine::Curve& curve, float from, float to, float duration);

protected:
    void Fade(const Engine::Curve& curve, float from, float to, float duration, bool yoyo,
              bool isClearedAtEnd);

private:
    Engine::CanvasGroup& canvasGroup_;
    BroTweenSafe fadeSeq_;
};

// Stays until it is hidden.
class FreezeVignette final : public CameraVignette {
public:
    FreezeVignette(Engine::CanvasGroup& canvasGroup, Engine::SceneObject& snowflakes)
        : CameraVignette(canvasGroup), snowflakes_(snowflakes) {}

    void Show(const Engine::Curve& curve, float from, float to, float duration, bool yoyo) override;
    void InstantHide() override;
    void Hide(const Engine::Curve& curve, float from, float to, float duration) override;

private:
    void ShowSnowflakes(bool isShown);
    Engine::SceneObject& snowflakes_;
};

class CameraVFX final : public Engine::Component {
public:
    // Builds both on its own object, which fills the screen.
    void OnCreated() override;

    CameraVignette& RedVignette() const { return *redVignette_; }
    FreezeVignette& GetFreezeVignette() const { return *freezeVignette_; }

private:
    CameraVignette* redVignette_ = nullptr;
    FreezeVignette* freezeVignette_ = nullptr;
};

}  // namespace Infrastructure

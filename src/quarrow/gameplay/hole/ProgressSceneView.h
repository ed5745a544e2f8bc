// How far the hole has come to its next size: a part of its rim fills, and a label above it tells the present
// size.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class RenderWorld;
class Text;
class UiSystem;
struct RenderView;
}  // namespace Engine

namespace Features::Level {

class ProgressSceneView final : public Engine::Component {
public:
    ProgressSceneView(Engine::UiSystem& ui, Engine::RenderWorld& renderWorld,
                      const Engine::RenderView& camera)
        : ui_(ui), renderWorld_(renderWorld), camera_(camera) {}

    void Deinitialize();

    void SetText(std::string value);
    void ShowText(bool isShown);
    // The label pops.
    void AnimateText();
    void SetProgressSlider(float progress01, bool smooth);

    void OnCreated() override;
    // Stays above the hole.
    void LateUpdate() override;

private:
    // The label stands in the gap that a full rim leaves.
    static constexpr float MaxValueToNormalize = 0.88f;

    Engine::UiSystem& ui_;
    Engine::RenderWorld& renderWorld_;
    const Engine::RenderView& camera_;
    Engine::Text* progressText_ = nullptr;
    Infrastructure::BroTweenSafe sliderTween_, textTween_;
};

}  // namespace Features::Level

#include "quarrow/gameplay/hole/ProgressSceneView.h"

#include "engine/base/Curve.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Place.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

constexpr int CanvasSortOrder = -2;  // below everything else of the interface
constexpr float SliderDuration = 0.15f;
constexpr float TextScaleDuration = 0.5f;
const Curve TextScaleCurve = Curve::Through({{0, 1}, {0.25f, 1.5f}, {0.55f, 0.9f}, {1, 1}});

}  // namespace

void ProgressSceneView::OnCreated() {
    SceneObject& canvas = Object().AddRectChild("ProgressCanvas");
    canvas.Add<Canvas>(ui_, CanvasSortOrder);
    progressText_ = &Place(canvas.AddChild("Size"))
                         .Size(260, 60)
                         .Add<Text>("", TextStyle{.size = 40, .weight = Style::Bold}, Style::WhiteText(40));
    renderWorld_.opening.filledFrom = (1 - MaxValueToNormalize) / 2;
}

void ProgressSceneView::Deinitialize() {
    sliderTween_.Kill();
    textTween_.Kill();
}

void ProgressSceneView::SetText(std::string value) {
    progressText_->SetText(std::move(value));
}

void ProgressSceneView::ShowText(bool isShown) {
    progressText_->Object().SetActive(isShown);
}

void ProgressSceneView::AnimateText() {
    textTween_.Kill();
    textTween_ =
        BroTween::ScaleByCurve(progressText_->GetTransform(), Vec3(1), TextScaleDuration, TextScaleCurve)
            .Play();
}

void ProgressSceneView::SetProgressSlider(float progress01, bool smooth) {
    float value = std::clamp(progress01, 0.0f, 1.0f) * MaxValueToNormalize;
    sliderTween_.Kill();
    if (!smooth) {
        renderWorld_.opening.filled = value;
        return;
    }
    sliderTween_ = BroTween::Float(
                       *this, [this](float share) { renderWorld_.opening.filled = share; },
                       renderWorld_.opening.filled, value, SliderDuration)
                       .SetEase(Infrastructure::Ease::OutQuad)
                       .Play();
}

void ProgressSceneView::LateUpdate() {
    const Opening& opening = renderWorld_.opening;
    Vec3 farEdge(opening.center.x, 0, opening.center.y + opening.radius * (1 + opening.rimWidth));
    Vec3 point = camera_.camera.WorldToScreen(farEdge);
    progressText_->GetTransform().SetPosition({point.x, point.y, 0});
}

}  // namespace Features::Level

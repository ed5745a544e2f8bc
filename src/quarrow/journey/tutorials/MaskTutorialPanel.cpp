#include "quarrow/journey/tutorials/MaskTutorialPanel.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CutoutOverlay.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/buttons/CustomButton.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

namespace {
constexpr float Beyond = -400;  // the safe area too
}

void MaskTutorialPanel::Construct(InputService& input, TooltipService& tooltips) {
    input_ = &input;
    tooltips_ = &tooltips;
}

void MaskTutorialPanel::Acquire() {
    input_->ResetInput();
    ++owners_;
    Object().SetActive(true);
}

void MaskTutorialPanel::Release() {
    if (--owners_ == 0) Object().SetActive(false);
}

void MaskTutorialPanel::OnEnabled() {
    fade_ = BroTween::FadeCanvasGroup(Object().Get<CanvasGroup>(), 0, 1, Style::Motion::DimTime)
                .SetUpdate(true)
                .Play();
}

MaskTutorialPanel& BuildMaskTutorialPanel(SceneObject& layer) {
    layer.SetActive(false);
    layer.Add<CanvasGroup>();
    auto& veil = Place(layer.AddChild("Veil")).Fill(Beyond).Add<CutoutOverlay>(Style::Dim);
    return layer.Add<MaskTutorialPanel>(veil);
}

namespace {

// The hand, moving to and fro before what it points at.
class TutorialPointer final : public Component {
public:
    static constexpr float Way = 50;

    explicit TutorialPointer(Icon& hand) : hand_(hand) {}

    void OnEnabled() override {
        loop_ = BroTween::SequenceLoop(-1, LoopType::Yoyo)
                    .Append(BroTween::AnchoredPosition(hand_->GetRectTransform(), {0, -Way}, {0, 0}, 0.5f)
                                .SetEase(Ease::InOutSine))
                    .SetUpdate(true)
                    .Play();
    }
    void OnDisabled() override { loop_.Kill(); }

private:
    Ref<Icon> hand_;
    BroTweenSafe loop_;
};

// The hand's picture points up.
float TurnOf(UiOrientationType orientation) {
    Vec2 toTarget = -DirectionOf(orientation);
    return glm::degrees(std::atan2(-toTarget.x, toTarget.y));
}

}  // namespace

TutorialHighlight::TutorialHighlight(MaskTutorialPanel& panel)
    : panel_(panel), elements_(panel.Object().AddChild("Highlight")) {
    Place(*elements_).Fill();
    panel.Acquire();
}

TutorialHighlight::~TutorialHighlight() {
    if (!panel_) return;
    elements_->Destroy();
    panel_->Release();
}

void TutorialHighlight::AddDynamicElements(const SceneObject& target, const TutorialPlaces* places,
                                           std::string text) {
    for (const Graphic* graphic : target.FindAllBelow<Graphic>()) AddNewMask(*graphic);
    if (!places) return;
    AddNewPointer(target.Rectangle(), *places);
    if (!text.empty()) AddNewTooltip(std::move(text), target, *places);
}

void TutorialHighlight::AddNewTooltip(std::string text, const SceneObject& target,
                                      const TutorialPlaces& places) {
    tasks_.Run(ShowTooltipAsync(std::move(text), target, places));
}

Task<> TutorialHighlight::TapAnywhereAsync() {
    SceneObject& area = Place(elements_->AddChild("TapAnywhere")).Fill(Beyond);
    area.Add<TapArea>();
    auto& button = area.Add<CustomButton>();
    button.SetScaleMod(ScaleMod::None);
    bool isTapped = false;
    Subscription tap = button.OnClick.Subscribe([&] { isTapped = true; });
    co_await Until([&] { return isTapped; });
}

void TutorialHighlight::AddNewMask(const Graphic& graphic) {
    const RectTransform& target = graphic.GetRectTransform();
    SceneObject& mask = Place(elements_->AddChild("Mask")).Size(target.Size());
    mask.Rectangle().SetPosition(Vec3(target.WorldRect().Center(), 0));
    mask.Add<CutoutHole>(panel_->veil_).CopyShape(graphic);
}

void TutorialHighlight::AddNewPointer(const RectTransform& target, const TutorialPlaces& places) {
    constexpr float Size = 220;
    SceneObject& pointer = Place(elements_->AddChild("Pointer")).Size(Size);
    pointer.GetTransform().SetLocalEuler({0, 0, TurnOf(places.pointerOrientation)});
    PlaceBeside(pointer.Rectangle(), target, places.pointerOrientation, places.PointerOffset());
    pointer.Add<TutorialPointer>(AddIcon(pointer, "hand", Size));
}

Task<> TutorialHighlight::ShowTooltipAsync(std::string text, Ref<const SceneObject> target,
                                           TutorialPlaces places) {
    co_await Seconds(0.1f);
    auto tooltip = co_await panel_->tooltips_->CreateSimpleTutorialTooltipAsync(*elements_, {});
    tooltip->Initialize();
    if (target)
        tooltip->Show(std::move(text), target->Rectangle(), places.tooltipOrientation,
                      places.TooltipOffset());
}

}  // namespace Features::Tutorials

#include "quarrow/journey/tutorials/MaskTutorialPanel.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CutoutOverlay.h"
#include "engine/ui/TapLock.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/buttons/CustomButton.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

namespace {
constexpr float Beyond = -400;  // the safe area too
}

void MaskTutorialPanel::Construct(InputService& input, const PopupService& popups, TooltipService& tooltips) {
    input_ = &input;
    popups_ = &popups;
    tooltips_ = &tooltips;
}

void MaskTutorialPanel::OnEnabled() {
    bool isNextStep = lastFrame_ == GetWorld().Clock().Frame();  // it stays dark between two of them
    fade_ =
        BroTween::FadeCanvasGroup(Object().Get<CanvasGroup>(), isNextStep ? 1 : 0, 1, Style::Motion::DimTime)
            .SetUpdate(true)
            .Play();
}

void MaskTutorialPanel::OnDisabled() {
    lastFrame_ = GetWorld().Clock().Frame();
    fade_.Kill();
}

MaskTutorialPanel& BuildMaskTutorialPanel(SceneObject& layer) {
    layer.Add<CanvasGroup>();
    auto& veil = Place(layer.AddChild("Veil")).Fill(Beyond).Add<CutoutOverlay>(Style::Dim);
    return layer.Add<MaskTutorialPanel>(veil);
}

namespace {

// Keeps a part of a lesson with what it points at: that moves when a banner comes, when the window gets another
// size, when a widget beside it goes.
class Follower final : public Component {
public:
    explicit Follower(std::function<void()> follow) : follow_(std::move(follow)) {}

    void OnEnabled() override { follow_(); }
    void LateUpdate() override { follow_(); }

private:
    std::function<void()> follow_;
};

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
    elements_->SetActive(false);
}

TutorialHighlight::~TutorialHighlight() {
    if (!panel_) return;
    Show(false);
    elements_->Destroy();
}

void TutorialHighlight::Show(bool isShown) {
    if (isShown == elements_->ActiveSelf()) return;
    elements_->SetActive(isShown);
    if (isShown) panel_->input_->ResetInput();
    panel_->shownCount_ += isShown ? 1 : -1;
    panel_->Object().SetActive(panel_->shownCount_ > 0);
    if (panel_->shownCount_ == 0) panel_->input_->TakeWaitingFinger();  // it lay on the veil
}

Task<> TutorialHighlight::UntilAsync(std::function<bool()> isDone) {
    // What the player was asked for often covers or closes the target, so that comes first.
    for (; !isDone(); co_await NextFrame()) {
        if (!target_ || !target_->IsActive()) throw OperationCancelled();
        if (panel_->GetWorld().Clock().UnscaledTime() > patience_) {
            Log::Error("[Tutorials] a tap on '{}' does nothing, so the player goes on", target_->Path());
            throw OperationCancelled();
        }
        Show(!panel_->popups_->IsCovered(*target_));
    }
}

void TutorialHighlight::AddDynamicElements(const SceneObject& target, const TutorialPlaces* places,
                                           std::string text) {
    if (!target_) {
        target_ = target;
        constexpr double UntilItActs = 5;
        for (Button* button : target.FindAllBelow<Button>()) {
            taps_ += button->OnClick.Subscribe([this] {
                patience_ = std::min(patience_, panel_->GetWorld().Clock().UnscaledTime() + UntilItActs);
            });
        }
    }
    for (const Graphic* graphic : target.FindAllBelow<Graphic>()) AddNewMask(*graphic);
    if (!places) return;
    AddNewPointer(target, *places);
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
    constexpr float ReadingTime = 0.9f;
    TapLock::Hold(area, ReadingTime);
    bool isTapped = false;
    Subscription tap = button.OnClick.Subscribe([&] { isTapped = true; });
    co_await UntilAsync([&] { return isTapped; });
}

void TutorialHighlight::AddNewMask(const Graphic& graphic) {
    SceneObject& mask = elements_->AddChild("Mask");
    RectTransform& own = mask.Rectangle();
    mask.Add<CutoutHole>(panel_->veil_).CopyShape(graphic);
    mask.Add<Follower>([&own, target = Ref<const Graphic>(graphic)] {
        if (!target) return;
        const RectTransform& there = target->GetRectTransform();
        own.SetSize(there.Size() * Vec2(there.Scale()) / Vec2(own.Scale()));
        own.SetPosition(Vec3(there.WorldRect().Center(), 0));
    });
}

void TutorialHighlight::AddNewPointer(const SceneObject& target, const TutorialPlaces& places) {
    constexpr float Size = 220;
    SceneObject& pointer = Place(elements_->AddChild("Pointer")).Size(Size);
    pointer.GetTransform().SetLocalEuler({0, 0, TurnOf(places.pointerOrientation)});
    pointer.Add<TutorialPointer>(AddIcon(pointer, "hand", Size));
    pointer.Add<Follower>([&own = pointer.Rectangle(), target = Ref<const SceneObject>(target), places] {
        if (target) PlaceBeside(own, target->Rectangle(), places.pointerOrientation, places.PointerOffset());
    });
}

Task<> TutorialHighlight::ShowTooltipAsync(std::string text, Ref<const SceneObject> target,
                                           TutorialPlaces places) {
    co_await UnscaledSeconds(0.1f);
    auto tooltip = co_await panel_->tooltips_->CreateSimpleTutorialTooltipAsync(*elements_, {});
    tooltip->Initialize();
    if (target) tooltip->Show(std::move(text), *target, places.tooltipOrientation, places.TooltipOffset());
}

Task<> ExplainAsync(MaskTutorialPanel& panel, std::vector<const SceneObject*> targets, std::string text,
                    TutorialPlaces places) {
    TutorialHighlight highlight(panel);
    for (const SceneObject* target : targets) highlight.AddDynamicElements(*target, nullptr);
    highlight.AddNewTooltip(std::move(text), *targets.front(), places);
    co_await highlight.TapAnywhereAsync();
}

}  // namespace Features::Tutorials

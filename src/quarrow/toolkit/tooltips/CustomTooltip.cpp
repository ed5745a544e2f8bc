#include "quarrow/toolkit/tooltips/CustomTooltip.h"

#include "engine/json/Json.h"
#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/toolkit/main_ui/CanvasHelper.h"
#include "quarrow/toolkit/popups/OpenCloseAnimator.h"
#include "quarrow/toolkit/ui/ManualGridLayout.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Infrastructure {

using namespace Engine;

TutorialTooltipBase::TutorialTooltipBase(OpenCloseAnimator& animator) : openCloseAnimator_(animator) {}

void TutorialTooltipBase::Initialize() {
    if (std::exchange(isInit_, true)) return;
    openCloseAnimator_->Initialize();
    openCloseAnimator_->InstantClose();
}

void TutorialTooltipBase::Open() {
    openCloseAnimator_->Open();
}

Task<> TutorialTooltipBase::CloseAsync() {
    return openCloseAnimator_->CloseAsync({});
}

void TutorialTooltipBase::Dispose() {
    openCloseAnimator_->Deinitialize();
    Object().Destroy();
}

CustomTooltipData CustomTooltipConfiguration::GetData(std::string_view key) const {
    auto found = settings_.find(key);
    return found == settings_.end() ? CustomTooltipData() : found->second;
}

void CustomTooltipConfiguration::ReplaceData(std::string_view json) {
    auto settings = FromJson<decltype(settings_)>(json);
    if (settings.contains("settings"))
        throw std::invalid_argument("\"settings\" is no tooltip; write what it holds in its place");
    settings_ = std::move(settings);
}

CustomTooltip::CustomTooltip(OpenCloseAnimator& animator, Icon* icon)
    : TutorialTooltipBase(animator), icon_(icon) {}

void CustomTooltip::SetIcon(std::string picture) {
    icon_->SetPicture(std::move(picture));
}

void CustomTooltip::Show(const CustomTooltipData& data) {
    RectTransform& own = GetRectTransform();
    own.SetAnchors(data.anchorMin, data.anchorMax);
    own.SetPivot(data.pivot);
    own.SetAnchoredPosition(Vec2(data.anchoredPosition));
    Open();
}

SimpleTutorialTooltip::SimpleTutorialTooltip(OpenCloseAnimator& animator, Bubble& bubble, Text& text)
    : TutorialTooltipBase(animator), bubble_(bubble), text_(text) {}

namespace {

constexpr Size Limits{.minWidth = 300, .minHeight = 128, .maxWidth = 760, .maxHeight = 500};
const Padding TextPadding(48, 32);

// The bubble with its words; `room` on the left stays free.
struct Speech {
    Bubble& bubble;
    Text& text;
    OpenCloseAnimator& animator;
};
Speech AddSpeech(SceneObject& object, float room = 0) {
    SceneObject& body = Place(object.AddChild("Body")).Fill();
    Bubble& bubble = body.Add<Bubble>(Style::TooltipKind::White);
    bubble.SetRaycastTarget(false);  // it only speaks: a drag that begins on it steers
    Text& text = AddText(body, {}, {.weight = Style::SemiBold, .fit = TextFit::Wrap});
    Place(text).Fill({TextPadding.left + room, TextPadding.right, TextPadding.top, TextPadding.bottom});
    auto& nothingBehind = object.AddChild("Background").Add<CanvasGroup>();
    auto& animator = object.Add<OpenCloseAnimatorCenterScale>(
        nothingBehind, body.Add<CanvasGroup>(), OpenCloseAnimatorCenterScaleSettings::ForPopups());
    return {bubble, text, animator};
}

}  // namespace

SimpleTutorialTooltip& BuildSimpleTutorialTooltip(SceneObject& object) {
    auto [bubble, text, animator] = AddSpeech(object);
    return object.Add<SimpleTutorialTooltip>(animator, bubble, text);
}

CustomTooltip& BuildCustomTooltip(SceneObject& object, std::string_view textKey, bool hasIcon) {
    constexpr float IconSize = 120;
    auto [bubble, text, animator] = AddSpeech(object, hasIcon ? IconSize + 20 : 0);
    text.SetText(TextOf(textKey));
    Padding padding = TextPadding;
    Icon* icon = nullptr;
    if (hasIcon) {
        icon = &AddIcon(bubble.Object(), {}, IconSize);
        Place(*icon).In(Spot::Left, {padding.left, 0});
        padding.left += IconSize + 20;
    }
    ResizeTargetToText(object.Rectangle(), text, Limits, padding);
    return object.Add<CustomTooltip>(animator, icon);
}

void SimpleTutorialTooltip::Show(std::string text, const SceneObject& target, UiOrientationType orientation,
                                 Vec2 offset) {
    text_->SetText(std::move(text));
    ResizeTargetToText(GetRectTransform(), *text_, Limits, TextPadding);
    target_ = target;
    orientation_ = orientation;
    offset_ = offset;
    StandBesideTarget();
    Open();
}

void SimpleTutorialTooltip::StandBesideTarget() {
    if (!target_) return;
    constexpr float ScreenMargin = 20, TailMargin = 70;
    RectTransform& own = GetRectTransform();
    const RectTransform& target = target_->Rectangle();
    PlaceBeside(own, target, orientation_, offset_ + DirectionOf(orientation_) * Style::TailLength);
    own.SetPosition(own.Position() + Vec3(CanvasHelper::GetClampOffsetToSafeArea(own, ScreenMargin), 0));

    constexpr std::array Tails{Style::TailSide::Below, Style::TailSide::Above, Style::TailSide::Right,
                               Style::TailSide::Left};
    bool isBeside = DirectionOf(orientation_).x != 0;
    float reach = own.Size().x / 2 - TailMargin;
    float tailAt = own.PointToLocal(Vec3(target.WorldRect().Center(), 0)).x;
    bubble_->SetTail(Tails[static_cast<size_t>(orientation_)],
                     isBeside ? 0 : std::clamp(tailAt, -reach, reach));
}

}  // namespace Infrastructure

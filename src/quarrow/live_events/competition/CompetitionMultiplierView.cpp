#include "quarrow/live_events/competition/CompetitionMultiplierView.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/TextKeys.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Competition {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 Size{888, 100};
constexpr float PictureWidth = 104, MaxSegmentWidth = 156;
constexpr float MoveDurationMin = 0.35f, MoveDurationMax = 0.9f;
constexpr Color Later = Color::Rgb(0x9C8BE6);

}  // namespace

void CompetitionMultiplierView::Construct(const ConfigProvider& configProvider,
                                          TooltipService& tooltipService) {
    tooltipService_ = &tooltipService;
    config_ = &configProvider.Get<CompetitionConfig>();
    click_ = pieces_.btn.OnClick.Subscribe([this] { ShowTooltip(); });
}

void CompetitionMultiplierView::RefreshSegments() {
    Object().SetActive(config_->Feature().isMultiplierEnabled);
    for (Text* label : std::exchange(labels_, {})) label->Object().Destroy();
    labels_.resize(config_->Multipliers().size());
    for (size_t i = 0; i < labels_.size(); ++i) {
        labels_[i] = &AddText(pieces_.segmentsRoot, fmt::format("x{}", config_->Multipliers()[i].value));
        Place(*labels_[i]).Size(SegmentWidth(), Size.y).On(Spot::Left, {PositionOf(static_cast<int>(i)), 0});
    }
    pieces_.cursor.SetAsLastSibling();
}

float CompetitionMultiplierView::SegmentWidth() const {
    const float width = pieces_.segmentsRoot.Rectangle().Size().x;
    return std::min(width / std::max(static_cast<float>(labels_.size()), 1.0f), MaxSegmentWidth);
}
float CompetitionMultiplierView::PositionOf(int idx) const {
    return SegmentWidth() * (static_cast<float>(idx) + 0.5f);
}

void CompetitionMultiplierView::SetCursorInstant(int idx) {
    move_.Kill();
    RefreshSegments();
    if (idx < 0 || idx >= static_cast<int>(labels_.size())) return;
    pieces_.cursor.Rectangle().SetAnchoredPosition({PositionOf(idx), 0});
    Arrive(idx);
}

void CompetitionMultiplierView::Arrive(int idx) {
    currentIdx_ = idx;
    pieces_.cursorTxt.SetText(labels_[static_cast<size_t>(idx)]->Value());
    for (int i = 0; i < static_cast<int>(labels_.size()); ++i)
        labels_[static_cast<size_t>(i)]->SetLook(Style::InkText(i <= idx ? Style::White : Later));
}

void CompetitionMultiplierView::SetCursorAnimated(int idx) {
    move_.Kill();
    const float way = std::abs(static_cast<float>(idx - currentIdx_)) /
                      std::max(static_cast<float>(labels_.size()) - 1, 1.0f);
    const float time = std::lerp(MoveDurationMin, MoveDurationMax, std::min(way, 1.0f));
    static const Curve Pulse = Curve::Through({{0, 1}, {0.4f, 1.25f}, {1, 1}});
    move_ = BroTween::Sequence()
                .SetUpdate(true)
                .Append(BroTween::AnchoredPosition(pieces_.cursor.Rectangle(), {PositionOf(idx), 0}, time)
                            .SetEase(Ease::InOutSine))
                .AppendCallback(*this,
                                [this, idx] {
                                    Arrive(idx);
                                    PlaySound(SfxType::Ding);
                                })
                .Append(BroTween::ScaleByCurve(pieces_.cursor.GetTransform(), Vec3(1), 0.3f, Pulse))
                .Play();
}

void CompetitionMultiplierView::ShowTooltip() const {
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue)) {
        tip->Show(
            TextOf(LocKeys::Competition::MultiTooltip1) + "\n" + TextOf(LocKeys::Competition::MultiTooltip2),
            pieces_.cursor.Rectangle());
    }
}

CompetitionMultiplierView& AddCompetitionMultiplierView(SceneObject& parent) {
    SceneObject& root = Place(parent.AddChild("Multipliers")).Size(Size);
    root.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Pill(paint, rect); });
    auto& btn = root.Add<CustomButton>();
    btn.SetScaleMod(ScaleMod::None);
    Place(AddIcon(root, "streak", 120)).On(Spot::Left, {52, 8});
    SceneObject& segments = Place(root.AddChild("Segments")).Fill({PictureWidth, 20, 0, 0});
    SceneObject& cursor = Place(segments.AddChild("Cursor")).Size(156, 124).On(Spot::Left);
    cursor
        .Add<Shape>(
            [](Painter& paint, const Rect& rect) { Style::Button(paint, rect, {.tone = Tone::Orange}); })
        .SetRaycastTarget(false);
    Text& cursorTxt = AddText(
        cursor, {}, {.size = 60, .letters = Letters::White, .color = Style::ColorsOf(Tone::Orange).outline});
    Place(cursorTxt).Fill({0, 0, 0, 14});
    return root.Add<CompetitionMultiplierView>(
        CompetitionMultiplierView::Pieces{btn, segments, cursor, cursorTxt});
}

}  // namespace Features::Competition

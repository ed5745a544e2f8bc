#include "quarrow/live_events/season_pass/SeasonPassTrackViews.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/toolkit/lists/ScrollElementList.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float RowHeight = 256, BorderHeight = 56, BankHeight = 330;
constexpr Vec2 SlotSize{376, 226};
constexpr float SlotFromMiddle = 254, LineWidth = 20, BadgeSize = 96;
constexpr Color Reached = Style::ColorsOf(Tone::Green).face.bottom, Later = Color::Rgb(0xB9A6EC);

// The line that joins the steps, as far as a row goes.
void PaintLine(Painter& paint, const Rect& rect, Color above, Color below) {
    const Vec2 half{LineWidth, rect.size.y / 2};
    const float left = rect.min.x + (rect.size.x - LineWidth) / 2;
    paint.Area({{left, rect.min.y}, half}, above);
    paint.Area({{left, rect.min.y + half.y}, half}, below);
}

void PaintStep(Painter& paint, const Rect& rect, bool isReached) {
    const Color line = isReached ? Reached : Later;
    PaintLine(paint, rect, line, line);
    const Vec2 middle = rect.min + rect.size / 2.0f;
    Style::Hole(paint, middle, BadgeSize);
    if (isReached) paint.Circle(middle, BadgeSize * 0.445f, {.fill = Style::ColorsOf(Tone::Green).face});
}

SceneObject& AddElement(SceneObject& list, const char* name, float height) {
    return Place(list.AddChild(name)).Size(1, height);
}

}  // namespace

// ---- A reward

SeasonPassSlotView::SeasonPassSlotView(SlotViewType viewType, const Pieces& pieces)
    : viewType_(viewType), pieces_(pieces) {
    for (CustomButton* button : {static_cast<CustomButton*>(&pieces.claimBtn), &pieces.slotBtn})
        clicks_ += button->OnClick.Subscribe([this] { OnClicked.Raise(); });
}

void SeasonPassSlotView::SetSlotState(SlotViewState state) {
    using enum SlotViewState;
    stateType_ = state;
    const bool isReady = state == ReadyToClaim || state == ReadyToClaimAds;
    const bool isFree = viewType_ == SlotViewType::Free;
    pieces_.plate.SetPaint([isReady, isFree](Painter& paint, const Rect& rect) {
        Style::Slot(paint, rect, isFree ? Style::SlotKind::Free : Style::SlotKind::Premium);
        if (isReady) paint.Box(rect, {.radius = 44, .line = 8, .lineColor = Reached});
    });
    pieces_.tick.Object().SetActive(state == Claimed);
    pieces_.rewardGroup.SetAlpha(state == Claimed ? 0.45f : 1);
    pieces_.lockObject.Object().SetActive(state == LockedByInApp || state == LockedByInAppAndProgress ||
                                          state == LockedByProgress);
    pieces_.claimBtn.Object().SetActive(isReady);
    pieces_.claimBtn.SetTone(state == ReadyToClaimAds ? Tone::Yellow : Tone::Green);
    pieces_.claimBtn.SetPicture(state == ReadyToClaimAds ? "ad" : "");
    // Room for the button.
    Place(pieces_.rewardItemView).On(Spot::Middle, {0, isReady ? 54.0f : 0.0f});
    pieces_.rewardItemView.GetTransform().SetLocalScale(isReady ? 0.62f : 1);
}

void SeasonPassSlotView::ShakeLock() const {
    if (!pieces_.lockObject.Object().IsActive()) return;
    using namespace Style::Motion;
    BroTween::PunchRotation(pieces_.lockObject.GetTransform(),
                            {.direction = {0, 0, LockTurn}, .duration = LockTime, .around = Vec3(0)})
        .SetUpdate(true)
        .Play();
}

void SeasonPassSlotView::PlayReady() const {
    static const Curve Pop = Curve::Through({{0, 0.6f}, {0.6f, 1.1f}, {1, 1}});
    BroTween::ScaleByCurve(GetTransform(), Vec3(1), Style::Motion::PopupInTime, Pop).SetUpdate(true).Play();
}

namespace {

SeasonPassSlotView& AddSlotView(SceneObject& row, SlotViewType viewType) {
    const bool isFree = viewType == SlotViewType::Free;
    SceneObject& slot = Place(row.AddChild(isFree ? "Free" : "Premium"))
                            .Size(SlotSize)
                            .On(Spot::Middle, {isFree ? -SlotFromMiddle : SlotFromMiddle, 0});
    Shape& plate = slot.Add<Shape>(Shape::PaintFunction());
    auto& slotBtn = slot.Add<CustomButton>();
    SceneObject& reward = Place(slot.AddChild("Reward")).Fill();
    auto& rewardGroup = reward.Add<CanvasGroup>();
    rewardGroup.SetBlocksRaycasts(false);
    auto& item = Economy::AddRewardItem(reward, 170);
    Icon& lock = AddIcon(slot, "lock", 56);
    Place(lock).On(Spot::TopRight, {-46, -46});
    Sign& tick = AddBadge(slot, BadgeKind::Done);
    Place(tick).On(Spot::TopRight, {-46, -46});
    GameButton& claim = AddButton(slot, {.size = Style::XS, .width = 260});
    claim.SetPreset(ButtonPreset::ClaimRewardHarder);
    Place(claim).In(Spot::Bottom, {0, 18});
    return slot.Add<SeasonPassSlotView>(
        viewType, SeasonPassSlotView::Pieces{plate, item, rewardGroup, lock, tick, claim, slotBtn});
}

}  // namespace

// ---- A step

SeasonPassSlotContainer& AddSlotContainer(SceneObject& list, int stepIdx, const std::string& number) {
    SceneObject& row = AddElement(list, "Step", RowHeight);
    Shape& line = Place(row.AddChild("Line")).Fill().Add<Shape>(Shape::PaintFunction());
    line.SetRaycastTarget(false);
    Text& label = AddText(row, number.empty() ? "<sprite name=star>" : number,
                          {.size = Style::RowText, .letters = Letters::White});
    Place(label).Size(BadgeSize, BadgeSize);
    auto& free = AddSlotView(row, SlotViewType::Free);
    auto& premium = AddSlotView(row, SlotViewType::InAppPremium);
    return row.Add<SeasonPassSlotContainer>(stepIdx, line, std::array{&free, &premium});
}

void SeasonPassSlotContainer::SetReached(bool isReached) {
    line_.SetPaint([isReached](Painter& paint, const Rect& rect) { PaintStep(paint, rect, isReached); });
}

// ---- The border

SeasonPassBorder& AddBorder(SceneObject& list) {
    constexpr float LockSize = 96;
    SceneObject& border = AddElement(list, "Border", BorderHeight);
    border
        .Add<Shape>([](Painter& paint, const Rect& rect) {
            PaintLine(paint, rect, Reached, Later);
            const Vec2 middle = rect.min + rect.size / 2.0f;
            const Color purple = Style::ColorsOf(Tone::Purple).face.bottom;
            paint.Area({{rect.min.x, middle.y - 8}, {rect.size.x, 16}}, Style::White);
            paint.Area({{rect.min.x, middle.y - 4}, {rect.size.x, 8}}, purple);
            Style::Hole(paint, middle, LockSize);
            paint.Circle(middle, LockSize * 0.445f, {.fill = Style::ColorsOf(Tone::Purple).face});
        })
        .SetRaycastTarget(false);
    return border.Add<SeasonPassBorder>(AddIcon(border, "lock", 54));
}

// ---- The bonus bank

SeasonPassBonusBankView& AddBonusBankView(SceneObject& list) {
    SceneObject& element = AddElement(list, "BonusBank", BankHeight);
    SceneObject& card = AddCard(element, {884, BankHeight - 40}, Style::CardKind::Ready).Object();
    auto& button = card.Add<CustomButton>();
    Icon& icon = AddIcon(card, {}, 190);
    Place(icon).On(Spot::Left, {130, 0});
    Text& header = AddText(card, {}, {.size = Style::HeadingText});
    Place(header).FillTop(70, {250, 40, 26, 0});
    Text& body = AddText(card, {}, {.size = Style::NoteText, .weight = Style::SemiBold});
    Place(body).FillTop(84, {250, 40, 96, 0});
    Bar& bar = AddBar(card, {.width = 520});
    Place(bar).On(Spot::Bottom, {105, 64});
    Icon& lock = AddIcon(card, "lock", 84);
    Place(lock).On(Spot::Bottom, {105, 64});
    return element.Add<SeasonPassBonusBankView>(
        SeasonPassBonusBankView::Pieces{header, body, icon, lock, bar, button});
}

void SeasonPassBonusBankView::SetTexts(std::string header, std::string body) {
    pieces_.headerTxt.SetText(std::move(header));
    pieces_.bodyTxt.SetText(std::move(body));
}

void SeasonPassBonusBankView::SetUnlocked(bool isUnlocked) {
    pieces_.lockObject.Object().SetActive(!isUnlocked);
    pieces_.progress.Object().SetActive(isUnlocked);
}

void SeasonPassBonusBankView::RefreshProgress(int current, int max) {
    pieces_.progress.SetShare(static_cast<float>(current) / static_cast<float>(std::max(max, 1)));
    pieces_.progress.SetText(fmt::format("{}/{}", current, max));
}

// ---- The two halves

void PaintColumns(Painter& paint, const Rect& rect) {
    constexpr float Corner = 54;  // of the tray's cream
    const Vec2 half{rect.size.x / 2, rect.size.y};
    auto column = [&](float left, Color floor, Tone head) {
        Painter::Scope scope(paint);
        paint.CutTo({{left, rect.min.y}, half});
        paint.Box(rect, {.fill = floor, .radiusBelow = Corner});
        const Fill face = Style::ColorsOf(head).face;
        paint.Area({{left, rect.min.y}, {half.x, ColumnHeadHeight}}, face);
    };
    column(rect.min.x, Color::Rgb(0xA9DFF7), Tone::Blue);
    column(rect.min.x + half.x, Color::Rgb(0xFFE6A3), Tone::Yellow);
}

}  // namespace Features::SeasonPass

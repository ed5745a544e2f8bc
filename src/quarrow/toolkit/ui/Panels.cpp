#include "quarrow/toolkit/ui/Panels.h"

#include "engine/ui/RectMask.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

using namespace Engine;

namespace {

TextSpec TitleLetters(Tone tone) {
    return {.size = Style::TitleText, .letters = Letters::White, .color = Style::ColorsOf(tone).outline};
}

Shape::PaintFunction Ribbon(Tone tone) {
    return [tone](Painter& paint, const Rect& rect) { Style::Title(paint, rect, tone); };
}

}  // namespace

Text& AddTitle(SceneObject& parent, std::string text, Tone tone) {
    SceneObject& ribbon = Place(parent.AddChild("Title")).Size(600, 148).On(Spot::Top);
    ribbon.Add<Shape>(Ribbon(tone));
    Text& title = AddText(ribbon, std::move(text), TitleLetters(tone));
    Place(title).Fill({40, 40, 0, 12});
    return title;
}

void Tray::SetTone(Tone tone) const {
    title_->SetLook(LookOf(TitleLetters(tone)));
    title_->Object().Parent()->Get<Shape>().SetPaint(Ribbon(tone));
}

namespace {

// What stands on a tray's edge is no part of the column inside.
void LeaveOutOfColumn(SceneObject& part) {
    part.Add<LayoutElement>().SetIgnoresLayout(true);
}

}  // namespace

Tray& AddTray(SceneObject& parent, const TraySpec& spec) {
    SceneObject& object = Place(parent.AddChild("Tray")).Size(spec.size);
    object.Add<Shape>(Style::Tray);
    Tray::Pieces pieces;
    if (spec.hasTitle) pieces.title = &AddTitle(object, spec.title, spec.tone);
    if (spec.hasClose) {
        pieces.close = &AddCloseButton(object);
        Place(*pieces.close).On(Spot::TopRight, {-30, -20});
    }
    if (spec.hasInfo) {
        pieces.info = &AddInfoButton(object);
        Place(*pieces.info).On(Spot::TopLeft, {30, -20});
    }
    if (spec.size.y == 0) {
        for (SceneObject* edge : object.Children()) LeaveOutOfColumn(*edge);
        constexpr float UnderTheTitle = 104;
        float top = spec.hasTitle ? UnderTheTitle : Style::TrayPadding;
        object.Add<VerticalLayout>(
            Arrangement{.padding = {Style::TrayPadding, Style::TrayPadding, top, Style::TrayFootPadding},
                        .spacing = Style::RowGap});
        object.Add<ContentSizeFitter>(false, true);
    }
    return object.Add<Tray>(pieces);
}

Tray& AddBoard(SceneObject& parent, Tone tone) {
    Tray& board = AddTray(parent, {.size = {1000, 1670}, .tone = tone, .hasInfo = true});
    Place(board).On(Spot::Middle, {0, -45});
    return board;
}

void Tray::OnEnabled() {
    if (!BroTweenService::Exists()) return;
    using namespace Style::Motion;
    constexpr float Pop = 0.26f, Begin = 0.1f, From = 0.7f;
    BroSequence& entrance = BroTween::Sequence().SetUpdate(true);
    float at = Begin;
    for (SceneObject* part : Object().Children()) {
        if (title_ && part == title_->Object().Parent()) {
            entrance.Insert(
                0, BroTween::AnchoredPosition(part->Rectangle(), Vec2(0, TitleDrop), Vec2(0), TitleDropTime)
                       .SetEase(Ease::OutBack));
            part->Rectangle().SetAnchoredPosition({0, TitleDrop});
        } else if (part->ActiveSelf()) {
            part->GetTransform().SetLocalScale(From);
            entrance.Insert(
                at, BroTween::Scale(part->GetTransform(), Vec3(From), Vec3(1), Pop).SetEase(Ease::OutBack));
            at += CardGap;
        }
    }
    entrance_ = entrance.Play();
}

Text& AddDescription(const Tray& tray) {
    constexpr Vec2 Room{740, 150};  // some air above and below two lines
    Text& text = AddText(tray.Object(), {}, {.size = Style::HeadingText, .fit = TextFit::Wrap});
    text.Object().Add<LayoutElement>(LayoutElement::Sizes{.min = Room});
    Place(text).Size(Room);
    return text;
}

SceneObject& AddGroup(const Tray& tray, float spacing) {
    SceneObject& group = tray.Object().AddChild("Group");
    group.Add<HorizontalLayout>(Arrangement{.padding = Edges(0, 12), .spacing = spacing});
    group.Add<ContentSizeFitter>();
    return group;
}

Card& AddCard(SceneObject& parent, Vec2 size, Style::CardKind kind) {
    return Place(parent.AddChild("Card")).Size(size).Add<Card>(kind);
}

Row& AddRow(SceneObject& parent, const RowSpec& spec) {
    SceneObject& row = AddCard(parent, spec.size).Object();
    Icon* icon = nullptr;
    float left = 40;
    if (!spec.picture.empty()) {
        float side = spec.size.y * 0.7f, margin = spec.size.y * 0.15f;
        SceneObject& slot = Place(row.AddChild("Slot")).Size(side).In(Spot::Left, {margin, 0});
        slot.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Slot(paint, rect); })
            .SetRaycastTarget(false);
        icon = &AddIcon(slot, spec.picture, side * 0.75f);
        left = side + margin + 32;
    }
    Text& label = AddText(row, spec.text, {.weight = Style::SemiBold, .align = AlignX::Left});
    Place(label).Fill({left, spec.roomOnTheRight, 0, 0});
    return row.Add<Row>(icon, label);
}

void Bubble::SetTail(Style::TailSide side, float at) {
    if (side == side_ && at == tailAt_) return;
    side_ = side;
    tailAt_ = at;
    Repaint();
}

void Bubble::SetTailActive(bool isActive) {
    isTailActive_ = isActive;
    Repaint();
}

void Bubble::Paint(Painter& painter, const Rect& rect) const {
    // The painter's corner is the upper left one, its y points down.
    Rect own = GetRectTransform().GetRect();
    bool isBeside = side_ == Style::TailSide::Left || side_ == Style::TailSide::Right;
    Style::Tooltip(painter, rect, kind_, isTailActive_ ? side_ : Style::TailSide::None,
                   isBeside ? own.Max().y - tailAt_ : tailAt_ - own.min.x);
}

ScrollView& AddBoardWindow(const Tray& tray, const Edges& margins) {
    SceneObject& window = Place(tray.Object().AddChild("List")).Fill(margins);
    // Under the ribbon and the buttons on the tray's corners.
    window.SetAsFirstSibling();
    ScrollView& view = AddScrollWindow(window);
    window.Get<RectMask>().SetSoftness({0, 24});
    return view;
}

ScrollView& AddBoardList(const Tray& tray, const Edges& margins) {
    ScrollView& list = AddBoardWindow(tray, margins);
    SceneObject& rows = list.Content().Object();
    rows.Add<VerticalLayout>(Arrangement{.padding = Edges(8, 24), .spacing = Style::RowGap});
    rows.Add<ContentSizeFitter>(false, true);
    return list;
}

}  // namespace Infrastructure

#include "quarrow/toolkit/ui/Meters.h"

namespace Infrastructure {

using namespace Engine;

void Slot::SetKind(Style::SlotKind kind) {
    kind_ = kind;
    Repaint();
}

void Slot::SetDone(bool isDone) {
    if (isDone && !tick_) {
        tick_ = AddBadge(Object(), BadgeKind::Done);
        Place(*tick_).On(Spot::BottomRight, {-22, 22});
    }
    if (tick_) tick_->Object().SetActive(isDone);
    amount_->Object().SetActive(!isDone);
}

Slot& AddSlot(SceneObject& parent, const SlotSpec& spec) {
    SceneObject& object = Place(parent.AddChild("Slot")).Size(spec.size);
    Slot& slot = object.Add<Slot>(spec.kind);
    slot.icon_ = AddIcon(object, spec.picture, spec.size * 0.78f);
    float text = spec.size * 0.36f;
    slot.amount_ =
        AddText(object, spec.amount, {.size = text, .letters = Letters::White, .align = AlignX::Right});
    Place(*slot.amount_).FillBottom(text, {4, 8, 0, 0});
    return slot;
}

void Hole::SetFill(float share) {
    if (fill_ == share) return;
    fill_ = share;
    Repaint();
}

void Hole::SetLocked(bool isLocked) {
    if (isLocked && !lock_) lock_ = AddIcon(Object(), "lock", GetRectTransform().Size().x * 0.55f);
    if (lock_) lock_->Object().SetActive(isLocked);
    icon_->SetAlpha(isLocked ? 0.35f : 1);
}

void Hole::SetNote(std::string note) {
    if (!note_ && note.empty()) return;
    if (!note_) {
        note_ = AddTag(Object(), {});
        Place(*note_).On(Spot::Bottom, {0, 4});
    }
    note_->Object().SetActive(!note.empty());
    note_->SetText(std::move(note));
}

void Hole::SetBadge(BadgeKind kind, std::string text) {
    if (!badge_) badge_ = AddBadge(Object(), kind);
    badge_->Object().SetActive(true);
    Infrastructure::SetBadge(*badge_, kind, std::move(text));
    float inwards = GetRectTransform().Size().x * 0.14f;
    bool isNews = kind == BadgeKind::News;
    Place(*badge_).On(isNews ? Spot::TopRight : Spot::BottomRight, {-inwards, isNews ? -inwards : inwards});
}

void Hole::HideBadge() {
    if (badge_) badge_->Object().SetActive(false);
}

void Hole::Paint(Painter& painter, const Rect& rect) const {
    Style::Hole(painter, rect.Center(), rect.size.x);
    Style::HoleFill(painter, rect.Center(), rect.size.x, fill_);
}

Hole& AddHole(SceneObject& parent, float diameter, std::string picture) {
    SceneObject& object = Place(parent.AddChild("Hole")).Size(diameter);
    Hole& hole = object.Add<Hole>();
    hole.icon_ = AddIcon(object, std::move(picture), diameter * 0.75f);
    return hole;
}

namespace {

SceneObject& AddPlus(SceneObject& counter, float height) {
    SceneObject& object = Place(counter.AddChild("Plus")).Size(height - 12).In(Spot::Right, {-6, 0});
    object
        .Add<Shape>([](Painter& paint, const Rect& rect) {
            Style::Button(paint, rect, {.isRound = true, .rim = 0});
            Style::Plus(paint, Style::ButtonFace(rect, false).Center(), rect.size.y / 2);
        })
        .SetTouchMargin((Style::TouchArea - height + 12) / 2);
    return object;
}

}  // namespace

Counter& AddCounter(SceneObject& parent, const CounterSpec& spec) {
    SceneObject& object = Place(parent.AddChild("Counter")).Size(spec.width, spec.height);
    object.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Pill(paint, rect); });
    Counter& counter = object.Add<Counter>();
    bool isLarge = spec.height > 70;
    float picture = spec.height * 1.3f;
    counter.icon_ = AddIcon(object, spec.picture, picture);
    Place(*counter.icon_).On(Spot::Left, {spec.height * 0.36f, 0});
    counter.inside_ = AddText(counter.icon_->Object(), {}, {.letters = Letters::Plain});
    Place(*counter.inside_).Fill({0, 0, 0, 8});
    counter.label_ = AddText(object, spec.text, {.size = isLarge ? 44.0f : 38.0f, .letters = Letters::Plain});
    Place(*counter.label_).Fill({spec.picture.empty() ? 20 : spec.height, 20, 0, 0});
    if (spec.hasPlus) {
        counter.button_ = object.Add<CustomButton>();
        counter.plus_ = AddPlus(object, spec.height);
        counter.SetClickable(true);
    }
    return counter;
}

void Counter::SetClickable(bool isClickable) {
    button_->SetInteractable(isClickable);
    plus_->SetActive(isClickable);
    RectTransform& label = label_->Object().Rectangle();
    float right = isClickable ? Object().Rectangle().Size().y : 20;
    label.SetOffsets(label.OffsetMin(), {-right, label.OffsetMax().y});
}

Bar::Bar(Slider& value, const Style::BarLook& look) : value_(value), look_(look) {
    SetRaycastTarget(false);
    change_ = value.OnValueChanged.Subscribe([this](float) { Repaint(); });
}

void Bar::SetTone(Tone tone) {
    if (look_.tone == tone) return;
    look_.tone = tone;
    Repaint();
}

void Bar::SetFlash(float flash) {
    look_.flash = flash;
    Repaint();
}

void Bar::Paint(Painter& painter, const Rect& rect) const {
    Style::Bar(painter, rect, value_->Share(), look_);
}

Bar& AddBar(SceneObject& parent, const BarSpec& spec) {
    SceneObject& object = Place(parent.AddChild("Bar")).Size(spec.width, spec.height);
    Slider& value = object.Add<Slider>();
    value.SetEnabled(false);  // to look at, not to drag
    Bar& bar =
        object.Add<Bar>(value, Style::BarLook{.tone = spec.tone, .rim = spec.height < 60 ? 5.0f : 7.0f});
    bar.label_ =
        AddText(object, spec.text, {.size = spec.height < 60 ? 32.0f : 44.0f, .letters = Letters::White});
    return bar;
}

void Steps::SetSteps(int count, int done) {
    if (count_ == count && done_ == done) return;
    count_ = count;
    done_ = done;
    Repaint();
}

Steps& AddSteps(SceneObject& parent, float width, int count, int done) {
    return Place(parent.AddChild("Steps")).Size(width, 34).Add<Steps>(count, done);
}

}  // namespace Infrastructure

// What shows how much there is: slots, holes, counters, bars, steps.
//
//     Slot& slot = AddSlot(tray, {.picture = "strawberry", .amount = "24"});
//     Counter& coins = AddCounter(head, {.picture = "coin", .hasPlus = true});
//     Bar& time = AddBar(hud, {.width = 380});    time.SetShare(0.4f);    time.SetText("0:40");
#pragma once

#include "engine/ui/Slider.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Infrastructure {

// A square for one thing and how many of it there are.
class Slot final : public Engine::Graphic {
public:
    explicit Slot(Style::SlotKind kind) : kind_(kind) {}

    Icon& Picture() const { return *icon_; }
    Engine::Text& Amount() const { return *amount_; }
    void SetPicture(std::string picture) { icon_->SetPicture(std::move(picture)); }
    void SetAmount(std::string amount) { amount_->SetText(std::move(amount)); }
    void SetKind(Style::SlotKind kind);
    // A green tick on its corner takes the amount's place.
    void SetDone(bool isDone);

    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override {
        Style::Slot(painter, rect, kind_);
    }

private:
    friend Slot& AddSlot(Engine::SceneObject& parent, const struct SlotSpec& spec);
    Style::SlotKind kind_;
    Engine::Ref<Icon> icon_;
    Engine::Ref<Engine::Text> amount_;
    Engine::Ref<Sign> tick_;
};
struct SlotSpec {
    float size = 132;
    Style::SlotKind kind = Style::SlotKind::Table;
    std::string picture;
    std::string amount;
};
Slot& AddSlot(Engine::SceneObject& parent, const SlotSpec& spec);

// A round hole for boosters (168 wide) and the menu's widgets (150). A note stands at its foot.
class Hole final : public Engine::Graphic {
public:
    Icon& Picture() const { return *icon_; }
    void SetPicture(std::string picture) { icon_->SetPicture(std::move(picture)); }
    // While a booster runs: the share that is left, blue from below.
    void SetFill(float share);
    // The picture fades behind a padlock.
    void SetLocked(bool isLocked);
    // An empty one shows none.
    void SetNote(std::string note);
    // News stand on the upper corner, what can be used on the lower one.
    void SetBadge(BadgeKind kind, std::string text = {});
    void HideBadge();

    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override;

private:
    friend Hole& AddHole(Engine::SceneObject& parent, float diameter, std::string picture);
    float fill_ = 0;
    Engine::Ref<Icon> icon_, lock_;
    Engine::Ref<Sign> note_, badge_;
};
Hole& AddHole(Engine::SceneObject& parent, float diameter, std::string picture);

// A dark pill with a picture over its left end: coins, lives, prices, times.
class Counter final : public Engine::Component {
public:
    Icon& Picture() const { return *icon_; }
    Engine::Text& Label() const { return *label_; }
    void SetText(std::string text) { label_->SetText(std::move(text)); }
    void SetPicture(std::string picture) { icon_->SetPicture(std::move(picture)); }
    // On the picture: how many lives.
    void SetInside(std::string text) { inside_->SetText(std::move(text)); }
    // Of a counter with a plus, which answers taps anywhere on it. Throws for one without.
    CustomButton& Button() const { return *button_; }
    // The plus goes when there is nothing to get.
    void SetClickable(bool isClickable);

private:
    friend Counter& AddCounter(Engine::SceneObject& parent, const struct CounterSpec& spec);
    Engine::Ref<Icon> icon_;
    Engine::Ref<Engine::Text> label_, inside_;
    Engine::Ref<CustomButton> button_;
    Engine::Ref<Engine::SceneObject> plus_;
};
struct CounterSpec {
    std::string picture;
    std::string text;
    float width = 290;
    float height = 76;  // 64 for prices and times
    bool hasPlus = false;
};
Counter& AddCounter(Engine::SceneObject& parent, const CounterSpec& spec);

// A progress bar. It shows the value of the slider beside it.
class Bar final : public Engine::Graphic {
public:
    Bar(Engine::Slider& value, const Style::BarLook& look);

    Engine::Slider& Value() const { return *value_; }
    Engine::Text& Label() const { return *label_; }
    // At once.
    void SetShare(float share);
    // Fills, or empties, from what it shows now; it flashes when it is full. The latest call counts.
    void MoveTo(float share);
    void SetText(std::string text) { label_->SetText(std::move(text)); }
    void SetTone(Tone tone);

    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override;
    void OnDisabled() override;

private:
    float ValueAt(float share) const;
    void SetFlash(float flash);

    friend Bar& AddBar(Engine::SceneObject& parent, const struct BarSpec& spec);
    Engine::Ref<Engine::Slider> value_;
    Engine::Ref<Engine::Text> label_;
    Style::BarLook look_;
    BroTweenSafe move_;
    Engine::Subscription change_;
};
struct BarSpec {
    float width = 470;
    float height = 64;  // 80, 64 or 48
    Tone tone = Tone::Yellow;
    std::string text;
};
Bar& AddBar(Engine::SceneObject& parent, const BarSpec& spec = {});

// Pills in a row, some of them done.
class Steps final : public Engine::Graphic {
public:
    Steps(int count, int done) : count_(count), done_(static_cast<float>(done)) { SetRaycastTarget(false); }
    void SetSteps(int count, int done);
    // Fills, or empties, from what it shows now.
    void MoveTo(int done);
    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override {
        Style::Steps(painter, rect, count_, done_);
    }

private:
    void Show(float done);

    int count_;
    float done_;
    BroTweenSafe move_;
};
Steps& AddSteps(Engine::SceneObject& parent, float width, int count, int done = 0);

}  // namespace Infrastructure

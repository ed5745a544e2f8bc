/*
 * Plays fingers and keys on a test screen and checks what the interface makes of them: what a
 * point hits, who hears which event in which order, and how lists, sliders and text fields answer.
 * The tests place named boxes, then press, move and release, or type. Ear and Draggable write
 * their calls into a list owned by the test; where ElementsAre compares it, an extra or swapped
 * event fails just as a lost one does. ScrollTest adds a window with longer content to the same
 * fixture.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CutoutOverlay.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TestScreen.h"
#include "engine/ui/TextInput.h"

namespace Engine {
namespace {

using testing::ElementsAre;

class TouchTest : public testing::Test, protected TestScreen {
protected:
    // A picture from its lower left corner, in pixels.
    SceneObject& Box(SceneObject& parent, const char* name, Vec2 at, Vec2 size) {
        SceneObject& box = Place(parent.AddChild(name)).Size(size).In(Spot::BottomLeft, at);
        box.Add<Image>();
        return box;
    }
    std::string HitAt(Vec2 point) {
        SceneObject* hit = ui.HitTest(point);
        return hit ? hit->Name() : "";
    }
};

TEST_F(TouchTest, WhatIsDrawnOnTopIsHit) {
    SceneObject& low = Box(canvas, "Low", {0, 0}, {300, 300});
    SceneObject& high = Box(canvas, "High", {100, 100}, {300, 300});
    EXPECT_EQ(HitAt({50, 50}), "Low");
    EXPECT_EQ(HitAt({200, 200}), "High");
    EXPECT_EQ(HitAt({500, 500}), "");

    high.Get<Image>().SetColor({0, 0, 0, 0});  // an unseen guard still guards
    EXPECT_EQ(HitAt({200, 200}), "High");
    low.SetAsLastSibling();
    EXPECT_EQ(HitAt({200, 200}), "Low");
    // Low goes back underneath first, so that the next hit on it can only come from High being
    // passed over, not from the drawing order.
    low.SetAsFirstSibling();
    high.Get<Image>().SetRaycastTarget(false);
    EXPECT_EQ(HitAt({200, 200}), "Low");
    high.Get<Image>().SetRaycastTarget(true);
    high.Destroy();
    EXPECT_EQ(HitAt({200, 200}), "Low");

    // Low ends at 300, so (310, 310) lies 10 outside its corner and within the margin of 20.
    low.Get<Image>().SetTouchMargin(20);
    EXPECT_EQ(HitAt({310, 310}), "Low");
}

TEST_F(TouchTest, CanvasesGroupsAndMasksDecideToo) {
    SceneObject& back = world.AddRoot("Back").AddRectChild("Canvas");
    // Order -1 puts this canvas under the fixture's, so Behind is hit only where nothing on the
    // other canvas takes the point.
    back.Add<Canvas>(ui, -1);
    Box(back, "Behind", {0, 0}, {1080, 1920});
    SceneObject& window = Place(canvas.AddChild("Window")).Size(400).In(Spot::BottomLeft);
    RectMask& mask = window.Add<RectMask>();
    // Inside is 1000 wide but the masked window only 400, so x = 200 is hit and x = 500 is cut
    // away.
    Box(window, "Inside", {0, 0}, {1000, 1000});
    EXPECT_EQ(HitAt({200, 200}), "Inside");
    EXPECT_EQ(HitAt({500, 200}), "Behind");
    // 250 off the right edge leaves 400 - 250 = 150 of the window, and x = 200 is now outside.
    mask.SetPadding({0, 250, 0, 0});
    EXPECT_EQ(HitAt({200, 200}), "Behind");
    mask.SetEnabled(false);
    EXPECT_EQ(HitAt({500, 200}), "Inside");

    CanvasGroup& group = window.Add<CanvasGroup>();
    group.SetBlocksRaycasts(false);
    EXPECT_EQ(HitAt({200, 200}), "Behind");
    group.SetBlocksRaycasts(true);

    // A canvas of its own lifts a part of another out of its order.
    SceneObject& lifted = Place(back.AddChild("Lifted")).Size(400).In(Spot::BottomLeft);
    lifted.Add<Canvas>(ui, 5);
    Box(lifted, "Raised", {0, 0}, {100, 100});
    EXPECT_EQ(HitAt({50, 50}), "Raised");
    lifted.Get<Canvas>().SetEnabled(false);
    EXPECT_EQ(HitAt({50, 50}), "Inside");
    // Raised comes after Behind in the same parent and covers this point too. That Behind is hit
    // shows that a canvas switched off takes its content out of the test and does not hand it to
    // the canvas above.
    canvas.Get<Canvas>().SetEnabled(false);
    EXPECT_EQ(HitAt({50, 50}), "Behind");
}

TEST_F(TouchTest, AVeilLetsTapsThroughItsHoles) {
    SceneObject& target = Box(canvas, "Target", {100, 100}, {200, 80});
    SceneObject& panel = Place(canvas.AddChild("Veil")).Fill();
    CutoutOverlay& veil = panel.Add<CutoutOverlay>(Color{0, 0, 0, 0.6f});
    SceneObject& hole = Place(panel.AddChild("Hole")).Size(200, 80).In(Spot::BottomLeft, {100, 100});
    EXPECT_EQ(HitAt({150, 150}), "Veil");
    // The hole spans x 100 to 300 and y 100 to 180, just like Target, so (150, 150) goes through
    // and (350, 150) stays on the veil. Before this line the object named Hole is a mere place
    // without effect.
    hole.Add<CutoutHole>(veil).CopyShape(target.Get<Image>());
    EXPECT_EQ(HitAt({150, 150}), "Target");
    EXPECT_EQ(HitAt({350, 150}), "Veil");
    hole.Destroy();
    Frame();
    EXPECT_EQ(HitAt({150, 150}), "Veil");
}

// Writes down what it hears.
class Ear : public Component,
            public IPointerDownListener,
            public IPointerUpListener,
            public IPointerEnterListener,
            public IPointerExitListener,
            public IPointerClickListener,
            public IDropListener {
public:
    // The list is a local of the test body and ends before the fixture does, so an Ear may be told
    // something only while the body runs.
    explicit Ear(std::vector<std::string>& heard) : heard_(heard) {}
    void OnPointerDown(PointerEvent&) override { Note("down"); }
    void OnPointerUp(PointerEvent&) override { Note("up"); }
    void OnPointerEnter(PointerEvent&) override { Note("enter"); }
    void OnPointerExit(PointerEvent&) override { Note("exit"); }
    void OnPointerClick(PointerEvent&) override { Note("click"); }
    void OnDrop(PointerEvent&) override { Note("drop"); }

private:
    // Gives entries such as "A click", so that several Ears can share one list and still be told
    // apart.
    void Note(const char* what) { heard_.push_back(Object().Name() + " " + what); }
    std::vector<std::string>& heard_;
};

// Its entries carry no object name, so a test can use only one of these per list without mixing
// them up.
class Draggable final : public Component, public IDragListener {
public:
    explicit Draggable(std::vector<std::string>& heard) : heard_(heard) {}
    void OnPotentialDrag(PointerEvent&) override { heard_.push_back("potential"); }
    void OnBeginDrag(PointerEvent&) override { heard_.push_back("begin"); }
    void OnDrag(PointerEvent&) override { heard_.push_back("drag"); }
    void OnEndDrag(PointerEvent&) override { heard_.push_back("end"); }

private:
    std::vector<std::string>& heard_;
};

TEST_F(TouchTest, EventsGoToTheNearestListenerAbove) {
    std::vector<std::string> heard;
    SceneObject& button = Box(canvas, "A", {0, 0}, {200, 200});
    button.Add<Ear>(heard);
    SceneObject& icon = Box(button, "Icon", {50, 50}, {100, 100});
    Tap(icon);
    // Icon has no listener, so A above it hears the tap. Enter comes before down and exit after
    // click, because the hover is set at the press and cleared last at the release.
    EXPECT_THAT(heard, ElementsAre("A enter", "A down", "A up", "A click", "A exit"));

    heard.clear();
    Box(canvas, "B", {300, 0}, {200, 200}).Add<Ear>(heard);
    Press({10, 10});
    Move({400, 10});
    Release({400, 10});
    // A stays the pressed object although the finger has left it, so it hears the up, after B's
    // enter. Neither is clicked: the press was on A and the release over B.
    EXPECT_THAT(heard, ElementsAre("A enter", "A down", "A exit", "B enter", "A up", "B exit"));
}

TEST_F(TouchTest, ADragEndsTheClickAndDropsOnWhatLiesBelowTheFinger) {
    std::vector<std::string> heard;
    SceneObject& list = Box(canvas, "List", {0, 0}, {200, 200});
    list.Add<Draggable>(heard);
    Box(list, "Item", {0, 0}, {100, 100}).Add<Ear>(heard);
    Box(canvas, "Bin", {300, 0}, {200, 200}).Add<Ear>(heard);
    Press({10, 10});
    // 5 pixels from the press stay under the drag threshold, so nothing new is heard; the later
    // move to x = 50 is 40 away and starts the drag.
    Move({15, 10});
    EXPECT_THAT(heard, ElementsAre("Item enter", "Item down", "potential"));
    heard.clear();
    Move({50, 10});
    // The list begins to drag before Item is let go, and the first drag call follows in the same
    // move.
    EXPECT_THAT(heard, ElementsAre("begin", "Item up", "drag"));
    heard.clear();
    Release({400, 10});
    // The release first moves the finger to its last place, which gives exit, enter and a last
    // drag. Only then come the drop and the end, so a drop target hears of the drop while the drag
    // is still on.
    EXPECT_THAT(heard, ElementsAre("Item exit", "Bin enter", "drag", "Bin drop", "end", "Bin exit"));
}

// A button inside a list that gives the drag away once the finger has strayed.
class Giver final : public Component, public IDragListener {
public:
    void OnDrag(PointerEvent& event) override { HandDragOn(event, Object()); }
};

TEST_F(TouchTest, ADragIsHandedOn) {
    std::vector<std::string> heard;
    SceneObject& list = Box(canvas, "List", {0, 0}, {200, 200});
    list.Add<Draggable>(heard);
    Box(list, "Item", {0, 0}, {100, 100}).Add<Giver>();
    Press({10, 10});
    Move({50, 10});
    // Giver takes the drag at the press and passes it on in its first OnDrag, so the list hears
    // all three calls within one move.
    EXPECT_THAT(heard, ElementsAre("potential", "begin", "drag"));
    heard.clear();
    Move({60, 10});
    // The release is where the last move ended, so it adds no second drag, only the end.
    Release({60, 10});
    EXPECT_THAT(heard, ElementsAre("drag", "end"));
}

TEST_F(TouchTest, TheActionMapSwitchesAllOfIt) {
    std::vector<std::string> heard;
    Box(canvas, "A", {0, 0}, {200, 200}).Add<Ear>(heard);
    Press({10, 10});
    input.FindActionMap("UI")->Disable();
    Release({10, 10});
    // Exit precedes up here, unlike in a plain tap: the release is forced by the map being off,
    // and a cancelled finger leaves the object first. No click follows.
    EXPECT_THAT(heard, ElementsAre("A enter", "A down", "A exit", "A up"));
    heard.clear();
    Press({10, 10});
    EXPECT_TRUE(heard.empty());
    EXPECT_TRUE(input.ScreenWasPressedThisFrame());  // the screen itself is still felt
    input.FindActionMap("UI")->Enable();
    // The finger came down while the map was off, so no press is known for it and its release must
    // stay unheard even with the map on again.
    Release({10, 10});
    EXPECT_TRUE(heard.empty());
    Tap({10, 10});
    EXPECT_THAT(heard, testing::Contains("A click"));
}

TEST_F(TouchTest, AButtonHasTwoSwitches) {
    std::vector<std::string> heard;
    SceneObject& card = Box(canvas, "Card", {0, 0}, {400, 400});
    card.Add<Ear>(heard);
    SceneObject& object = Box(card, "Button", {0, 0}, {200, 200});
    Button& button = object.Add<Button>();
    int clicks = 0;
    Subscription subscription = button.OnClick.Subscribe([&] { ++clicks; });
    // Taps the button and tells whether the card beneath it got the click. The list is cleared
    // first, so an earlier click can't count.
    auto isCardClicked = [&] {
        heard.clear();
        Tap(object);
        return std::ranges::find(heard, "Card click") != heard.end();
    };
    EXPECT_FALSE(isCardClicked());
    EXPECT_EQ(clicks, 1);
    button.SetInteractable(false);  // locked: it swallows the tap
    EXPECT_FALSE(isCardClicked());
    button.SetInteractable(true);
    CanvasGroup& group = card.Add<CanvasGroup>();
    group.SetInteractable(false);
    // The group locks the button from outside although its own switch is on. The tap is still
    // swallowed and must not fall through to the card.
    EXPECT_EQ(button.State(), SelectableState::Locked);
    EXPECT_FALSE(isCardClicked());
    group.SetInteractable(true);
    EXPECT_EQ(clicks, 1);
    button.SetEnabled(false);  // no button: the card gets it
    EXPECT_TRUE(isCardClicked());
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, APressShowsOnlyWhileTheFingerIsOnTheButton) {
    SceneObject& object = Box(canvas, "Button", {0, 0}, {200, 200});
    Button& button = object.Add<Button>();
    Press({10, 10});
    EXPECT_TRUE(button.IsPressed());
    // The button ends at x = 200, so the finger is off it at 300 and back on at 20. The press is
    // kept meanwhile, or the way back could not show it again.
    Move({300, 10});
    EXPECT_FALSE(button.IsPressed());
    Move({20, 10});
    EXPECT_TRUE(button.IsPressed());
    Release({20, 10});
    EXPECT_FALSE(button.IsPressed());
}

class ScrollTest : public TouchTest {
protected:
    // Content of 1600 in a window of 600 leaves a way of 1000, from 0 at the top to 1000 at the
    // end. The members below are built in the order they stand in, as each needs the one before,
    // and all of them before this body runs.
    ScrollTest() {
        window.Add<RectMask>();
        Place(content).FillTop(1600);
    }
    float Y() { return content.Rectangle().AnchoredPosition().y; }
    // Moves in five equal steps: 280 from y = 300 goes through 356, 412, 468, 524 and 580. The
    // release adds no way of its own.
    void Fling(float by) {
        Press({200, 300});
        for (int i = 1; i <= 5; ++i) Move({200, 300 + by * static_cast<float>(i) / 5});
        Release({200, 300 + by});
    }

    SceneObject& window = Box(canvas, "Window", {0, 0}, {400, 600});
    SceneObject& content = window.AddChild("Content");
    ScrollView& view = window.Add<ScrollView>(content.Rectangle());
};

TEST_F(ScrollTest, FollowsTheFingerAndRollsOn) {
    int clicks = 0;
    // The item reaches from 1200 to 1600 in the content, which is its top 400. At the start it
    // fills y 200 to 600 of the window, so the press at 300 lands on the button.
    SceneObject& item = Box(content, "Item", {0, 1200}, {400, 400});
    Subscription subscription = item.Add<Button>().OnClick.Subscribe([&] { ++clicks; });
    Press({200, 300});
    Move({200, 310});
    EXPECT_EQ(Y(), 0);
    Move({200, 400});
    // The move that starts the drag doesn't shift the content, or it would jump by the 100 already
    // gone. Only what follows counts: 450 - 400 = 50.
    EXPECT_NEAR(Y(), 0, 0.5f);  // from where the drag began
    Move({200, 450});
    EXPECT_NEAR(Y(), 50, 0.5f);
    Release({200, 450});
    // The drag took the press away from the button, so letting go over it is no click.
    EXPECT_EQ(clicks, 0);
    float before = Y();
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_GT(Y(), before + 10);
    Press({200, 300});
    // Read after the press, since it is the touch that stops the rolling; from here on the place
    // must not change at all.
    before = Y();
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(Y(), before);
    Release({200, 300});
    Tap(item);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollTest, ComesBackFromBeyondItsEnds) {
    Press({200, 300});
    Move({200, 250});
    Move({200, 100});
    EXPECT_LT(Y(), -20);
    // The finger pulls 150 past the top after the drag has begun, and the content must follow by
    // less than that: it yields, but not fully.
    EXPECT_GT(Y(), -149);
    Release({200, 100});
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_NEAR(Y(), 0, 0.01f);
    // Each fling spends its first 56 on starting the drag and pulls for the other 224. Six make
    // 1344, more than the way of 1000, so the end is reached even without rolling.
    for (int i = 0; i < 6; ++i) Fling(280);
    for (int i = 0; i < 120; ++i) Frame();
    EXPECT_NEAR(Y(), 1000, 0.01f);
    // The normalized place counts from the bottom: 0 is the end of the list, and 0.5 is half of
    // 1000.
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 0.001f);
    view.SetNormalizedPosition({0, 0.5f});
    EXPECT_NEAR(Y(), 500, 0.01f);

    // Content that has become shorter than the window goes back to its top.
    content.Rectangle().SetHeight(200);
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_NEAR(Y(), 0, 0.01f);
}

TEST_F(ScrollTest, KeepsItsPlaceWhileItGrowsFromNothing) {
    view.SetNormalizedPosition({0, 0.5f});
    view.GetTransform().SetLocalScale(0);
    content.Rectangle().SetHeight(1500);
    // One frame passes at scale 0, where a size measured on the screen would be nothing. The view
    // must not take that for a reason to move its content.
    Frame();
    view.GetTransform().SetLocalScale(1);
    const float before = Y();
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_EQ(Y(), before);
    // Half of the first way is 500, half of the new one (1500 - 600) is 450; both pass 400, while
    // a fall back to the top would give 0.
    EXPECT_GT(before, 400);
}

TEST_F(TouchTest, ASliderFollowsTheFinger) {
    SceneObject& bar = Box(canvas, "Bar", {100, 0}, {400, 40});
    SceneObject& fill = Place(bar.AddChild("Fill")).Fill();
    Slider& slider = bar.Add<Slider>();
    slider.SetRange(0, 10);
    slider.SetFill(&fill.Rectangle());
    std::vector<float> values;
    Subscription subscription =
        slider.OnValueChanged.Subscribe([&](float value) { values.push_back(value); });
    Press({200, 20});
    Move({300, 20});
    Release({900, 20});
    // The bar runs from x = 100 to 500, so 200 is a quarter of it (2.5), 300 the half (5), and 900
    // lies beyond the end and is held at 10.
    EXPECT_THAT(values, ElementsAre(2.5f, 5, 10));
    slider.SetValueWithoutNotify(4);
    // 4 of 10 on a bar 400 wide fills 160.
    EXPECT_NEAR(fill.Rectangle().Size().x, 160, 0.01f);
}

TEST_F(TouchTest, ATextInputAsksItsValidatorForEachCharacter) {
    SceneObject& field = Box(canvas, "Name", {0, 0}, {600, 108});
    Text& shown = Place(field.AddChild("Text")).Fill(20).Add<Text>();
    TextInput& name = field.Add<TextInput>(shown);
    name.SetCharacterLimit(6);
    name.SetValidator([](const std::string&, int, char32_t c) {
        return c == U'<' ? 0 : c == U' ' ? U'_' : c;
    });
    // Nothing has the focus yet, so the letter is lost and not kept for later.
    Type("x");
    EXPECT_EQ(name.Value(), "");
    Tap(field);
    Type("J\u00F6 <l");
    // The space came in as an underscore and the "<" was refused, which leaves four characters.
    EXPECT_EQ(shown.Value(), "J\u00F6_l");
    Type(Key::Left);
    Type(Key::Left);
    Type(Key::Backspace);
    Type("\U0001F353rstxyz");
    // "J_l" has room for three more under the limit of 6. The strawberry, four bytes long, counts
    // as one, so r and s still fit and "txyz" is dropped.
    EXPECT_EQ(name.Value(), "J\U0001F353rs_l");
    std::string ended;
    Subscription subscription = name.OnEndEdit.Subscribe([&](const std::string& text) { ended = text; });
    // Far outside the field and on nothing at all; that too must end the typing.
    Tap({900, 900});
    EXPECT_EQ(ended, name.Value());
    EXPECT_EQ(ui.Focused(), nullptr);

    LogRecorder log;
    Subscription broken =
        name.OnValueChanged.Subscribe([](const std::string&) { throw std::runtime_error("oh"); });
    Tap(field);
    Type(Key::Backspace);
    // What a subscriber throws ends up in the log and doesn't reach the test body.
    EXPECT_TRUE(log.Contains("runtime_error: oh"));
}

}  // namespace
}  // namespace Engine

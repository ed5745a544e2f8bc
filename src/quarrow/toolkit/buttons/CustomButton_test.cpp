#include "quarrow/toolkit/buttons/CustomButton.h"

#include <gtest/gtest.h>

#include "engine/platform/HapticMotor.h"
#include "engine/ui/Image.h"
#include "engine/ui/TapLock.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/toolkit/buttons/ButtonVibration.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"
#include "quarrow/toolkit/ui/TestStage.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;

class CustomButtonTest : public testing::Test, protected TestStage {
protected:
    // With what it has heard in order: p(ressed), r(eleased on it), o(utside), c(lick).
    struct Heard {
        GameButton& button;
        std::string events;
        Subscriptions subscriptions;
        explicit Heard(GameButton& heard) : button(heard) {
            subscriptions += button.OnPressed.Subscribe([this] { events += 'p'; });
            subscriptions += button.OnReleased.Subscribe([this](bool isOn) { events += isOn ? 'r' : 'o'; });
            subscriptions += button.OnClick.Subscribe([this] { events += 'c'; });
        }
        Vec2 Center() const { return button.GetRectTransform().WorldRect().Center(); }
    };
    GameButton& Add(float y) {
        GameButton& button = AddButton(canvas, {.width = 400, .text = "Play"});
        Place(button).On(Spot::Middle, {0, y});
        return button;
    }
};

TEST_F(CustomButtonTest, ActsAfterItsBounceBeganAndTakesNoTapMeanwhile) {
    Heard play(Add(0));
    TestScreen::Tap(play.Center());
    EXPECT_EQ(play.events, "pr");
    TestScreen::Tap(play.Center());
    EXPECT_EQ(play.events, "pr");
    Pass(0.4f);
    EXPECT_EQ(play.events, "prc");
    Tap(play.button.Object());
    EXPECT_EQ(play.events, "prcprc");
    EXPECT_EQ(play.button.GetTransform().LocalScale(), Vec3(1));

    // Taken down in mid-bounce it works again afterwards.
    TestScreen::Tap(play.Center());
    Frame();
    play.button.Deinitialize();
    Heard again(play.button);
    Tap(play.button.Object());
    EXPECT_EQ(again.events, "prc");
}

TEST_F(CustomButtonTest, StaysSwitchedOffByItsOwnClick) {
    Heard claim(Add(0));
    claim.subscriptions += claim.button.OnClick.Subscribe([&] { claim.button.SetTappable(false); });
    Tap(claim.button.Object());
    Tap(claim.button.Object());
    EXPECT_EQ(claim.events, "prc");
    claim.button.SetTappable(true);
    Tap(claim.button.Object());
    EXPECT_EQ(claim.events, "prcprc");
}

TEST_F(CustomButtonTest, BouncesAsAllDoWhereItsPresetSaysNothingElse) {
    configs.Get<BroTweenConfig>().ReplaceData(
        R"({"buttonBounce": {"curve": [[0, 1], [1, 1]], "duration": 1, "callbackDelay": 0.5}, "maxDeltaTime": 1})");
    Heard early(Add(300)), claim(Add(-300));
    early.button.SetSpecificConfig(
        {.mainInvokeType = InvokeType::OnPointerDown, .fxInvokeType = InvokeType::OnPointerDown});
    claim.button.SetSpecificConfig({.bounceCallbackDelay = 0.1f});
    Press(early.Center());
    Pass(0.4f);
    EXPECT_EQ(early.events, "p");
    Pass(0.2f);
    EXPECT_EQ(early.events, "pc") << "while the finger is still down";
    Release(early.Center());
    TestScreen::Tap(claim.Center());
    Pass(0.2f);
    EXPECT_EQ(claim.events, "prc");
}

struct VibrationTest : CustomButtonTest {
    VibrationTest() {
        haptics.Construct(configs, world.Clock(), motor);
        haptics.SetHapticEnabled(true);
    }
    ~VibrationTest() override { haptics.Deinitialize(); }

    RecordingMotor motor;
    HapticService& haptics = HapticService::I();
};

TEST_F(VibrationTest, IsFeltWhenThePresetSaysSo) {
    Heard play(Add(0));
    play.button.SetSpecificConfig({.fxInvokeType = InvokeType::OnPointerDown});
    auto isFelt = [&] {
        const size_t before = motor.Vibrations().size();
        for (int i = 0; i < 30; ++i) {
            haptics.Tick();
            Frame();
        }
        return motor.Vibrations().size() > before;
    };
    Press(play.Center());
    EXPECT_TRUE(isFelt());
    EXPECT_EQ(play.events, "p");
    Release(play.Center());
    EXPECT_EQ(play.events, "prc");
    EXPECT_FALSE(isFelt());
}

TEST_F(VibrationTest, APlainButtonShakesWhileItHasOne) {
    auto& button = canvas.AddChild("Plain").Add<Button>();
    auto& vibration = button.Object().AddChild("Vibration").Add<ButtonVibration>(button);
    auto click = [&] {
        button.Click();
        for (int i = 0; i < 30; ++i) {
            haptics.Tick();
            Frame();
        }
        return motor.Vibrations().size();
    };
    size_t once = click();
    EXPECT_GT(once, 0u);
    vibration.Object().Destroy();
    Frame();
    EXPECT_EQ(click(), once);
}

TEST_F(CustomButtonTest, AReleaseElsewhereDoesNothingAndTheLookFollowsTheFinger) {
    Heard play(Add(0));
    Press(play.Center());
    EXPECT_TRUE(play.button.IsPressed());
    Move(play.Center() + Vec2(0, 300));
    EXPECT_FALSE(play.button.IsPressed());
    Move(play.Center());
    EXPECT_TRUE(play.button.IsPressed());
    Move(play.Center() + Vec2(0, 300));
    Release(play.Center() + Vec2(0, 300));
    Pass(0.4f);
    EXPECT_EQ(play.events, "po");
}

TEST_F(CustomButtonTest, OneFingerForAllUntilItHoldsTooLong) {
    Heard first(Add(300)), second(Add(-300));
    Press(first.Center(), 0);
    Press(second.Center(), 1);
    Release(second.Center(), 1);
    EXPECT_EQ(second.events, "");
    Pass(3.1f);
    Press(second.Center(), 1);
    Release(second.Center(), 1);
    EXPECT_EQ(second.events, "pr");
}

TEST_F(CustomButtonTest, NoOtherTakesATapUntilTheFirstHasActed) {
    Heard buy(Add(300)), close(Add(-300));
    TestScreen::Tap(buy.Center());
    TestScreen::Tap(close.Center());
    EXPECT_EQ(close.events, "");
    while (buy.events != "prc") Frame();
    TestScreen::Tap(close.Center());
    EXPECT_EQ(close.events, "pr") << "though the first still bounces";
    Pass(0.4f);

    // A button that never acts doesn't block the others.
    TestScreen::Tap(buy.Center());
    buy.button.Object().Destroy();
    TestScreen::Tap(close.Center());
    Pass(0.4f);
    EXPECT_EQ(close.events, "prcprc");
    Heard later(Add(300));
    Press(later.Center());
    later.button.Object().SetActive(false);
    TestScreen::Tap(close.Center());
    EXPECT_EQ(close.events, "prcprcpr");
}

TEST_F(CustomButtonTest, ATapCountsWhereverItLandsAndThoughItStrays) {
    Heard play(Add(0));
    SceneObject& inside = Place(play.button.Object().AddChild("Switched off")).Fill();
    inside.Add<TapArea>();
    inside.Add<CustomButton>().SetEnabled(false);
    const Rect face = play.button.GetRectTransform().WorldRect();
    play.button.Find<Graphic>()->SetTouchMargin(30);
    auto tap = [&](Vec2 from, Vec2 by, float seconds) {
        play.events.clear();
        Press(from);
        Pass(seconds);
        Move(from + by);
        Release(from + by);
        Pass(0.4f);
        return play.events == "prc";
    };
    EXPECT_TRUE(tap(face.Center(), {}, 2));
    EXPECT_TRUE(tap(face.min - Vec2(25), {}, 0)) << "on its margin";
    EXPECT_TRUE(tap(face.Max() + Vec2(25), {15, 10}, 0)) << "slipped off its edge by a hair";
    EXPECT_FALSE(tap(face.Max(), {60, 60}, 0));

    // It grows under the finger, as in a popup that opens.
    play.events.clear();
    canvas.GetTransform().SetLocalScale(0.5f);
    Press(play.button.GetRectTransform().WorldRect().Max() - Vec2(4));
    canvas.GetTransform().SetLocalScale(1);
    Release(play.button.GetRectTransform().WorldRect().Center());
    Pass(0.4f);
    EXPECT_EQ(play.events, "prc");
}

TEST_F(CustomButtonTest, WhatIsTakenFromTheFingerIsNoTap) {
    SceneObject& window = Place(canvas.AddChild("Window")).Size(600, 500);
    ScrollView& list = AddScrollList(window, {});
    for (SceneObject* parent : {&canvas, &list.Content().Object()}) {
        SCOPED_TRACE(parent->Name());
        Heard buy(AddButton(*parent, {.width = 300, .text = "Buy"}));
        Frame();
        auto whileResting = [&](const std::function<void()>& happens) {
            buy.events.clear();
            Vec2 at = buy.Center();
            Press(at);
            happens();
            Release(at);
            Pass(0.4f);
            return buy.events;
        };
        EXPECT_EQ(whileResting([] {}), "prc");
        EXPECT_EQ(whileResting([&] {
                      events.push_back({.kind = InputEvent::Kind::FocusLost});
                      Frame();
                  }),
                  "po");
        EXPECT_EQ(whileResting([&] {
                      Place(canvas.AddChild("Popup")).Fill().Add<TapArea>();
                      Frame();
                  }),
                  "po");
        canvas.FindChild("Popup")->Destroy();
        std::optional<TapLock> lock;
        EXPECT_EQ(whileResting([&] { lock.emplace(canvas); }), "po");
        EXPECT_EQ(whileResting([] {}), "");
        EXPECT_NE(buy.button.State(), SelectableState::Locked) << "it looks as ever";
        lock.reset();
        TestScreen::Tap(buy.Center());
        lock.emplace(canvas);
        Pass(0.4f);
        EXPECT_EQ(buy.events, "pr") << "locked before it acted";
        lock.reset();
        buy.button.Object().Destroy();
        Frame();
    }
}

TEST_F(CustomButtonTest, ADragOnAButtonInAListScrollsTheList) {
    SceneObject& window = Place(canvas.AddChild("Window")).Size(600, 500);
    ScrollView& list = AddScrollList(window, {});
    list.SetInertia(false);
    for (int i = 0; i < 20; ++i) AddCard(list.Content().Object(), {600, 200});
    Heard claim(AddButton(*list.Content().Object().Children()[1], {.width = 300, .text = "Claim"}));
    // A card that is a button itself, around the other one.
    list.Content().Object().Children()[1]->Add<CustomButton>();
    Frame();
    auto drag = [&](float way) {
        Vec2 start = claim.Center();
        Press(start);
        for (int i = 1; i <= 10; ++i) Move(start + Vec2(0, way * static_cast<float>(i) / 10));
        float moved = claim.Center().y - start.y;
        Release(start + Vec2(0, way));
        Pass(0.4f);
        return moved;
    };
    EXPECT_GT(drag(150), 100);
    EXPECT_EQ(claim.events, "po");
    claim.button.SetInteractable(false);
    EXPECT_LT(drag(-150), -100) << "a locked button is no obstacle";
}

}  // namespace
}  // namespace Infrastructure

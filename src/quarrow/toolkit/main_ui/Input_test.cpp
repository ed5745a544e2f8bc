#include <gtest/gtest.h>

#include "engine/ui/Joystick.h"
#include "engine/ui/Selectable.h"
#include "quarrow/core/input/HoldToSteer.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/ui/TestStage.h"

namespace Infrastructure {
namespace {

using Engine::Vec2;
using Engine::Spot::Bottom;

// The screen is 1080 wide; a booster's slot stands at its foot.
class InputTest : public testing::Test {
protected:
    InputTest() {
        service.Construct(stage.configs);
        service.Initialize();
        slot.Add<Engine::TapArea>();
        slot.Add<HoldToSteer>().Construct(service);
        taps = slot.Add<Engine::Button>().OnClick.Subscribe([this] { ++tapCount; });
        stage.Frame();
    }
    void ExpectStick(float x, float y) {
        EXPECT_NEAR(service.X(), x, 0.01f);
        EXPECT_NEAR(service.Y(), y, 0.01f);
    }

    TestStage stage;
    InputService& service = stage.world.AddRoot("Input").Add<InputService>(stage.ui, stage.input);
    Engine::SceneObject& slot = Engine::Place(stage.canvas.AddChild("Slot")).Size(168).In(Bottom, {0, 40});
    Engine::Subscription taps;
    int tapCount = 0;
};

TEST_F(InputTest, TheStickComesToTheFingerAndFollowsIt) {
    stage.Press({500, 900});
    EXPECT_TRUE(service.HasInput());
    ExpectStick(0, 0);
    stage.Move({500, 1500});
    ExpectStick(0, 1);
    // A second finger changes nothing; turning round takes a short way, however far the first one went.
    stage.Press({100, 1000}, 1);
    stage.Move({500, 1200});
    ExpectStick(0, -1);
    stage.Release({500, 1200});
    EXPECT_FALSE(service.HasInput());
    ExpectStick(0, 0);
}

TEST_F(InputTest, SwitchingItOffLetsGo) {
    stage.Press({500, 900});
    service.DisableInput();
    EXPECT_FALSE(service.HasInput());
    stage.Move({500, 1200});
    EXPECT_FALSE(service.HasInput());
    stage.Release({500, 1200});
    stage.Press({500, 900});
    EXPECT_FALSE(service.HasInput());
    service.EnableInput();
    EXPECT_TRUE(service.HasInput()) << "the finger came too early, and is still there";
    stage.Move({500, 1200});
    ExpectStick(0, 1);
    stage.Release({500, 1200});
    EXPECT_FALSE(service.HasInput());
}

TEST_F(InputTest, AFingerOnABoosterTapsItUnlessItSteers) {
    Vec2 at = slot.Rectangle().WorldRect().Center();
    for (int i = 0; i < 4; ++i) stage.Tap(slot);
    EXPECT_EQ(tapCount, 4);

    stage.Press(at);
    EXPECT_FALSE(service.HasInput());
    stage.Pass(0.3f);
    EXPECT_TRUE(service.HasInput());
    stage.Move(at + Vec2(-300, 0));
    ExpectStick(-1, 0);
    stage.Move(at);
    stage.Release(at);
    EXPECT_FALSE(service.HasInput());
    EXPECT_EQ(tapCount, 4);

    stage.Press(at);
    stage.Pass(0.3f);
    stage.Release(at + Vec2(5, 3));
    EXPECT_EQ(tapCount, 5) << "it only rested";
}

TEST(HudTapBlockController, HoldsTheHudUntilTheLastOwnerLetsGo) {
    TestStage stage;
    auto& provider = stage.world.AddRoot("UI").Add<MainUIProvider>();
    provider.Build(stage.ui);
    InputUiService service(provider, stage.input);
    int first = 0, second = 0, taps = 0;
    Engine::SceneObject& button = Engine::Place(provider.Hud().Object().AddChild("Button")).Size(100);
    button.Add<Engine::TapArea>();
    Engine::Subscription clicks = button.Add<Engine::Button>().OnClick.Subscribe([&] { ++taps; });

    service.DisableHudTaps(&first);  // too early: nothing happens
    service.Initialize();
    auto isOpen = [&] {
        int before = taps;
        stage.Frame();
        stage.Tap(button);
        return taps > before;
    };
    EXPECT_TRUE(isOpen());
    service.DisableHudTaps(&first);
    service.DisableHudTaps(&first);
    service.DisableHudTaps(&second);
    service.EnableHudTaps(&first);
    EXPECT_FALSE(isOpen());
    service.EnableHudTaps(&second);
    EXPECT_TRUE(isOpen());
    service.DisableInput();
    EXPECT_FALSE(isOpen());
    service.Deinitialize();
    EXPECT_TRUE(isOpen());
}

}  // namespace
}  // namespace Infrastructure

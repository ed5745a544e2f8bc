/*
 * Lets components animate a scene object over simulated frames and compares position, scale,
 * opacity and callbacks with worked-out values. The fixture ticks the tween service and updates
 * the world in each frame, so tween-driven and self-driven components pass through the same time.
 */
#include <gtest/gtest.h>

#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/tweens/ButtonBounceContinuous.h"
#include "quarrow/toolkit/tweens/FloatingTextAnimator.h"
#include "quarrow/toolkit/tweens/TweenFixture.h"

namespace Infrastructure {
namespace {

using namespace Engine;

struct TweenComponentsTest : testing::Test, TweenFixture {
    SceneObject& thing = root.AddRectChild("Thing");
    Transform& place = thing.GetTransform();
};

TEST_F(TweenComponentsTest, BothKindsOfFloatingTextShowStayAndFade) {
    FloatAnimationParams params{.showScaleDuration = 0.25f,
                                .showPosOffset = {0, 40, 0},
                                .showMoveDuration = 0.5f,
                                .stayDuration = 1,
                                .hidePosOffset = {0, 60, 0},
                                .hideMoveDuration = 0.5f,
                                .fadeoutAlpha = 0.5f,
                                .fadeoutDuration = 0.25f};
    auto& group = thing.Add<CanvasGroup>();
    auto& tween = thing.Add<FloatingTextAnimatorTween>(params, thing, group);
    auto& update = thing.Add<FloatingTextAnimatorUpdate>(params, thing, group);
    for (FloatingTextAnimatorBase* animator :
         {static_cast<FloatingTextAnimatorBase*>(&tween), static_cast<FloatingTextAnimatorBase*>(&update)}) {
        SCOPED_TRACE(ShortTypeName(typeid(*animator)));
        std::string heard;
        animator->Bind([&] { heard += "start "; }, [&] { heard += "stop "; });
        animator->StartPlay();
        Pass(1);
        EXPECT_EQ(heard, "start ");
        EXPECT_NEAR(place.LocalPosition().y, 40, 1e-3);
        EXPECT_NEAR(place.LocalScale().x, 1, 1e-3);
        EXPECT_EQ(group.Alpha(), 1);
        // The sequence lasts 2 s. The self-driven kind spends one extra frame on leaving each of
        // its three stages, 2 s + 3 * 0.0625 s = 2.1875 s, which still fits into the 2.25 s
        // passed.
        Pass(1.25f);
        EXPECT_EQ(heard, "start stop ");
        EXPECT_NEAR(place.LocalPosition().y, 100, 1e-3);
        EXPECT_NEAR(group.Alpha(), 0.5f, 1e-3);

        animator->StartPlay();
        Pass(0.1f);
        animator->StopPlay();
        // Longer than a whole run, to show that no second stop follows.
        Pass(3);
        EXPECT_EQ(heard, "start stop start stop ");
        animator->ResetState();
        EXPECT_EQ(place.LocalPosition(), Vec3(0));
        EXPECT_EQ(group.Alpha(), 1);
    }
    // 0.5 + 1 + 0.5, the longer of each pair.
    EXPECT_EQ(tween.TotalTime(), 2);
    EXPECT_EQ(update.TotalTime(), 2.5f);
}

TEST_F(TweenComponentsTest, AButtonSwellsEveryFewSecondsWhileItIsOn) {
    place.SetLocalScale(2);
    thing.Add<ButtonBounceContinuous>(
        thing, ButtonBounceContinuous::Params{.bounceCurve = Curve::Through({{0, 1}, {0.5f, 1.5f}, {1, 1}}),
                                              .bounceDuration = 0.5f,
                                              .betweenDelay = 1});
    // A bounce of 0.5 s peaks after 0.25 s, where 1.5 times the scale of 2 gives 3.
    auto swells = [&] {
        Pass(0.25f);
        return place.LocalScale().x > 2.9f;
    };
    EXPECT_TRUE(swells());
    Pass(0.25f);
    EXPECT_FALSE(swells());
    // Brings the time to 1.5 s, bounce plus delay, when the next bounce begins.
    Pass(0.75f);
    EXPECT_TRUE(swells());
    thing.SetActive(false);
    place.SetLocalScale(2);
    Pass(0.25f);
    EXPECT_FALSE(swells());
    // Switching on starts a bounce at once, without the delay.
    thing.SetActive(true);
    EXPECT_TRUE(swells());
}

}  // namespace
}  // namespace Infrastructure

/*
 * Checks the tween system from outside, over simulated frames. Tweens are made through BroTween,
 * played, and moved on by Pass or Frame; then the tests read the target's properties, or the
 * string in which callbacks leave their words in order. Many lengths are multiples of the
 * fixture's step, so values can be compared exactly. Because ended tweens go back to pools and
 * their objects serve again, several tests watch that an old handle or a callback does not disturb
 * the next user.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/AllocationCount.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/tweens/TweenFixture.h"

namespace Infrastructure {
namespace {

using namespace Engine;
using testing::ElementsAre;
using testing::FloatNear;

struct TweensTest : testing::Test, TweenFixture {
    SceneObject& Thing() { return root.AddRectChild("Thing"); }
    float ScaleOf(SceneObject& thing) { return thing.GetTransform().LocalScale().x; }
    // Writes down what happens.
    std::function<void()> Say(std::string word) {
        return [this, word] { heard += word + " "; };
    }
    std::string heard;
};

TEST(Easing, EveryEaseGoesFromZeroToOneOnItsOwnWay) {
    for (Ease ease : EnumValues<Ease>()) {
        if (ease == Ease::Custom) continue;
        EXPECT_NEAR(StandardEasing::Evaluate(0, ease), 0, 1e-6) << EnumName(ease);
        EXPECT_NEAR(StandardEasing::Evaluate(1, ease), 1, 1e-6) << EnumName(ease);
    }
    // Worked from the well-known formulas: OutQuad at 0.25 is 0.25 * (2 - 0.25) = 0.4375, InExpo
    // at 0.5 is 2^-5 = 0.03125, and OutCirc at 0.4 is the root of 1 - 0.36, which is 0.8. An In
    // ease mirrors its Out: InBounce at 0.5 is 1 - 0.765625.
    struct {
        Ease ease;
        float t, value;
    } cases[] = {
        {Ease::OutQuad, 0.25f, 0.4375f},       {Ease::InOutQuart, 0.75f, 0.96875f},
        {Ease::InExpo, 0.5f, 0.03125f},        {Ease::OutCirc, 0.4f, 0.8f},
        {Ease::OutElastic, 0.1f, 1.25f},       {Ease::InElastic, 0.9f, -0.25f},
        {Ease::InOutElastic, 0.55f, 1.125f},   {Ease::OutBack, 0.5f, 1.0876975f},
        {Ease::InOutBack, 0.25f, -0.0996818f}, {Ease::OutBounce, 0.5f, 0.765625f},
        {Ease::InBounce, 0.5f, 0.234375f},     {Ease::InOutSine, 0.5f, 0.5f},
    };
    for (auto& c : cases)
        EXPECT_NEAR(StandardEasing::Evaluate(c.t, c.ease), c.value, 1e-5) << EnumName(c.ease);
}

TEST_F(TweensTest, EachKindDrivesItsOwnProperty) {
    SceneObject& thing = Thing();
    Transform& place = thing.GetTransform();
    RectTransform& rect = thing.Rectangle();
    auto& image = thing.Add<Image>();
    auto& text = Thing().Add<Text>("7");
    auto& group = thing.Add<CanvasGroup>();
    auto& slider = thing.Add<Slider>();
    // Moves the parent away, so world and local positions differ: halfway from 200 to 300 in the
    // world is 250, which is 150 under a parent at 100.
    root.GetTransform().SetLocalPosition({100, 0, 0});
    image.SetColor({0.2f, 0.4f, 0.6f, 1});

    // The values read are chosen to show a rule. The group's fade to 7 ends at 1, so its half is
    // 0.75; the image's red of 0.2 must stay while alpha goes from 1 to 0.2, hence 0.6 + 0.2 = 0.8
    // at half time.
    struct {
        const char* name;
        BroTweenBase& tween;
        std::function<float()> value;
        float half, end;
    } cases[] = {
        {"Position", BroTween::Position(place, {200, 0, 0}, {300, 0, 0}, 1),
         [&] { return place.LocalPosition().x; }, 150, 200},
        {"Scale", BroTween::Scale(place, Vec3(3), 1), [&] { return place.LocalScale().y; }, 2, 3},
        {"ScaleByCurve, eased",
         BroTween::ScaleByCurve(place, Vec3(4), 1, Curve::Linear(0, 0, 1, 1)).SetEase(Ease::InQuad),
         [&] { return place.LocalScale().x; }, 1, 4},
        {"RectSizeDelta", BroTween::RectSizeDelta(rect, {100, 100}, {200, 400}, 1),
         [&] { return rect.Size().y; }, 250, 400},
        {"Rotation, the short way", BroTween::RotationLocal(place, {0, 0, 350}, {0, 0, 370}, 1),
         [&] { return place.LocalEuler().z; }, 0, 10},
        {"ColorText", BroTween::ColorText(text, {1, 1, 1, 1}, {0, 1, 1, 0}, 1),
         [&] { return text.Color().r + text.Color().a; }, 1, 0},
        {"FadeImage", BroTween::FadeImage(image, 0.2f, 1), [&] { return image.Color().a + image.Color().r; },
         0.8f, 0.4f},
        {"FadeCanvasGroup", BroTween::FadeCanvasGroup(group, 0.5f, 7, 1), [&] { return group.Alpha(); },
         0.75f, 1},
        {"SliderMove", BroTween::SliderMove(slider, 0, 0.5f, 1), [&] { return slider.Value(); }, 0.25f, 0.5f},
        {"SliderImageMove", BroTween::SliderImageMove(image, 0, 0.4f, 1), [&] { return image.FillAmount(); },
         0.2f, 0.4f},
    };
    // Nothing has played yet: making the tween has already put the fill at its start.
    EXPECT_EQ(image.FillAmount(), 0);  // it was fuller than where it goes
    for (auto& c : cases) {
        c.tween.Play();
        Pass(0.5f);
        EXPECT_NEAR(c.value(), c.half, 1e-3) << c.name;
        Pass(0.5f);
        EXPECT_NEAR(c.value(), c.end, 1e-3) << c.name;
        // The reference stays good after the end because pools keep their objects, and no new
        // tween was asked for meanwhile.
        EXPECT_TRUE(c.tween.IsInPool()) << c.name;
    }
    BroTween::AnchoredPosition(rect, {0, 0}, {10, 20}, 0).Play();
    Frame(0.02f);
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(10, 20));  // no time at all is one frame
    // Two full turns end where they begin, so the shorter way would not move at all. Full mode
    // takes the 720 degrees at their word: an eighth of a second gives 90.
    BroTween::RotationLocal(place, Vec3(0), {0, 0, 720}, 1, RotateMode::Full).Play();
    Pass(0.125f);
    EXPECT_NEAR(place.LocalEuler().z, 90, 0.01f);
}

TEST_F(TweensTest, SettersGetFloatsBeyondTheEndsAndWholeNumbersOnce) {
    std::vector<int> numbers;
    float highest = 0;
    BroTween::Int([&](int value) { numbers.push_back(value); }, 0, 3, 1).Play();
    BroTween::Float([&](float value) { highest = std::max(highest, value); }, 0, 1, 1)
        .SetEase(Ease::OutBack)
        .Play();
    Pass(1.05f);
    EXPECT_THAT(numbers, ElementsAre(0, 1, 2, 3));
    // OutBack overshoots to about 1.1 on its way.
    EXPECT_GT(highest, 1.05f);
}

TEST_F(TweensTest, ADelayIsPartOfTheWay) {
    SceneObject& thing = Thing();
    auto tween = BroTween::Scale(thing.GetTransform(), Vec3(0), Vec3(1), 1).WithDelay(0.5f).Play();
    Pass(0.25f);
    // The start value of 0 is not written during the delay.
    EXPECT_EQ(ScaleOf(thing), 1);
    Pass(0.25f);
    // The delay counts as progress: 0.5 s of 1 s puts the scale at a half straight away. The end
    // still comes after delay plus duration, 1.5 s.
    EXPECT_EQ(ScaleOf(thing), 0.5f);
    Pass(0.75f);
    EXPECT_TRUE(tween.IsPlaying());
    Pass(0.25f);
    EXPECT_FALSE(tween.IsValid());
}

TEST_F(TweensTest, AHandleOutlivesItsTweenHarmlessly) {
    SceneObject& thing = Thing();
    auto old = BroTween::Scale(thing.GetTransform(), Vec3(2), 0.1f).Play();
    Frame(0.1f);
    // The pool hands out the object returned last, so this is the object of the old handle.
    BroTweenBase& reused = BroTween::Scale(thing.GetTransform(), Vec3(4), 1);
    auto now = reused.Play();
    ASSERT_TRUE(reused.IsProcessing());
    EXPECT_FALSE(old == now);
    // None of these calls may reach the new tween in the same object.
    old.Complete();
    old.Stop();
    old.Kill(true);
    EXPECT_TRUE(now.IsPlaying());
    old.Play();
    EXPECT_TRUE(log.Contains("[BroTween]. Can't play invalid tween"));
}

TEST_F(TweensTest, UnscaledTweensGoOnWhileTheGameStandsStill) {
    SceneObject& thing = Thing();
    auto scaled = BroTween::Scale(thing.GetTransform(), Vec3(5), 1).OnComplete(Say("scaled")).Play();
    Frame(0.1f);
    clock.SetTimeScale(0);
    // The object of the killed tween is taken again while its old clock's list still holds it.
    scaled.Kill();
    BroTween::Scale(thing.GetTransform(), Vec3(2), 1).SetUpdate(true).OnComplete(Say("unscaled")).Play();
    // A call without delay comes even at time scale 0.
    BroTween::DelayedCall(0, Say("called"));
    Pass(0.5f);
    EXPECT_EQ(heard, "called ");
    Pass(0.5f);
    EXPECT_EQ(heard, "called unscaled ");
    EXPECT_EQ(ScaleOf(thing), 2);
}

TEST_F(TweensTest, AFrameThatTookLongDoesNotMakeThemJump) {
    configs.Get<BroTweenConfig>().ReplaceData(R"({"maxDeltaTime": 0.033})");
    Transform& moved = world.AddRoot("Moved").GetTransform();
    BroTween::Position(moved, Vec3(0), Vec3(10, 0, 0), 1).SetUpdate(true).Play();
    Frame(0.01f);
    const float before = moved.Position().x;
    // Uncapped, 0.8 s would carry it 8 units; the limit of 0.033 s allows 0.33.
    Frame(0.8f);
    EXPECT_NEAR(moved.Position().x - before, 0.33f, 0.02f);
}

TEST_F(TweensTest, StoppedAndPlayedInOneFrameItGoesOn) {
    SceneObject& thing = Thing();
    auto tween = BroTween::Scale(thing.GetTransform(), Vec3(0), Vec3(1), 1).SetAutoKill(false).Play();
    Pass(0.25f);
    tween.Stop();
    tween.Play();
    Pass(0.25f);
    EXPECT_EQ(ScaleOf(thing), 0.5f);
    tween.Stop();
    Pass(0.75f);
    EXPECT_EQ(ScaleOf(thing), 0.5f);
    tween.SetPlayBackwards(true);
    // Playing again after the stop starts afresh: backwards from 1, a quarter second leads to
    // 0.75, whatever value it was stopped at.
    EXPECT_TRUE(tween.TryPlay());
    Pass(0.25f);
    EXPECT_EQ(ScaleOf(thing), 0.75f);
}

TEST_F(TweensTest, ACallbackMayReplayEndAndReuseItsOwnTween) {
    SceneObject& thing = Thing();
    Transform& place = thing.GetTransform();
    int rounds = 0;
    BroTweenSafe again;
    again = BroTween::Scale(place, Vec3(2), 0.1f).OnComplete([&] {
        // The captured handle is filled before the first round ends. The third round does not
        // replay, so the tween goes back to its pool.
        if (++rounds < 3) again.TryPlay();
    });
    again.Play();
    Pass(1);
    EXPECT_EQ(rounds, 3);
    EXPECT_FALSE(again.IsValid());

    // The new tween is the old one's object: its first owner must not take it away.
    BroTweenSafe next;
    BroTweenSafe first;
    first = BroTween::Scale(place, Vec3(2), 0.1f).OnComplete([&] {
        BroTweenBase* object = first.Get();
        // Killing it in its own callback frees the object, which the next Scale takes at once.
        first.Kill();
        BroTweenBase& taken = BroTween::Scale(place, Vec3(0), Vec3(1), 1);
        EXPECT_EQ(&taken, object);
        next = taken.Play();
    });
    first.Play();
    Frame(0.1f);
    ASSERT_TRUE(next.IsPlaying());
    Pass(0.5f);
    EXPECT_EQ(ScaleOf(thing), 0.5f);
}

TEST_F(TweensTest, NothingRunsForWhatHasGone) {
    SceneObject& thing = Thing();
    SceneObject& owner = Thing();
    auto scale = BroTween::Scale(thing.GetTransform(), Vec3(2), 1).OnComplete(Say("scaled")).Play();
    auto loop = BroTween::SequenceLoop(-1, LoopType::Yoyo)
                    .Append(BroTween::Scale(thing.GetTransform(), Vec3(3), 0.1f))
                    .Play();
    // A sequence outlasts its dead items: the scale and the call tied to the owner are skipped,
    // while the call without an owner still comes.
    BroTween::Sequence()
        .Append(BroTween::Scale(thing.GetTransform(), Vec3(3), 0.1f))
        .AppendCallback(owner, Say("owned"))
        .AppendCallback(Say("free"))
        .Play();
    Frame(0.05f);
    thing.Destroy();
    owner.Destroy();
    Pass(0.5f);
    EXPECT_EQ(heard, "free ");
    EXPECT_FALSE(scale.IsValid());
    // An endless loop ends too once its only item has no target.
    EXPECT_FALSE(loop.IsValid());
}

TEST_F(TweensTest, ASceneSwitchJumpsToTheEnds) {
    SceneObject& thing = Thing();
    SceneObject& other = Thing();
    BroTween::Sequence()
        .Append(BroTween::Scale(thing.GetTransform(), Vec3(2), 1))
        .AppendCallback(Say("item"))
        .OnComplete(Say("sequence"))
        .Play();
    auto stays = BroTween::Scale(other.GetTransform(), Vec3(2), 1).SetLiveBetweenScenes(true).Play();
    Frame(0.1f);
    // Only a request; the jump to the ends, with its callbacks, happens in the next frame.
    tweens.CompleteBetweenScenes();
    EXPECT_EQ(heard, "");
    Frame(0.1f);
    EXPECT_EQ(heard, "item sequence ");
    EXPECT_EQ(ScaleOf(thing), 2);
    EXPECT_TRUE(stays.IsPlaying());
}

TEST_F(TweensTest, ASequenceRunsItsTimeline) {
    SceneObject& thing = Thing();
    BroSequence& sequence = BroTween::Sequence();
    // The scale takes 0 to 0.75 s including its delay, "after" follows at 0.75, the interval
    // reaches 1, and the call inserted at 1.25 stretches the whole to that length.
    sequence
        .Append(
            BroTween::Scale(thing.GetTransform(), Vec3(2), 0.5f).WithDelay(0.25f).OnComplete(Say("scaled")))
        .AppendCallback(Say("after"))
        .InsertCallback(0.25f, Say("early"))
        .AppendInterval(0.25f)
        .InsertCallback(1.25f, Say("last"))
        .OnComplete(Say("done"));
    EXPECT_EQ(sequence.Duration(), 1.25f);
    auto handle = sequence.Play();
    Pass(0.25f);
    EXPECT_EQ(heard, "early ");
    Pass(0.5f);
    EXPECT_EQ(heard, "early scaled after ");
    Pass(0.375f);
    EXPECT_TRUE(handle.IsPlaying());
    Pass(0.125f);
    EXPECT_EQ(heard, "early scaled after last done ");

    heard.clear();
    BroTween::Sequence().OnComplete(Say("empty")).Play();
    Frame(0.02f);
    BroTween::Sequence().AppendInterval(0.5f).OnComplete(Say("timer")).Play();
    // Seven frames of 0.0625 s, one short of the end.
    Pass(0.4375f);
    EXPECT_EQ(heard, "empty ");
    Pass(0.0625f);
    EXPECT_EQ(heard, "empty timer ");
}

TEST_F(TweensTest, ASequenceEndsEarlyInTheWayAskedFor) {
    SceneObject& thing = Thing();
    auto make = [&](BroTweenSafe& item) {
        BroTweenBase& scale = BroTween::Scale(thing.GetTransform(), Vec3(1), Vec3(2), 1);
        // A handle to the inner tween, to see whether it is given back together with the sequence.
        item = scale;
        return BroTween::Sequence()
            .AppendCallback(Say("first"))
            .Append(scale)
            .AppendCallback(Say("second"))
            .OnComplete(Say("done"))
            .Play();
    };
    BroTweenSafe item;
    auto sequence = make(item);
    // Complete runs what is left in order, although no frame has passed: the calls, the scale and
    // the sequence's own callback.
    sequence.Complete();
    EXPECT_EQ(heard, "first second done ");
    EXPECT_EQ(ScaleOf(thing), 2);
    EXPECT_FALSE(item.IsValid());

    heard.clear();
    sequence = make(item);
    Pass(0.5f);
    // Runs the sequence's own callback but no remaining items, so "second" is missing and the
    // scale stays half way.
    sequence.Kill(true);
    EXPECT_EQ(heard, "first done ");
    EXPECT_EQ(ScaleOf(thing), 1.5f);
    EXPECT_FALSE(item.IsValid());

    // A paused one goes on without repeating what it did.
    heard.clear();
    sequence = make(item);
    sequence.SetAutoKill(false);
    Pass(0.5f);
    sequence.Stop();
    Pass(0.5f);
    sequence.Play();
    Pass(1);
    EXPECT_EQ(heard, "first second done ");
}

TEST_F(TweensTest, ItemsOfASequenceAreItsOwn) {
    SceneObject& thing = Thing();
    BroTweenBase& alone = BroTween::Scale(thing.GetTransform(), Vec3(2), 0.2f);
    BroSequence& sequence = BroTween::Sequence().AppendCallback(Say("first")).Append(alone);
    alone.Play();
    // Refused while one of its items is playing by itself.
    EXPECT_FALSE(tweens.TryPlay(sequence));
    Pass(0.2f);
    EXPECT_TRUE(tweens.TryPlay(sequence));

    // An item is ended from outside, and its object plays for others: the sequence counts it as done and
    // leaves it alone.
    alone.Kill(false);
    auto other = BroTween::Scale(thing.GetTransform(), Vec3(0), Vec3(1), 1).Play();
    Pass(0.5f);
    EXPECT_TRUE(sequence.IsInPool());
    EXPECT_TRUE(other.IsPlaying());
    EXPECT_NEAR(ScaleOf(thing), 0.5f, 0.07f);  // the tween after one that ends waits for a frame
}

TEST_F(TweensTest, ALoopPlaysItsCyclesAndPausesAfterEach) {
    SceneObject& thing = Thing();
    BroTweenSafe loop = BroTween::SequenceLoop(0.5f, 2, LoopType::Restart)
                            .AppendCallback(Say("cycle"))
                            .AppendInterval(0.25f)
                            .SetAutoKill(false)
                            .OnComplete(Say("done"))
                            .Play();
    // A cycle is 0.25 s of interval and 0.5 s of pause, so the second starts at 0.75 s and the
    // whole ends at 1.5 s.
    Pass(1.25f);
    EXPECT_EQ(heard, "cycle cycle ");
    Pass(0.25f);
    EXPECT_EQ(heard, "cycle cycle done ");
    // Without auto-kill it can be played again, and the count of cycles starts anew.
    EXPECT_TRUE(loop.TryPlay());
    Pass(1.5f);
    EXPECT_EQ(heard, "cycle cycle done cycle cycle done ");

    // Every other cycle runs backwards; 0.125 s is two frames, so a cycle shows a half and then an
    // end value.
    BroTween::SequenceLoop(-1, LoopType::Yoyo)
        .Append(BroTween::Scale(thing.GetTransform(), Vec3(0), Vec3(1), 0.125f))
        .Play();
    std::vector<float> seen;
    for (int i = 0; i < 9; ++i) {
        Frame(0.0625f);
        seen.push_back(ScaleOf(thing));
    }
    // The third frame of each cycle is its pause.
    EXPECT_THAT(seen, ElementsAre(0.5f, 1, 1, 0.5f, 0, 0, 0.5f, 1, 1));
}

TEST_F(TweensTest, AwaitingEndsWithTheTween) {
    SceneObject& thing = Thing();
    auto scale = [&] {
        return BroTween::Scale(thing.GetTransform(), Vec3(1), Vec3(2), 1).OnComplete(Say("callback")).Play();
    };
    auto wait = [&](BroTweenSafe tween, BroTweenCancelBehaviour onCancel, CancellationToken token) -> Task<> {
        try {
            co_await tween.ToAwaitable(onCancel, token);
            heard += "ended ";
        } catch (const OperationCancelled&) {
            heard += "cancelled ";
        }
    };
    BroTweenSafe tween = scale();
    // The tasks are kept in variables, because dropping one ends its wait.
    Task<> one = wait(tween, BroTweenCancelBehaviour::Kill, {});
    Task<> two = wait(tween, BroTweenCancelBehaviour::Kill, {});
    Pass(1);
    EXPECT_EQ(heard, "callback ended ended ");
    heard.clear();
    one = wait(tween, BroTweenCancelBehaviour::Kill, {});
    EXPECT_EQ(heard, "ended ");  // there is nothing left to wait for

    // Ended from outside, in either way; and a waiting task that is dropped is forgotten.
    for (bool stops : {false, true}) {
        heard.clear();
        tween = scale();
        one = wait(tween, BroTweenCancelBehaviour::Kill, {});
        two = wait(tween, BroTweenCancelBehaviour::Kill, {});
        one = {};
        stops ? tween.Stop() : tween.Kill();
        // One word only: the dropped task hears nothing. No frame is needed, and no OnComplete
        // runs.
        EXPECT_EQ(heard, "ended ");
    }

    // Killed, the scale stays at the 1.5 reached after half a second; completed, it jumps to 2.
    // The callback, where asked for, comes before the exception reaches the task.
    struct {
        BroTweenCancelBehaviour onCancel;
        const char* heard;
        float scale;
    } cases[] = {
        {BroTweenCancelBehaviour::Kill, "cancelled ", 1.5f},
        {BroTweenCancelBehaviour::KillWithCallback, "callback cancelled ", 1.5f},
        {BroTweenCancelBehaviour::Complete, "cancelled ", 2},
        {BroTweenCancelBehaviour::CompleteWithCallback, "callback cancelled ", 2},
    };
    // A token cancelled before the wait begins must act like one cancelled during it; the second
    // Cancel then changes nothing.
    for (bool before : {false, true}) {
        for (auto& c : cases) {
            heard.clear();
            tween = scale();
            Pass(0.5f);
            CancellationSource source;
            if (before) source.Cancel();
            one = wait(tween, c.onCancel, source.Token());
            source.Cancel();
            EXPECT_EQ(heard, c.heard);
            EXPECT_EQ(ScaleOf(thing), c.scale);
            EXPECT_FALSE(tween.IsValid());
        }
    }
}

TEST_F(TweensTest, PunchesAndShakesComeToRestWhereTheyBegan) {
    std::vector<VectorStep> steps;
    // 0.3 s at 10 per second makes three steps, whose lengths grow as 1 : 2 : 3. The first goes
    // the full 9 to 14; the second has two thirds, 6, halved by the elasticity and turned round, 5
    // - 3 = 2; the last returns to 5.
    VectorStepsCalculator::GetRandomPunches(
        steps, {5, 0, 0}, {.direction = {9, 0, 0}, .duration = 0.3f, .countPerSec = 10, .elasticity = 0.5f});
    ASSERT_EQ(steps.size(), 3u);
    EXPECT_THAT(steps[0].duration, FloatNear(0.05f, 1e-5f));
    EXPECT_THAT(steps[2].duration, FloatNear(0.15f, 1e-5f));
    EXPECT_NEAR(steps[0].target.x, 14, 1e-4);
    EXPECT_NEAR(steps[1].target.x, 2, 1e-4);  // half of what two thirds of the strength would give
    EXPECT_EQ(steps[2].target.x, 5);

    SceneObject& thing = Thing();
    Transform& place = thing.GetTransform();
    place.SetLocalPosition({10, 20, 0});
    auto shake = BroTween::ShakePosition(place, {.strength = Vec3(6), .duration = 1}).Play();
    float farthest = 0;
    // 1.2 s of frames for a shake of 1 s, as steps drop the time left over in their last frame.
    for (int i = 0; i < 60; ++i) {
        Frame(0.02f);
        Vec3 away = place.LocalPosition() - Vec3(10, 20, 0);
        EXPECT_NEAR(away.z, 0, 1e-5);
        farthest = std::max(farthest, glm::length(away));
    }
    EXPECT_FALSE(shake.IsValid());
    // The way is random, so only bounds can be checked.
    EXPECT_GT(farthest, 5);
    EXPECT_LT(farthest, 11);
    EXPECT_NEAR(glm::distance(place.LocalPosition(), Vec3(10, 20, 0)), 0, 1e-4);

    auto punch = BroTween::PunchRotation(place, {.direction = {0, 0, 30}}).Play();
    Frame(0.04f);
    EXPECT_GT(place.LocalEuler().z, 10);
    punch.Complete();
    // Folds an angle such as 359.99 to -0.01, so both sides of zero pass.
    EXPECT_NEAR(std::remainder(place.LocalEuler().z, 360.0f), 0, 0.01f);
}

TEST_F(TweensTest, PlayingTakesNoMemoryOnceThePoolsAreWarm) {
    SceneObject& thing = Thing();
    Curve curve = Curve::Through({{0, 0}, {0.5f, 2}, {1, 1}});
    int calls = 0;
    auto play = [&] {
        BroTween::Sequence()
            .Append(BroTween::ScaleByCurve(thing.GetTransform(), 0.01f, curve))
            .Append(BroTween::ShakePosition(thing.GetTransform(), {.strength = Vec3(1)}))
            .AppendCallback(thing, [&calls] { ++calls; })
            .Play();
        BroTween::Float([&calls](float) { ++calls; }, 0, 1, 0.1f).Play();
        Pass(0.5f);
    };
    // Fills the pools and lets curves and step lists grow to their size; the second run reuses
    // them.
    play();
    uint64_t before = AllocationCount();
    play();
    EXPECT_EQ(AllocationCount(), before);
}

TEST_F(TweensTest, AClickBounceKeepsTheButtonToItself) {
    SceneObject& thing = Thing();
    auto& button = thing.Add<Button>();
    // The fixture's settings make a bounce of 0.2 s with its callback at 0.1 s; onEnd moves the
    // callback to the end.
    auto bounce = [&](bool onEnd) {
        return BroTween::ClickBounceWithCallBack(button, thing.GetTransform(), button, Say("clicked"), onEnd)
            .Play();
    };
    bounce(false);
    // The bounce must go on at time scale 0.
    clock.SetTimeScale(0);
    Frame(0.05f);
    EXPECT_FALSE(button.Enabled());
    EXPECT_GT(ScaleOf(thing), 1.1f);
    EXPECT_EQ(heard, "");
    Frame(0.06f);
    EXPECT_EQ(heard, "clicked ");
    // After 0.11 s the click has been reported, but the button stays off until the bounce ends.
    EXPECT_FALSE(button.Enabled());
    Frame(0.1f);
    EXPECT_TRUE(button.Enabled());

    heard.clear();
    auto running = bounce(true);
    Frame(0.11f);
    EXPECT_EQ(heard, "");
    // Completing early still reports the click, restores the scale and gives the button back.
    running.Complete();
    EXPECT_EQ(heard, "clicked ");
    EXPECT_EQ(ScaleOf(thing), 1);
    EXPECT_TRUE(button.Enabled());
}

}  // namespace
}  // namespace Infrastructure

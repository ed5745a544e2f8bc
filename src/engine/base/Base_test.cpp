#include <gtest/gtest.h>

#include "engine/base/Curve.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"

namespace Features::Sample {
ENGINE_ENUM(Fruit, int16_t, None = -1, Apple, Pear = 0x10, Plum);
template <class T>
struct Basket {};
}  // namespace Features::Sample

namespace Engine {
namespace {

using Features::Sample::Fruit;

TEST(TypeName, KeepsTemplateArgumentsAndDropsNamespacesInTheShortForm) {
    using Nested = Features::Sample::Basket<Features::Sample::Basket<Fruit>>;
    EXPECT_EQ(FullTypeName<Nested>(),
              "Features.Sample.Basket<Features.Sample.Basket<Features.Sample.Fruit>>");
    EXPECT_EQ(ShortTypeName<Nested>(), "Basket<Basket<Fruit>>");
}

TEST(Enum, ReadsItsOwnDeclaration) {
    EXPECT_EQ(EnumName(Fruit::Apple), "Apple");
    EXPECT_EQ(EnumName(static_cast<Fruit>(7)), "7");
    EXPECT_EQ(EnumFromName<Fruit>("Plum"), Fruit::Plum);
    EXPECT_EQ(EnumFromName<Fruit>("plum"), std::nullopt);
    EXPECT_EQ(EnumValues<Fruit>(), (std::vector{Fruit::None, Fruit::Apple, Fruit::Pear, Fruit::Plum}));
}

TEST(Event, HandlersMayLeaveJoinAndDestroyTheEventWhileItIsRaised) {
    auto event = std::make_unique<Event<int>>();
    std::string heard;
    Subscription first, second, third, late;
    first = event->Subscribe([&](int) {
        heard += 'a';
        first.Dispose();
        second.Dispose();
        if (!late) late = event->Subscribe([&](int) { heard += 'd'; });
    });
    second = event->Subscribe([&](int) { heard += 'b'; });
    third = event->Subscribe([&](int) { heard += 'c'; });
    event->Raise(1);
    EXPECT_EQ(heard, "ac");
    Subscription last = event->Subscribe([&](int) { event.reset(); });
    Subscription never = event->Subscribe([&](int) { heard += 'e'; });
    event->Raise(2);
    EXPECT_EQ(heard, "accde");
    EXPECT_EQ(event, nullptr);
}

TEST(Event, AHandlerThatThrowsIsNamedAndStopsNobody) {
    struct Careless {
        static auto Handler() {
            return [](const int&) { std::vector<int>().at(3); };
        }
    };
    Event<const int&> event;
    ReactiveCommand<int> command;
    int heard = 0;
    Subscriptions subscriptions;
    subscriptions += event.Subscribe(Careless::Handler());
    subscriptions += event.Subscribe([&](int value) { heard += value; });
    subscriptions += command.Subscribe(Careless::Handler());
    subscriptions += command.Subscribe([&](int value) { heard += value; });
    LogRecorder log;
    event.Raise(2);
    command.Execute(3);
    EXPECT_EQ(heard, 5);
    EXPECT_TRUE(log.Contains("Careless")) << log.Take();
}

struct Thing : Referable {
    using Referable::MarkGone;
    int value = 3;
};

TEST(Ref, TestsAsGoneAndThrowsInsteadOfReachingFreedMemory) {
    auto thing = std::make_unique<Thing>();
    Ref<Thing> ref = thing.get();
    EXPECT_EQ(ref->value, 3);
    thing->MarkGone();
    Ref<Thing> later = thing.get();
    EXPECT_FALSE(ref);
    EXPECT_FALSE(later);
    thing.reset();
    EXPECT_THROW(ref->value = 1, GoneError);
}

TEST(DateTime, ReadsWritesAndKnowsWeekdays) {
    auto time = DateTime::Parse("2024-02-29T23:59:59.25+02:00");
    ASSERT_TRUE(time);
    EXPECT_EQ(time->ToIso8601(), "2024-02-29T21:59:59.25Z");
    EXPECT_EQ(time->DayOfWeek(), DayOfWeek::Thursday);
    EXPECT_EQ(DateTime(1969, 12, 31, 1).DayOfWeek(), DayOfWeek::Wednesday);
    EXPECT_EQ(DateTime(1969, 12, 31, 1).Hour(), 1);
    for (const char* bad : {"", "2023-02-29", "2024-1-1", "2024-01-01T25:00:00Z", "2024-01-01T10:00:00Zx"}) {
        EXPECT_FALSE(DateTime::Parse(bad)) << bad;
    }
}

TEST(Math, EulerAnglesComeBackBetween0And360) {
    for (Vec3 angles : {Vec3(10, 350, 20), Vec3(300, 90, 180), Vec3(0, 270, 0)}) {
        Vec3 back = ToEuler(FromEuler(angles));
        EXPECT_NEAR(glm::length(back - angles), 0, 0.01f) << back.x << ' ' << back.y << ' ' << back.z;
    }
}

TEST(Curve, ASmoothWayNeverLeavesTheRangeOfItsNeighbours) {
    Curve curve = Curve::Through({{0, 0}, {0.1f, 1}, {0.5f, 1}, {0.6f, 0.2f}, {1, 0}});
    for (float t = 0; t <= 1; t += 0.01f) {
        EXPECT_GE(curve.Evaluate(t), -1e-5f);
        EXPECT_LE(curve.Evaluate(t), 1 + 1e-5f);
    }
    EXPECT_FLOAT_EQ(curve.Evaluate(0.3f), 1);
    EXPECT_FLOAT_EQ(Curve::Through({{0, 0}, {2, 1}}).Evaluate(0.5f), 0.25f);
}

TEST(Curve, PassesItsKeysAndHoldsBeyondThem) {
    Curve curve({{0, 1, 0, 0}, {2, 3, 0, 0}});
    EXPECT_FLOAT_EQ(curve.Evaluate(-1), 1);
    EXPECT_FLOAT_EQ(curve.Evaluate(1), 2);
    EXPECT_FLOAT_EQ(curve.Evaluate(5), 3);
    EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 4, 2).Evaluate(1), 0.5f);
}

}  // namespace
}  // namespace Engine

#include "quarrow/core/lifecycle/Singletons.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace Infrastructure {
namespace {

struct Voice final : SingletonComponent<Voice> {};

TEST(SingletonComponent, TheFirstOneStaysUntilItHasGone) {
    Engine::LogRecorder log;
    Engine::FrameClock clock;
    Engine::World world(clock);
    EXPECT_EQ(Voice::I(), nullptr);
    EXPECT_TRUE(log.Contains("Returning null instance for component of type Infrastructure"));

    // In a scene that is being built nothing was created yet, and it is found all the same.
    auto& first = world.AddRoot("Root").AddInactiveChild("First");
    auto& voice = first.Add<Voice>();
    EXPECT_FALSE(Voice::Exists());
    EXPECT_EQ(Voice::I(), &voice);
    auto& second = world.AddRoot("Second").Add<Voice>();
    EXPECT_TRUE(log.Contains("Instance already set for type"));
    EXPECT_EQ(Voice::I(), &voice);

    first.Destroy();
    EXPECT_FALSE(Voice::Exists());
    EXPECT_EQ(Voice::I(), &second);
}

}  // namespace
}  // namespace Infrastructure

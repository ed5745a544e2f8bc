#include "quarrow/core/systems/SystemsRegistry.h"

#include <gtest/gtest.h>

#include "engine/tasks/TaskLoop.h"

namespace Infrastructure {
namespace {

struct BootScope {};
struct LevelScope {};

struct Service : ISystemInitializable, ISystemDeinitializable, ISystemTickable {
    Service(std::string& heard, char name) : heard(heard), name(name) {}
    void Initialize() override { heard += name; }
    void Deinitialize() override { heard += {'-', name}; }
    void Tick() override { heard += {'t', name}; }
    std::string& heard;
    char name;
};

struct SlowService : ISystemInitializableAsync, ISystemDeinitializable {
    SlowService(std::string& heard, char name) : heard(heard), name(name) {}
    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override {
        heard += name;
        co_await Engine::Frames(3, token);
        heard += '!';
    }
    void Deinitialize() override { heard += {'-', name}; }
    std::string& heard;
    char name;
};

class SystemsRegistryTest : public testing::Test {
protected:
    void Frame() {
        clock.BeginFrame(0.02f);
        loop.Tick();
    }
    Engine::FrameClock clock;
    Engine::TaskLoop loop{clock};
    std::string heard;
    Service a{heard, 'a'}, c{heard, 'c'};
    SlowService b{heard, 'b'};
    SystemsRegistryGlobal registry;
    OwnerKey boot = OwnerKey::Of<BootScope>(), level = OwnerKey::Of<LevelScope>();
};

TEST_F(SystemsRegistryTest, StartsAndEndsOneAfterAnotherInTheWrittenOrder) {
    registry.Register(boot, std::vector<IInitable*>{&a, &b, &c});
    auto start = registry.InitializeAsync(boot, {});
    EXPECT_EQ(heard, "ab");
    for (int i = 0; i < 3; ++i) Frame();
    auto again = registry.InitializeAsync(boot, {});
    auto end = registry.DeinitializeAsync(boot, {});
    EXPECT_TRUE(start.IsDone() && again.IsDone() && end.IsDone());
    EXPECT_EQ(heard, "ab!c-a-b-c");
}

TEST_F(SystemsRegistryTest, ACancelledStartEndsWhatItReachedAndALeaverWaitsForThat) {
    registry.Register(boot, std::vector<IInitable*>{&a, &b, &c});
    Engine::CancellationSource source;
    auto start = registry.InitializeAsync(boot, source.Token());
    source.Cancel();
    auto end = registry.DeinitializeAsync(boot, {});
    EXPECT_FALSE(end.IsDone());
    Frame();
    Frame();
    EXPECT_EQ(heard, "ab-a-b");
    EXPECT_THROW(start.Result(), Engine::OperationCancelled);
    EXPECT_TRUE(end.IsDone());
}

TEST_F(SystemsRegistryTest, OnlyActiveScopesTickAndNobodyTicksTwice) {
    registry.Register(boot, std::vector<ISystemTickable*>{&a});
    registry.Tick();
    registry.SetActive(boot);
    registry.Register(level, std::vector<ISystemTickable*>{&a, &c});
    registry.SetActive(level);
    registry.Tick();
    registry.SetNotActive(level);
    registry.Tick();
    EXPECT_EQ(heard, "tatcta");
}

}  // namespace
}  // namespace Infrastructure

#include <gmock/gmock.h>

#include "engine/base/AllocationCount.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/popups/PopupFixture.h"

namespace Infrastructure::Pool {
namespace {

using namespace Engine;

PoolableSceneObject& BuildBox(SceneObject& object) {
    return object.Add<PoolableSceneObject>();
}
using Boxes = ComponentPoolSingle<PoolableSceneObject>;

struct ComponentPoolsTest : testing::Test, PopupFixture {};

TEST_F(ComponentPoolsTest, ItemsAreUsedAgainUpToALimit) {
    auto& boxes = AddPool<Boxes>(BuildBox, PoolSettings{.maxPoolSize = 2});
    PoolableSceneObject* first = boxes.TryGetItem();
    PoolableSceneObject* second = boxes.TryGetItem();
    EXPECT_TRUE(first->Object().IsActive());
    EXPECT_EQ(boxes.TryGetItem(), nullptr);
    EXPECT_TRUE(log.Contains(
        "[PoolService] [PoolableSceneObject] pool limit is reached! ActiveCount = 2. Limit = 2"));

    first->Object().SetActive(false);  // which gives it back
    EXPECT_TRUE(first->IsInPool());
    first->ReleaseToPool();
    EXPECT_EQ(boxes.TryGetItem(), first);

    // What is destroyed from outside never comes back, out or waiting.
    second->Object().Destroy();
    first->ReleaseToPool();
    first->Object().Destroy();
    Frame();
    PoolableSceneObject* third = boxes.TryGetItem();
    EXPECT_EQ(third->PooledId(), 3);
    boxes.TryGetItem();
    boxes.ReleaseAllToPool();
    EXPECT_TRUE(third->IsInPool());
    EXPECT_FALSE(third->Object().IsActive());

    boxes.Destroy();
    Frame();
    EXPECT_TRUE(boxes.Object().Children().empty());
}

TEST_F(ComponentPoolsTest, TakingAndReturningAllocatesNothing) {
    auto& boxes = AddPool<Boxes>(BuildBox, PoolSettings{.preWarmCount = 3});
    auto use = [&] {
        PoolableSceneObject* one = boxes.TryGetItem();
        boxes.TryGetItem();
        one->ReleaseToPool();
        boxes.ReleaseAllToPool();
    };
    use();
    uint64_t before = AllocationCount();
    use();
    EXPECT_EQ(AllocationCount() - before, 0u);
}

TEST_F(ComponentPoolsTest, TheServiceKnowsPoolsByClassAndTag) {
    auto add = [&](const char* tag) {
        pools.Object().AddRectChild(tag).Add<Boxes>(BuildBox, PoolSettings{}, tag);
    };
    add("a");
    add(" b ");
    add(" ");
    pools.Object().InjectAll(services);
    pools.InitializeAsync({}).Result();
    EXPECT_EQ(&pools.Get<Boxes>("b"), pools.Object().Children()[1]->Find<Boxes>());
    EXPECT_EQ(&pools.Get<Boxes>(), pools.Object().Children()[2]->Find<Boxes>());
    EXPECT_EQ(pools.TryGet<Boxes>("c"), nullptr);
    EXPECT_THROW(pools.Get<FloatingIconPool>(), std::runtime_error);

    // Another one, loaded when it is needed, and only once.
    assets.Add(
        "Crates",
        +[](SceneObject& object) -> Boxes& { return object.Add<Boxes>(BuildBox, PoolSettings{}, "c"); });
    Ref<Boxes> crates = pools.GetOrRegister<Boxes>({}, "c", "Crates").Result();
    EXPECT_NE(crates->TryGetItem(), nullptr);
    EXPECT_EQ(pools.GetOrRegister<Boxes>({}, "c", "Crates").Result(), crates);

    pools.Deinitialize();
    add("a");
    add("a ");
    pools.Object().InjectAll(services);
    try {
        pools.InitializeAsync({}).Result();
        FAIL() << "two pools of one class and tag";
    } catch (const std::exception& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("Duplicate key: (a, "));
    }
}

struct FloatingThingsTest : ComponentPoolsTest {
    FloatingThingsTest() {
        texts = &AddPool<FloatingTextPool>();
        icons = &AddPool<FloatingIconPool>();
    }
    FloatingTextPool* texts;
    FloatingIconPool* icons;
};

TEST_F(FloatingThingsTest, AnIconFliesTellsAndIsUsedAgain) {
    PoolableFloatingIcon* icon = icons->TryGetItem(FloatingIconType::Currency);
    int arrived = 0;
    auto fly = [&](Vec2 to) {
        icon->ShowAndFly("coin", {200, 300}, to);
        icon->SetOnCompleteCallback(*icon, [&] { ++arrived; });
    };
    fly({900, 1500});
    Pass(0.1f);
    float early = icon->GetTransform().Position().y;
    EXPECT_GT(early, 300);
    EXPECT_LT(early, 700);
    Pass(icon->MoveDuration());
    EXPECT_EQ(arrived, 1);
    EXPECT_TRUE(icon->IsInPool());
    EXPECT_NEAR(icon->GetTransform().Position().x, 900, 0.1f);

    // The second flight takes the new way; sent home in the middle of it, the icon tells nobody.
    ASSERT_EQ(icons->TryGetItem(FloatingIconType::Currency), icon);
    fly({100, 100});
    Pass(0.3f);
    EXPECT_LT(icon->GetTransform().Position().y, 300);
    icons->ReleaseAllToPool();
    Pass(1);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(icon->Find<CanvasGroup>()->Alpha(), 0);
}

TEST_F(FloatingThingsTest, TextsShowStayAndGoHomeByThemselves) {
    clock.SetTimeScale(0);  // a popup has stopped the level
    for (FloatingTextType type : EnumValues<FloatingTextType>()) {
        if (type == FloatingTextType::None) continue;
        SCOPED_TRACE(EnumName(type));
        PoolableFloatingText* text = texts->TryGetItem(type);
        ASSERT_TRUE(text);
        text->Show("Hello", {540, 960});
        Pass(0.5f);
        EXPECT_EQ(text->Object().FindBelow<Text>()->Value(), "Hello");
        EXPECT_GT(text->Find<CanvasGroup>()->Alpha(), 0);
        EXPECT_FALSE(text->IsInPool());
        Pass(3);
        EXPECT_TRUE(text->IsInPool());
        EXPECT_EQ(text->Find<CanvasGroup>()->Alpha(), 0);

        ASSERT_EQ(texts->TryGetItem(type), text);
        text->Show("Short", {540, 960});
        text->ForceStop();
        EXPECT_TRUE(text->IsInPool());
    }
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace Infrastructure::Pool

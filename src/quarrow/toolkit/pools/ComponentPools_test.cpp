#include <gmock/gmock.h>

#include "engine/base/AllocationCount.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/WorldRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Infrastructure::Pool {
namespace {

using namespace Engine;

PoolableSceneObject& BuildBox(SceneObject& object) {
    return object.Add<PoolableSceneObject>();
}
using Boxes = ComponentPoolSingle<PoolableSceneObject>;

struct ComponentPoolsTest : testing::Test, PopupFixture {};

TEST_F(ComponentPoolsTest, OneThatMayGrowServesBeyondItsLimit) {
    auto& boxes = AddPool<Boxes>(BuildBox, PoolSettings{.maxPoolSize = 1, .createNewOnMaxReach = true});
    PoolableSceneObject* first = boxes.TryGetItem();
    PoolableSceneObject* second = boxes.TryGetItem();
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
}

TEST_F(ComponentPoolsTest, ItemsAreUsedAgainUpToALimit) {
    auto& boxes = AddPool<Boxes>(BuildBox, PoolSettings{.maxPoolSize = 2, .resetParentOnRelease = true});
    PoolableSceneObject* first = boxes.TryGetItem();
    PoolableSceneObject* second = boxes.TryGetItem();
    EXPECT_TRUE(first->Object().IsActive());
    EXPECT_EQ(boxes.TryGetItem(), nullptr);
    EXPECT_TRUE(log.Contains(
        "[PoolService] [PoolableSceneObject] pool limit is reached! ActiveCount = 2. Limit = 2"));

    first->SetParent(mainUI.PopupRoot());
    first->Object().SetActive(false);  // which gives it back
    EXPECT_TRUE(first->IsInPool());
    EXPECT_EQ(first->Object().Parent(), &boxes.Object());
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
    for (int i = 0; i < 4; ++i) {
        use();
        use();
        Frame();
    }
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
    pools.UnregisterAndDestroy(*crates);
    Frame();
    EXPECT_FALSE(crates);
    EXPECT_EQ(pools.TryGet<Boxes>("c"), nullptr);

    // One that can't be made leaves nothing behind.
    assets.Add(
        "Bags", +[](SceneObject& object) -> Boxes& { return object.Add<Boxes>("Bag", PoolSettings{}, "d"); });
    size_t objects = pools.Object().Children().size();
    EXPECT_THROW(pools.GetOrRegister<Boxes>({}, "d", "Bags").Result(), AssetResolveException);
    Frame();
    EXPECT_EQ(pools.Object().Children().size(), objects);
    EXPECT_EQ(provider.GetRefCount("Bags"), 0);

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

    // In a sequence of the feature's own.
    ASSERT_EQ(icons->TryGetItem(FloatingIconType::Currency), icon);
    icon->Show("", {0, 0}, {500, 500});
    icon->SetOnCompleteCallback(*icon, [&] { ++arrived; });
    BroTween::Sequence().SetUpdate(true).Insert(0.2f, icon->GetSequence()).Play();
    Pass(0.15f);
    EXPECT_EQ(icon->GetTransform().Position().x, 0);
    Pass(0.1f + icon->MoveDuration());
    EXPECT_EQ(icon->GetTransform().Position().x, 500);
    EXPECT_EQ(std::exchange(arrived, 1), 2);
    EXPECT_TRUE(icon->IsInPool());

    // The second flight takes the new way; released in the middle of it, the icon calls nothing back.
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

TEST_F(FloatingThingsTest, ASentenceBesideTheScreensEdgeIsWhole) {
    for (float x : {40.0f, 1040.0f}) {
        PoolableFloatingText* text = texts->TryGetItem(FloatingTextType::RewAdsText);
        text->Show("Watch to the end for your reward!", {x, 960});
        const Text& words = *text->Object().FindBelow<Text>();
        const float middle = words.GetRectTransform().WorldRect().Center().x;
        const float half = std::min(words.PreferredSize().x, words.GetRectTransform().Size().x) / 2;
        EXPECT_GE(middle - half, 0);
        EXPECT_LE(middle + half, 1080);
    }
}

TEST_F(ComponentPoolsTest, EffectsOfTheInterfaceEndByThemselves) {
    auto& particles = AddPool<ParticlesPool>();
    clock.SetTimeScale(0);
    for (PoolableParticleType type : EnumValues<PoolableParticleType>()) {
        SCOPED_TRACE(EnumName(type));
        PoolableParticleSystem* effect = particles.TryGetItem(type);
        effect->GetTransform().SetPosition({540, 960, 0});
        Pass(0.2f);
        EXPECT_FALSE(effect->IsInPool());
        Pass(2);
        EXPECT_EQ(effect->IsInPool(), type != PoolableParticleType::TrailSphere);
        effect->ReleaseToPool();
        EXPECT_TRUE(effect->IsInPool());
    }
}

TEST_F(ComponentPoolsTest, EffectsOfTheWorldEndByThemselves) {
    RenderWorld scene;
    Random random;
    auto& particles = AddPool<ParticlesPoolString>(std::vector<ParticlesPoolString::PoolItemData>{
        {"dust", ObjectTemplate("Dust", [&](SceneObject& object) -> PoolableParticleSystem& {
             std::vector<ParticleRecipe> kinds{{.burst = 5, .duration = 0.1f, .life = {0.3f, 0.5f}}};
             return object.Add<PoolableParticleSystem>(
                 object.Add<ParticleSystem>(scene, random, std::move(kinds)));
         })}});
    EXPECT_EQ(particles.TryGetItem("smoke"), nullptr);
    EXPECT_TRUE(log.Contains("[PoolService] No pool found for key smoke"));
    PoolableParticleSystem* dust = particles.TryGetItem("dust");
    Pass(0.2f);
    EXPECT_FALSE(scene.billboards.empty());
    Pass(0.6f);
    EXPECT_TRUE(dust->IsInPool());
    EXPECT_EQ(particles.TryGetItem("dust"), dust);

    // Without its items a pool has no kinds.
    particles.Destroy();
    EXPECT_EQ(particles.TryGetItem("dust"), nullptr);
}

TEST_F(ComponentPoolsTest, ATemplateComesFromWhereItsSourceSays) {
    assets.Add("Box", BuildBox);
    for (const AssetSourceData& source :
         {AssetSourceData(BuildBox), AssetSourceData("Box"), AssetSourceData::ResourcesByPath("Box")}) {
        auto& boxes = AddPool<Boxes>(source);
        EXPECT_NE(boxes.TryGetItem(), nullptr);
        boxes.Destroy();
        EXPECT_EQ(provider.GetRefCount("Box"), 0);
    }
    EXPECT_THROW(AddPool<Boxes>("Crate"), AssetResolveException);
}

// Everything that flies, halfway; to be looked at: flying.png beside the test program.
TEST_F(FloatingThingsTest, AllKindsAreSeen) {
    auto& particles = AddPool<ParticlesPool>();
    std::vector<std::pair<std::string_view, Vec2>> places;
    auto nextPlace = [&](std::string_view name, float x, float distance) {
        float above = places.empty() || places.back().second.x != x ? 1820 : places.back().second.y;
        return places.emplace_back(name, Vec2(x, above - distance)).second;
    };
    for (FloatingTextType type : EnumValues<FloatingTextType>()) {
        if (type == FloatingTextType::None) continue;
        texts->TryGetItem(type)->Show(std::string(EnumName(type)), nextPlace(EnumName(type), 330, 150));
    }
    for (FloatingIconType type : EnumValues<FloatingIconType>()) {
        if (type == FloatingIconType::None) continue;
        Vec2 place = nextPlace(EnumName(type), 700, 250);
        icons->TryGetItem(type)->ShowAndFly(type == FloatingIconType::Task ? "strawberry" : "coin", place,
                                            place);
    }
    for (PoolableParticleType type : EnumValues<PoolableParticleType>()) {
        Vec2 place = nextPlace(EnumName(type), 930, 300);
        particles.TryGetItem(type)->GetTransform().SetPosition({place, 0});
    }
    Pass(0.15f);

    Picture picture = SavePicture("flying.png");
    for (const auto& [name, place] : places) {
        int seen = 0;
        for (int y = -90; y < 90; ++y) {
            for (int x = -90; x < 90; ++x) {
                const uint8_t* pixel = picture.At(int(place.x) + x, picture.height - 1 - int(place.y) - y);
                seen += pixel[0] + pixel[1] + pixel[2] < 700;
            }
        }
        EXPECT_GT(seen, 100) << name;
    }
}

}  // namespace
}  // namespace Infrastructure::Pool

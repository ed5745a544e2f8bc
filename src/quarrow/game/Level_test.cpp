// A level played without a display: what the player would notice if it broke.
#include <gmock/gmock.h>

#include "engine/base/AllocationCount.h"
#include "engine/json/Json.h"
#include "engine/physics/Collider.h"
#include "quarrow/game/CrowdedTable.h"
#include "quarrow/gameplay/hole/MagnetField.h"
#include "quarrow/gameplay/items/CollectablesContainer.h"
#include "quarrow/gameplay/table/LevelTableView.h"

namespace Features::Level {
namespace {

using Engine::Vec2;
using Engine::Vec3;
using enum CollectableType;

// Ten of each kind in a row, each row farther from the player.
std::vector<LevelFixture::Thing> Rows(std::vector<CollectableType> kinds) {
    constexpr float Gap = 1.2f;
    std::vector<LevelFixture::Thing> things;
    for (size_t row = 0; row < kinds.size(); ++row) {
        for (int i = 0; i < 10; ++i)
            things.push_back(
                {kinds[row], {(static_cast<float>(i) - 4.5f) * Gap, 0, 2 + static_cast<float>(row) * Gap}});
    }
    return things;
}

// Once along the rows, and then after the things that were only pushed.
void EatSmallThings(LevelFixture& level, int rows) {
    for (int row = 0; row < rows; ++row) {
        float z = 2 + 1.2f * static_cast<float>(row), x = row % 2 ? 7 : -7;
        level.GoTo({x, z});
        level.GoTo({-x, z});
    }
    for (CollectableItem* item : level.Get<LevelConfiguration::LevelCreateManager>().GetItems()) {
        if (item->DefaultScale().x > 1 || std::ranges::count(level.eaten, item)) continue;
        level.GoTo({item->Center().x, item->Center().z});
        level.Run(0.5f);
    }
}

TEST(Level, EatsWhatFitsAndGrows) {
    LevelFixture::Settings settings{.things = Rows({CherrySmile, StrawberrySmile}), .spawnPoint = {-7, 0, 0}};
    settings.things.push_back({CarRedSmile, {0, 0, 7}});
    LevelFixture level(settings);
    std::vector<Events::LevelProgressArgs> growth;
    Engine::Subscription growing = level.Get<Events::LevelProgressChangeEvent>().Subscribe(
        [&](const Events::LevelProgressArgs& args) { growth.push_back(args); });
    float before = level.renderWorld.opening.radius;

    EatSmallThings(level, 2);
    level.GoTo({0, 7});
    EXPECT_EQ(level.eaten.size(), 20);
    EXPECT_THAT(level.Get<ItemCollectManager>().GetGroupedCount(),
                testing::ElementsAre(testing::Pair(CherrySmile, 0), testing::Pair(StrawberrySmile, 0),
                                     testing::Pair(CarRedSmile, 1)));
    EXPECT_EQ(std::set(level.eaten.begin(), level.eaten.end()).size(), level.eaten.size())
        << "one was eaten twice";

    ASSERT_FALSE(growth.empty());
    EXPECT_EQ(growth[0].levelByCurrentXp, 2);
    level.Run(2);
    EXPECT_GT(level.renderWorld.opening.radius, before);
    EXPECT_TRUE(std::ranges::none_of(level.eaten, &CollectableItem::IsActive));
    level.world.CheckTree();
}

TEST(Level, TheHoleStaysOnTheTableAndIsSeenWhereItIs) {
    LevelFixture level({.things = {{CherrySmile, {7.6f, 0, -7.6f}}},
                        .table = {"X.", "XX"},
                        .tableCell = 8,
                        .spawnPoint = {-4, 0, 4}});
    // Along the inner wall, round the corner where the table widens, to the last corner.
    level.Steer({1, 0}, 3);
    EXPECT_LT(level.Get<CharacterManager>().GetPosition().x, -0.7f);
    level.Steer({1, -1}, 8);
    EXPECT_EQ(level.eaten.size(), 1) << "it can't get at what lies in the corner";
    // A hole that grows there makes room for itself, and is seen from farther away.
    const float height = level.renderView.camera.position.y;
    level.Get<Events::LevelProgressChangeEvent>().Request(
        {Events::Source::SizeBooster, Events::ActionType::Add, 0, 4});
    level.Run(2);
    auto& opening = level.renderWorld.opening;
    Vec2 room = level.Get<LevelConfiguration::LevelCreateManager>().GetTable().Floor().KeepInside(
        opening.center, opening.radius);
    EXPECT_NEAR(glm::distance(room, opening.center), 0, 0.05f);
    EXPECT_GT(level.renderView.camera.position.y, height);
}

// Or they would block the mouth, and it would pass over everything else.
TEST(Level, TheHoleCarriesNothingAbout) {
    LevelFixture level({.things = {{WatermelonHalfSmile, {0, 0, -3}}, {CakePieceSmile, {0, 0, 3}}}});
    level.GoTo({0, -3});
    level.GoTo({0, -8});
    const CollectableItem& melon = *level.Get<LevelConfiguration::LevelCreateManager>().GetItems()[0];
    EXPECT_GT(melon.Center().z, -5) << "too large, and yet it came along";
    level.GoTo({-5, 0});
    level.GoTo({0, 0});
    level.Get<Events::LevelProgressChangeEvent>().Request(
        {Events::Source::SizeBooster, Events::ActionType::Add, 0, 1});
    level.GoTo({0, 2.8f});
    level.Run(1.5f);
    EXPECT_EQ(level.eaten.size(), 1) << "the slice is stuck";
}

TEST(Level, ABombKillsOnceAndOnlyWhenItsFireIsOut) {
    LevelFixture level({.things = {{Bomb, {2, 0, 0}}, {Bomb, {2, 0, 1.3f}}}});
    int deaths = 0;
    auto& death = level.Get<Events::DeathEvent>();
    Engine::Subscription dying = death.Subscribe([&] {
        ++deaths;
        EXPECT_EQ(death.reason, LoseReason::Bomb);
    });
    level.Get<Events::LevelProgressChangeEvent>().Request(
        {Events::Source::SizeBooster, Events::ActionType::Add, 0, 5});
    level.GoTo({2, 0.6f});
    level.Run(0.5f);
    EXPECT_EQ(level.eaten.size(), 2);
    EXPECT_EQ(deaths, 0);
    level.Run(3);
    EXPECT_EQ(deaths, 1);
}

TEST(Level, GoesOnFromItsSnapshot) {
    LevelFixture::Settings settings{.things = Rows({CherrySmile, StrawberrySmile, StarSmile}),
                                    .spawnPoint = {-7, 0, 0}};
    for (float x : {-6.0f, 0.0f, 6.0f}) settings.things.push_back({BurgerSmile, {x, 0, 8}});
    settings.things.push_back({Bomb, {0, 0, -5}});
    std::string saved;
    Vec3 left;
    size_t remaining = 0;
    {
        LevelFixture level(settings);
        // Saved while the last ones are still on their way down.
        EatSmallThings(level, 2);
        left = level.Get<CharacterManager>().GetPosition();
        remaining = settings.things.size() - level.eaten.size();
        saved = Engine::ToJson(level.Snapshot());
    }
    auto snapshot = Engine::FromJson<LevelSessionData>(saved);
    ASSERT_GT(snapshot.lastReportedLevel, 1);

    settings.loseCount = 5;  // takes no bomb out of a resumed level
    settings.resumed = &snapshot;
    LevelFixture level(settings);
    EXPECT_EQ(level.Get<LevelConfiguration::LevelCreateManager>().GetItems().size(), remaining);
    EXPECT_NEAR(glm::distance(level.Get<CharacterManager>().GetPosition(), left), 0, 0.02f);
    // The next growth counts from the size that was reached.
    int diff = 0;
    Engine::Subscription growing = level.Get<Events::LevelProgressChangeEvent>().Subscribe(
        [&](const Events::LevelProgressArgs& args) { diff = args.diff; });
    level.Get<Events::LevelProgressChangeRequestEvent>().Request(
        {Events::Source::None, Events::ActionType::Add, 0, 0});
    EXPECT_EQ(diff, 1);
    EXPECT_EQ(level.Get<LevelUpManager>().State().Level(), snapshot.lastReportedLevel + 1);
}

TEST(Level, WhatWasInTheAirGoesOnFallingInAResumedLevel) {
    LevelSessionData snapshot;
    {
        LevelFixture level({.things = {{BurgerSmile, {6, 1.5f, 6}}}});
        level.Get<LevelConfiguration::LevelCreateManager>().GetItems()[0]->PhysicsWakeUp();
        level.Run(0.1f);
        snapshot = level.Snapshot();
    }
    ASSERT_GT(snapshot.level->collectables[0].position.y, 1);
    LevelFixture level({.resumed = &snapshot});
    level.Run(1);
    CollectableItem* burger = level.Get<LevelConfiguration::LevelCreateManager>().GetItems()[0];
    EXPECT_NEAR(burger->GetTransform().Position().y, 0, 0.05f);
}

TEST(Level, LeavesOutBombsForPlayersWhoLost) {
    std::vector<LevelFixture::Thing> bombs;
    for (int i = 0; i < 4; ++i) bombs.push_back({Bomb, {static_cast<float>(i) * 2, 0, 3}});
    for (auto [losses, left] : {std::pair{0, 4}, {1, 3}, {2, 3}, {3, 2}, {99, 1}}) {
        SCOPED_TRACE(losses);
        LevelFixture level({.things = bombs, .loseCount = losses});
        EXPECT_EQ(level.Get<LevelConfiguration::LevelCreateManager>().GetItems().size(), left);
    }
}

TEST(Level, TheFallbackLevelStandsInForOneWithoutItsTable) {
    LevelFixture level({.things = Rows({StarSmile}), .hasTable = false});
    ASSERT_TRUE(level.isReady);
    EXPECT_EQ(level.Get<LevelConfiguration::LevelCreateManager>().GetItems().size(), 1);
    EXPECT_TRUE(
        level.log.Contains("OK. Exception handled: '[AssetProvider] Addressable with key is not found in "
                           "locators'. Fallback levelId: 'fallback'. Build: "));
}

// An update arrives on the way out of a level, while the last things still fall.
TEST(Level, PlaysOnWhenItsTablesAreReplaced) {
    LevelFixture level({});
    auto place = [&] { return level.Get<CharacterManager>().GetPosition(); };
    level.configs.Get<CharacterConfig>().ReplaceData(
        R"({"datas": [{"level": 1, "scale": 1, "moveSpeed": 0.1}]})");
    level.configs.Get<CameraConfig>().ReplaceData(R"({"datas": [{"level": 1, "posY": 9}]})");
    level.Get<Events::LevelStartedEvent>().Execute("level", 1, 0);
    level.Steer({1, 0}, 0.5f);
    float moved = place().x;
    EXPECT_GT(moved, 0.5f);
    level.Get<Events::LevelProgressChangeEvent>().Request(
        {Events::Source::ExpLevelUp, Events::ActionType::Add, 2, 1});
    level.Steer({1, 0}, 0.5f);
    EXPECT_NEAR(place().x, moved, 0.2f) << "the next size comes from the new table";
}

TEST(CollectablesContainer, CountsWhatLiesBelowItByKind) {
    LevelFixture level({.things = Rows({StarSmile, CherrySmile})});
    auto& things = level.Get<LevelConfiguration::LevelCreateManager>();
    auto& container = things.GetLevelRoot().Add<CollectablesContainer>();
    for (size_t i : {0, 3}) things.GetItems()[i]->SetObjectActive(false);
    container.Refresh();
    std::vector<std::pair<CollectableType, int>> counts;
    for (auto [type, count] : container.ItemsOnLevel()) counts.emplace_back(type, count);
    EXPECT_THAT(counts, testing::ElementsAre(testing::Pair(StarSmile, 8), testing::Pair(CherrySmile, 10)));
    container.Initialize();
    EXPECT_EQ(container.ObjectList().size(), 18);
}

TEST(Level, AThingWithoutAModelIsLeftOut) {
    LevelFixture level({.things = {{CollectableType{12345}, {0, 0, 3}}, {StarSmile, {3, 0, 3}}}});
    EXPECT_EQ(level.Get<LevelConfiguration::LevelCreateManager>().GetItems().size(), 1);
    EXPECT_TRUE(level.log.Contains("Collectable type skipped: '12345'"));
}

TEST(Level, TheSameInputsGiveTheSameLevelBiteForBite) {
    auto play = [] {
        LevelFixture level(
            {.things = Rows({CherrySmile, BlueberrySmile, EggSmile, StarSmile, CandyPurpleSmile})});
        std::string story;
        for (Vec2 way : {Vec2(-1, 0.5f), Vec2(1, 0.4f), Vec2(-0.3f, 1), Vec2(1, -0.2f)})
            level.Steer(way, 1.5f);
        for (CollectableItem* item : level.eaten) story += fmt::format("{} ", item->OrderNumber());
        for (CollectableItem* item : level.Get<LevelConfiguration::LevelCreateManager>().GetItems()) {
            Vec3 place = item->GetTransform().Position();
            story += fmt::format("{:a} {:a} ", place.x, place.z);
        }
        return story;
    };
    EXPECT_EQ(play(), play());
}

// With and without super speed.
class CrowdedLevel : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(Speeds, CrowdedLevel, testing::Bool());

// Another table each time; --gtest_random_seed=N brings one back.
TEST_P(CrowdedLevel, LosesNothing) {
    auto seed = static_cast<uint64_t>(std::max(testing::UnitTest::GetInstance()->random_seed(), 1));
    SCOPED_TRACE(seed);
    LevelFixture::Settings settings = CrowdedTable(600, seed);
    settings.isSuperSpeed = GetParam();
    LevelFixture level(settings);
    const auto& items = level.Get<LevelConfiguration::LevelCreateManager>().GetItems();
    ASSERT_GT(items.size(), 550u);
    level.Run(1);
    EXPECT_EQ(level.physics.AwakeCount(), 0) << "things move that were not touched";

    float edge = level.source.TableEdge();
    std::set<const CollectableItem*> jumped;
    bool isBack = false;
    for (float lane = -edge; lane < edge + 1; lane += 1.4f * level.renderWorld.opening.radius) {
        level.GoTo({isBack ? edge : -edge, lane});
        isBack = !isBack;
        level.GoTo({isBack ? edge : -edge, lane});
        for (const CollectableItem* item : items) {
            float lowest = item->Find<Engine::Collider>()->WorldBounds().min.y;
            if (lowest > std::max(0.3f, 0.5f * item->DefaultScale().x)) jumped.insert(item);
        }
    }
    level.Run(1);
    // Things that the passes have only pushed go in as soon as the hole stands under them.
    const auto& table = level.configs.Get<CollectablesConfig>();
    auto isEaten = [&](const CollectableItem* item) { return std::ranges::count(level.eaten, item) > 0; };
    for (const CollectableItem* item : items) {
        if (table.Get(item->Type()).size > level.Get<LevelUpManager>().State().Level()) continue;
        for (int tries = 0; tries < 5 && !isEaten(item); ++tries) {
            level.GoTo({item->Center().x, item->Center().z});
            level.Run(0.3f);
        }
        EXPECT_TRUE(isEaten(item)) << item->Object().Name() << " doesn't go in";
    }
    level.Run(1);
    for (const CollectableItem* item : items) {
        Vec3 place = item->Center();
        bool isOnTable = place.y > 0 && std::max(std::abs(place.x), std::abs(place.z)) < edge;
        EXPECT_TRUE(isEaten(item) || isOnTable)
            << item->Object().Name() << " is lost at " << place.x << ", " << place.y << ", " << place.z;
    }
    EXPECT_LE(jumped.size(), 1u);
}

TEST(Level, AHoleOnItsWayAllocatesNothing) {
    LevelFixture level({.things = Rows({CherrySmile, StarSmile}), .spawnPoint = {0, 0, -8}});
    level.Steer({1, 0}, 1);
    level.input.MovementJoystick().Tilt({-1, 0});
    level.Run(0.5f);
    size_t before = Engine::AllocationCount();
    level.Run(1);
    EXPECT_EQ(Engine::AllocationCount() - before, 0);
}

TEST(Level, TheMagnetDrawsThingsInButNoBombs) {
    LevelFixture::Settings settings;
    for (int i = 0; i < 8; ++i) {
        float angle = Engine::Pi / 4 * static_cast<float>(i);
        settings.things.push_back(
            {i == 0 ? Bomb : EggSmile, Vec3(std::cos(angle), 0, std::sin(angle)) * 1.8f});
    }
    settings.things.push_back({CakeSmile, {3.9f, 0, 0}});  // larger than the hole, at the field's edge
    LevelFixture level(settings);
    auto& magnet =
        MagnetField::AddTo(level.Get<CharacterManager>().GetViewRoot(), level.renderWorld, level.random);
    level.Run(0.5f);
    EXPECT_EQ(level.eaten.size(), 0);

    magnet.Activate();
    level.Run(2);
    EXPECT_EQ(level.eaten.size(), 7);
    EXPECT_TRUE(std::ranges::none_of(
        level.eaten, [](CollectableItem* item) { return item->Group() == ItemGroup::Damage; }));
    magnet.Deactivate();
    level.Run(1);
    for (CollectableItem* item : level.Get<LevelConfiguration::LevelCreateManager>().GetItems()) {
        if (item->IsActive()) EXPECT_EQ(item->GetTransform().LocalScale(), item->DefaultScale());
    }
}

}  // namespace
}  // namespace Features::Level

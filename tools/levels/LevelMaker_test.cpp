#include "levels/LevelMaker.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentFolder.h"
#include "quarrow/gameplay/table/LayerConstants.h"

namespace Levels {
namespace {

using Bake::Json;
using testing::HasSubstr;

class LevelMakerTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Features::Level::LayerConstants::Initialize(Features::Level::LayerConstants::MakeLayers());
        Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
        const auto models = Engine::ModelLibrary::In(content);
        kinds = std::make_unique<Kinds>(models, content.ReadText("tables/CollectablesConfig.json"));
    }
    static void TearDownTestSuite() { kinds.reset(); }

    // Of lemons to eat, on a table 20 wide.
    LevelData Make(const std::string& things, const std::string& tasks = R"(["LemonSmile"])",
                   Bake::Mistakes* faults = nullptr) const {
        Json description = Json::parse(R"({"table": "plain", "start": [0, -8]})");
        description["tasks"] = Json::parse(tasks);
        description["things"] = Json::parse(things);
        std::vector<HoleSize> sizes = {{0, 0.7f}, {15, 0.95f}, {30, 1.25f}, {50, 1.6f}, {80, 2}, {120, 2.5f}};
        auto table = MakeTable("plain", Json::parse(R"({"floor": ["XX", "XX"], "square": 10})"));
        return LevelMaker(*kinds, {{"plain", table}}, sizes).Make("test", description, faults);
    }
    Level MakeLevel(const std::string& things) const {
        return Features::LevelConfiguration::LevelUtil::GetLevelOrThrow("", "", Make(things).levelJson);
    }

    static inline std::unique_ptr<Kinds> kinds;
};

TEST_F(LevelMakerTest, RefusesWhatCantBePlayed) {
    struct Case {
        const char* things;
        const char* tasks;
        const char* complaint;
    };
    const Case cases[] = {
        {R"([{"of": "LemonSmile", "at": [[0, 0], [0.5, 0]]}])", R"(["LemonSmile"])", "overlaps LemonSmile"},
        {R"([{"of": "LemonSmile", "at": [9.8, 0]}])", R"(["LemonSmile"])", "overlaps the border"},
        {R"([{"of": "LemonSmile", "at": [30, 0]}])", R"(["LemonSmile"])", "beside the table"},
        {R"([{"of": "LemonSmile", "at": [0, -8]}])", R"(["LemonSmile"])", "lies where the hole begins"},
        {R"([{"of": "LemonSmile"}])", R"(["LemonSmile", "AppleSmile"])", "there is none"},
        {R"([{"of": "LemonSmile"}, {"of": "CarRedSmile", "at": [0, 5]}])", R"(["CarRedSmile"])",
         "never grows"},
        {R"([{"of": "Limone"}])", R"(["LemonSmile"])", "no thing called 'Limone'"},
        {R"([{"of": "LemonSmile", "colums": 3}])", R"(["LemonSmile"])", "no field 'colums'"},
        {R"([{"of": "Limone"}, {"picture": ["L?"], "key": {"L": "LemonSmile"}}])", R"(["LemonSmile"])",
         "unknown letter '?'"},
        {R"([{"of": "LemonSmile"}, {"of": "Bomb", "at": [[-1.4, 0], [1.4, 0], [0, 1.4], [0, -1.4]]}])",
         R"(["LemonSmile"])", "can't get to the one at [0.0, 0.0]"},
    };
    for (const Case& wrong : cases) {
        try {
            Make(wrong.things, wrong.tasks);
            ADD_FAILURE() << wrong.things;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), HasSubstr(wrong.complaint));
        }
    }
}

// The corner is a step of the floor: a small hole gets there, and one that has grown doesn't.
TEST_F(LevelMakerTest, RefusesWhatCantBeLeftForTheEnd) {
    const auto table =
        MakeTable("steps", Json::parse(R"({"floor": ["..XXXX..", ".XXXXXX.", "XXXXXXXX", "XXXXXXXX",
        "XXXXXXXX", "XXXXXXXX"], "square": 3})"));
    const LevelMaker maker(*kinds, {{"steps", table}}, {{0, 0.7f}, {15, 3}});
    auto make = [&](const char* place) {
        maker.Make("test",
                   Json::parse(fmt::format(R"({{"table": "steps", "start": [0, -6], "tasks": ["LemonSmile"],
            "things": [{{"of": "LemonSmile", "at": {}}}, {{"of": "OrangeSmile", "rows": [6, 2]}}]}})",
                                           place)));
    };
    EXPECT_NO_THROW(make("[-5, 5]"));
    EXPECT_THROW(make("[-8.3, 5.3]"), std::runtime_error);
}

TEST_F(LevelMakerTest, HeapsLieWhereTheyFellAndCarpetsLeaveRoom) {
    const char* things = R"([
        {"of": "LemonSmile", "heap": 12, "at": [0, 3]},
        {"of": "CherrySmile", "rows": [40, 40], "yields": true}])";
    Level level = MakeLevel(things);
    int raised = 0, cherries = 0;
    for (const auto& thing : level.collectables) {
        raised += thing.position.y > 0.2f;
        cherries += thing.collectableType == CollectableType::CherrySmile;
        EXPECT_LT(std::abs(thing.position.x), 10);
        EXPECT_LT(thing.position.y, 4);
    }
    EXPECT_GT(raised, 0);
    EXPECT_GT(cherries, 300);
    EXPECT_LT(cherries, 700);
    EXPECT_EQ(Make(things).levelJson, Make(things).levelJson);
}

// A full table ends the strewing; it never breaks a cluster.
TEST_F(LevelMakerTest, StrewnClustersStayWhole) {
    Level level = MakeLevel(R"([
        {"of": ["LemonSmile", "CookieLightSmile"], "disc": 1, "strew": 100, "yields": true},
        {"of": "CherrySmile", "strew": 5}])");
    std::map<CollectableType, int> counts;
    for (const auto& thing : level.collectables) ++counts[thing.collectableType];
    EXPECT_GT(counts[CollectableType::LemonSmile], 14);
    EXPECT_EQ(counts[CollectableType::LemonSmile] % 7, 0);
    EXPECT_GT(counts[CollectableType::CookieLightSmile], 14);
    EXPECT_EQ(counts[CollectableType::CookieLightSmile] % 7, 0);
    EXPECT_EQ(counts[CollectableType::CherrySmile], 5);
}

// Four lemons lie round the middle, each with a cherry on its far side; the berries leave a circle free.
TEST_F(LevelMakerTest, MotifsFollowPatternsAndCarpetsKeepClear) {
    Level level = MakeLevel(R"([
        {"all": [{"of": "LemonSmile", "at": [0, 3]}, {"of": "CherrySmile", "at": [0, 4.2]}], "ring": 4, "facing": true},
        {"clear": 4, "at": [0, 0]},
        {"of": "BlueberrySmile", "rows": [30, 30], "yields": true}])");
    int lemons = 0, cherries = 0, berries = 0;
    for (const auto& thing : level.collectables) {
        const float away = glm::length(Engine::Vec2(thing.position.x, thing.position.z));
        if (thing.collectableType == CollectableType::LemonSmile) {
            ++lemons;
            EXPECT_NEAR(away, 3, 0.05);
        } else if (thing.collectableType == CollectableType::CherrySmile) {
            ++cherries;
            EXPECT_NEAR(away, 4.2, 0.05);
        } else {
            ++berries;
            EXPECT_GT(away, 2);
        }
    }
    EXPECT_EQ(lemons, 4);
    EXPECT_EQ(cherries, 4);
    EXPECT_GT(berries, 300);
}

// A picture round the hole loses only what would fall in at once.
TEST_F(LevelMakerTest, PicturesCloseRoundTheHole) {
    auto count = [&](const char* yields) {
        return MakeLevel(fmt::format(R"([
            {{"of": "LemonSmile", "at": [0, 5]}},
            {{"of": "CherrySmile", "rows": [9, 5], "gap": 0, "at": [0, -7], "yields": {}}}])",
                                     yields))
            .collectables.size();
    };
    EXPECT_GT(count(R"("start")"), count("true"));
}

TEST_F(LevelMakerTest, DraftsAreMadeWithTheirFaults) {
    Bake::Mistakes faults;
    LevelData draft =
        Make(R"([{"of": "LemonSmile", "at": [[0, 0], [0.5, 0]]}])", R"(["LemonSmile"])", &faults);
    EXPECT_FALSE(draft.levelJson.empty());
    EXPECT_THROW(faults.Throw(), std::runtime_error);
}

}  // namespace
}  // namespace Levels

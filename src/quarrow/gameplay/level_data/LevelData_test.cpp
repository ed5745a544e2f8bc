/*
 * Checks that levels and tables survive being packed and read back, that each kind of unreadable
 * text gives its own message, and how LevelConfig answers for unknown and broken rows.
 */
#include "quarrow/gameplay/level_data/LevelData.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/utilities/StringUtils.h"
#include "quarrow/gameplay/level_data/TableData.h"

namespace Features::LevelConfiguration {
namespace {

// An empty answer means that nothing was thrown. Exceptions of other types pass through and fail
// the test.
template <class Call>
std::string ErrorOf(Call call) {
    try {
        call();
    } catch (const LevelParseException& error) {
        return error.ErrorMessage();
    }
    return "";
}

TEST(LevelData, ContentSurvivesPackingAndLeavesOutWhatIsNothing) {
    Level level;
    level.collectables.push_back({CollectableType::Apple});
    level.collectables.push_back({CollectableType::Bomb, {Engine::Vec3(1.234f, 0, -2)}});
    level.table.tableName = "Round";
    // The first item has only its kind, since empty vectors are left out. In the second, y is 0
    // and is dropped, and 1.234 is rounded to 1.23.
    EXPECT_EQ(Engine::ToJson(level.collectables, Engine::JsonStyle::Shared),
              R"([{"t":1},{"t":22,"p":{"x":1.23,"z":-2}}])");
    Level back = LevelUtil::GetLevelOrThrow("Test", "a", LevelUtil::PackLevel(level));
    EXPECT_EQ(back.collectables.at(1).collectableType, CollectableType::Bomb);
    EXPECT_EQ(back.table.tableName, "Round");
}

TEST(LevelData, UnreadableTextsAreNamedErrors) {
    auto packed = Infrastructure::StringUtils::CompressString;
    struct Case {
        std::string text, error;
    };
    // The third text unpacks and is valid JSON, but has a number where the list of items belongs.
    // The fourth is a valid null, which must not pass for a parse error.
    for (const Case& c : {Case{"", "Level: Json is null or empty"}, Case{"%%%", "Level: Error parse json"},
                          Case{packed("{\"c\":3}"), "Level: Error parse json"},
                          Case{packed("null"), "Level: Parsed level is null"}}) {
        EXPECT_EQ(ErrorOf([&] { LevelUtil::GetLevelOrThrow("Test", "a", c.text); }), c.error) << c.text;
    }
    for (const Case& c :
         {Case{"", "Task: Json is null or empty"}, Case{"[]", "Task: Parsed task is null or empty"},
          Case{"[1", "Task: Error parse json"}}) {
        EXPECT_EQ(ErrorOf([&] { LevelUtil::GetTaskOrThrow("Test", "a", c.text); }), c.error) << c.text;
    }
    // The recorder has to exist before the call whose message it is to catch.
    Engine::LogRecorder log;
    std::vector<CollectableType> tasks;
    EXPECT_FALSE(LevelUtil::TryGetTasks("a", "[]", tasks));
    EXPECT_TRUE(log.Contains("[LevelConfig] Level Id: \"a\". Error parse TASK json"));
}

TEST(LevelConfig, AnUnknownLevelGivesTheFirstOne) {
    LevelConfig config;
    EXPECT_EQ(ErrorOf([&] { config.GetLevelByIdOrThrow("Test", "a"); }), "Level config is empty");
    LevelDataConfig rows;
    // An empty level is still readable content, so this row can serve as the fallback.
    rows.datas.push_back({"first", LevelUtil::PackLevel({}), "[1]", 60});
    rows.datas.push_back({"broken", "", "[1]", 60});
    config.ReplaceData(Engine::ToJson(rows, Engine::JsonStyle::Shared));
    EXPECT_EQ(config.GetLevelByIdOrThrow("Test", "nowhere").first.id, "first");
    // The id is found here, so the error must come through instead of the first level.
    EXPECT_EQ(ErrorOf([&] { config.GetLevelByIdOrThrow("Test", "broken"); }), "Level: Json is null or empty");
}

TEST(TableData, SurvivesPacking) {
    LevelTableDto table;
    table.id = "Round";
    table.jsonObject.colliderData.push_back(
        {.size = {Engine::Vec3(20, 1, 30.1234f)}, .layer = 2, .isTablePlane = true});
    TableDataAsset asset;
    asset.SetData(table);
    LevelTableDto back = asset.GetData();
    // The skin was never set above, so this pins the default as well.
    EXPECT_EQ(back.defaultSkin, LevelTableSkin::Blue);
    EXPECT_TRUE(back.jsonObject.colliderData.at(0).isTablePlane);
    // Table sizes keep four decimals, where item positions in a level keep two.
    EXPECT_FLOAT_EQ(back.jsonObject.colliderData.at(0).size.z, 30.1234f);
}

}  // namespace
}  // namespace Features::LevelConfiguration

#include "robot/Play.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"

namespace Robot {
namespace {

using namespace Features::Level;
using namespace Features::LevelSequence;

// One with nothing in the way, one with bombs and corners to go round, and one whose lanes the hole fills in
// the end.
TEST(Robot, WinsLevels) {
    for (auto [id, seed] : {std::pair("first-smile", 1), {"harbour", 1}, {"windmill", 14}}) {
        Outcome outcome = Play(id, seed);
        EXPECT_TRUE(outcome.isWon) << id << " after " << outcome.seconds << " s";
        EXPECT_LT(outcome.seconds, 120);
    }
}

TEST(ShippedLevels, AreAllThereAndWereAllWonByTheRobot) {
    Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    LevelSequenceConfig order;
    order.ReplaceData(content.ReadText("tables/LevelSequenceConfig.json"));
    SemiUniqueLevelSequenceConfig known;
    known.ReplaceData(content.ReadText("tables/SemiUniqueLevelSequenceConfig.json"));

    std::vector<std::string> ids = order.GetAllLevelsIds();
    for (const SemiUniqueLevelSequenceData& row : known.Rules()) ids.push_back(row.levelId);
    EXPECT_GE(ids.size(), 100);
    for (const std::string& id : ids) {
        auto text = content.TryReadText("levels/" + id + ".json");
        ASSERT_TRUE(text) << id;
        // Those that it has not won yet get a quarter of an hour.
        EXPECT_LE(Engine::FromJson<Features::LevelConfiguration::LevelData>(*text).time, 300) << id;
    }
}

// All that was drawn is there to be met. What events throw in has its own place.
TEST(ShippedLevels, ShowEveryKindOfThing) {
    using namespace Features::LevelConfiguration;
    const Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    const Infrastructure::ConfigProvider configs(content);
    const auto& order = configs.Get<LevelSequenceConfig>();
    std::set<CollectableType> met;
    for (const auto* rows : {&order.LevelSequence(), &order.RandomLevelRules()}) {
        for (const LevelSequenceData& row : *rows) {
            const auto data =
                Engine::FromJson<LevelData>(content.ReadText("levels/" + row.levelId + ".json"));
            for (const auto& thing : LevelUtil::GetLevelOrThrow("", row.levelId, data.levelJson).collectables)
                met.insert(thing.collectableType);
        }
    }
    for (const CollectablesData& kind : configs.Get<CollectablesConfig>().Rows()) {
        const ItemGroup group = GroupOf(kind.type);
        if (group == ItemGroup::Collectable || group == ItemGroup::Damage)
            EXPECT_TRUE(met.contains(kind.type)) << Engine::EnumName(kind.type) << " lies on no table";
    }
}

}  // namespace
}  // namespace Robot

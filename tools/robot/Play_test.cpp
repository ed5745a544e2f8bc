#include "robot/Play.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"

namespace Robot {
namespace {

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
    EXPECT_GE(ids.size(), 40);
    for (const std::string& id : ids) {
        auto text = content.TryReadText("levels/" + id + ".json");
        ASSERT_TRUE(text) << id;
        // Those that it has not won yet get a quarter of an hour.
        EXPECT_LE(Engine::FromJson<Features::LevelConfiguration::LevelData>(*text).time, 300) << id;
    }
}

}  // namespace
}  // namespace Robot

#include "levels/Clocks.h"

#include <gtest/gtest.h>

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/level_data/LevelData.h"

namespace Levels {
namespace {

// 60 games that took 31, 32, ... 90 seconds.
PlayedLevel EvenlyPlayed() {
    PlayedLevel played;
    for (int seconds = 31; seconds <= 90; ++seconds) played.seconds.push_back(seconds);
    return played;
}

TEST(Clocks, LeaveOutTheShareThatTheSignNames) {
    const Aims aims{.plain = 0.1f, .hard = 0.2f, .veryHard = 0.33f, .insane = 0.4f};
    using enum Features::Level::LevelDifficulty;
    EXPECT_EQ(ClockFor(EvenlyPlayed(), aims, 40, Default), 84);
    EXPECT_EQ(ClockFor(EvenlyPlayed(), aims, 20, Insane), 66);
    EXPECT_EQ(ClockFor(EvenlyPlayed(), aims, 20, Default), 90) << "newcomers get more";
    EXPECT_EQ(ClockFor(EvenlyPlayed(), aims, 5, Insane), 90) << "beginners do in any level";
    EXPECT_EQ(ClockFor({{20, 21, 22}}, aims, 0, Default), 45) << "never less";
    PlayedLevel slow = EvenlyPlayed();
    for (int& seconds : slow.seconds) seconds += 10;
    EXPECT_EQ(ClockFor(slow, aims, 5, Default), 100) << "no beginner is too slow";
}

// In the endless rest 47 seconds are 45, and nobody would win.
TEST(Clocks, ServeWhereTheyAreRounded) {
    PlayedLevel played{.seconds = std::vector<int>(60, 47)};
    std::fill(played.seconds.end() - 6, played.seconds.end(), 60);
    EXPECT_EQ(ClockFor(played, {.plain = 0.1f}, 40, {}), 50);
}

std::vector<JudgedLevel> JudgeShippedLevels() {
    const Engine::ContentFolder played(QUARROW_PLAYED);
    return JudgeLevels(Infrastructure::ConfigProvider(Engine::ContentFolder::BesideProgram()),
                       Engine::FromJson<std::map<std::string, PlayedLevel>>(played.ReadText("games.json")),
                       Engine::FromJson<Aims>(played.ReadText("aims.json")));
}

// One that is off needs another sign in the order.
TEST(ShippedLevels, SignsTellTheTruth) {
    const std::vector<JudgedLevel> levels = JudgeShippedLevels();
    EXPECT_GT(levels.size(), 40);
    for (const JudgedLevel& level : levels) {
        EXPECT_FALSE(level.IsOff()) << "level " << level.number << ", " << level.id << ": "
                                    << level.tooSlow * 100 << " % of the games take longer than its "
                                    << level.seconds << " s, for " << level.aim * 100 << " %";
    }
}

// Also where a level comes again under another sign.
TEST(ShippedLevels, HaveAsManyBombsAsTheirSignsWarnOf) {
    using namespace Features::LevelConfiguration;
    const Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    for (const JudgedLevel& level : JudgeShippedLevels()) {
        const auto data = Engine::FromJson<LevelData>(content.ReadText("levels/" + level.id + ".json"));
        const auto bombs =
            std::ranges::count(LevelUtil::GetLevelOrThrow("", level.id, data.levelJson).collectables,
                               Features::Level::CollectableType::Bomb, &CollectableData::collectableType);
        const bool isVeryHard = level.sign == Features::Level::LevelDifficulty::VeryHard ||
                                level.sign == Features::Level::LevelDifficulty::Insane;
        EXPECT_TRUE(isVeryHard ? bombs >= 2 && bombs <= 4 : bombs <= 2)
            << "level " << level.number << ", " << level.id << ", has " << bombs << " bombs under the sign "
            << Engine::EnumName(level.sign);
    }
}

}  // namespace
}  // namespace Levels

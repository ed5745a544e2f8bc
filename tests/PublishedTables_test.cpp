// Tables that are published after the build: with any content a level can be played and the menu opens.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/reward_track/RewardTrackConfig.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassConfig.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferConfig.h"

namespace {

std::string Shipped(const std::string& table) {
    return Engine::ContentFolder::BesideProgram().ReadText("tables/" + table + ".json");
}
// A shipped table with another text in one place.
std::string With(const std::string& table, std::string_view before, std::string_view after) {
    std::string text = Shipped(table);
    size_t place = text.find(before);
    if (place == text.npos) throw std::logic_error(table + " has no " + std::string(before));
    return text.replace(place, before.size(), after);
}

const std::string MenuAfterTheFirstLevel = R"({"datas": [{"unlockLevelNumber": 2}]})";

struct OddTable {
    std::string table, text;
    std::string refused;  // what the log says of it
};

void PrintTo(const OddTable& odd, std::ostream* out) {
    *out << odd.table;
}

class OddTables : public testing::TestWithParam<OddTable> {};

TEST_P(OddTables, KeepNobodyFromPlaying) {
    Engine::LogRecorder log;
    TestLevel level;
    level.tables["MainMenuUnlockConfig"] = MenuAfterTheFirstLevel;
    level.tables[GetParam().table] = GetParam().text;
    GameFixture game(1, level);
    game.UntilScene("2_game");
    game.Do("stick 0 1");
    game.Run(0.3f);
    game.Do("stick off");
    EXPECT_NE(Engine::JsonNode(game.Do("state"))["hole"]["position"][2].AsDouble(), 0)
        << "the hole stands still";
    game.WinLevel();
    game.UntilScene("1_meta");
    game.Run(2);
    game.Do("until text \"Play level 2\" 30");
    EXPECT_TRUE(log.Contains(GetParam().refused)) << log.Take();
}

INSTANTIATE_TEST_SUITE_P(
    Published, OddTables,
    testing::Values(
        OddTable{"TimeCyclesConfig",
                 R"({"datas": [{"cycleType": "Daily", "targetHour": 24}, {"cycleType": 7}]})",
                 "targetHour: expected 0 to 23, found 24"},
        OddTable{"BoosterConfig",
                 With("BoosterConfig", R"("inGameBoosters": [)",
                      R"("inGameBoosters": [{"type": "BoostBottleWinStreak"},)"),
                 "BoostBottleWinStreak doesn't belong here"},
        OddTable{"CharacterConfig", R"({"datas": [{"level": 1, "scale": 0.7}]})", "moveSpeed is missing"},
        OddTable{"CharacterConfig", With("CharacterConfig", R"("moveSpeed":)", R"("moveSpeed":400)"),
                 "the hole needs a row for size level 1"},
        OddTable{"MissionConfig", With("MissionConfig", "\"MissionWidget\"", "\"MissionWidgetSummer\""), ""},
        OddTable{"RewardTrackConfig",
                 With("RewardTrackConfig", "\"spawnCount\": ", "\"spawnCount\": 100000000"),
                 "spawnCount: expected 0 to 500"},
        OddTable{"WinStreakConfig",
                 With("WinStreakConfig", "\"rewardMultiplier\": ", "\"rewardMultiplier\": -"),
                 "rewardMultiplier: expected 0"},
        OddTable{"LevelSequenceConfig",
                 R"({"rules": [{"id": "of another build"}], "fallbackLevel": [{"id": "of another build"}]})",
                 "the shipped one is"},
        OddTable{"WidgetsConfig", R"({"datas": [{"id": "Pinball", "root": 0}, {"id": 7, "root": -1}]})",
                 "there is no value \"Pinball\""},
        OddTable{"SystemSettingsConfig",
                 With("SystemSettingsConfig", "\"gravity\": ", "\"gravity\": 1000000000"),
                 "gravity: expected 0.01 to 200"},
        OddTable{"PlayerProfileConfiguration",
                 With("PlayerProfileConfiguration", "\"defaultName\": \"", "\"defaultName\": \"?"),
                 "'?Player' with a number is no name"},
        OddTable{
            "TutorialConfiguration",
            With("TutorialConfiguration", "\"pointerOrientation\": \"", "\"pointerOrientation\": \"Inside"),
            "there is no value \"Inside"},
        OddTable{"SoundsConfig", R"({"sounds": {"NoSuchSound": {"volume": -1}}})", ""}),
    [](const auto& info) { return fmt::format("{}{}", info.param.table, info.index); });

// Coins and lives are there with any table.
TEST(PublishedTables, ACurrencyThatIsLeftOutKeepsItsRow) {
    GameFixture game(
        1, {.tables = {{"CurrencyConfig", R"({"datas": [{"currencyType": "Coins", "iconName": "coin",
                                                                     "welcomeBonus": 5000}]})"}}});
    game.UntilScene("2_game");
    EXPECT_EQ(Engine::JsonNode(game.Do("state"))["balances"]["Coins"].AsInt(), 5000);
    EXPECT_EQ(Engine::JsonNode(game.Do("state"))["balances"]["Life"].AsInt(), 5);
}

// To stop a feature in a hurry, this is all that is published.
TEST(PublishedTables, TheSwitchAloneStopsAFeature) {
    GameFixture game(1, {.tables = {{"CompetitionConfig", R"({"featureData": [{"en": false}]})"}}});
    game.UntilScene("2_game");
    const auto& race =
        game.Service<Infrastructure::ConfigProvider>().Get<Features::Competition::CompetitionConfig>();
    EXPECT_FALSE(race.Feature().isEnabled);
    EXPECT_FALSE(race.RewardTracks().empty()) << "the rest stays as it was";
}

// Nor does it matter then what else the table holds.
TEST(PublishedTables, ACompleteTableStopsAFeatureToo) {
    Engine::LogRecorder log;
    GameFixture game(
        1,
        {.tables = {
             {"WinStreakConfig", With("WinStreakConfig", R"("isFeatureEnabled": true)",
                                      R"("isFeatureEnabled": false, "rewardMultiplier": 0)")},
             {"SeasonPassConfig", R"({"featureData": [{"en": false}], "rewards": []})"},
             {"RewardTrackConfig", R"({"feature": [{"isEnabled": false, "unlockLevel": 5}], "targets": []})"},
             {"CompetitionConfig", R"({"featureData": [{"en": false, "enMulti": true}],
                                                              "multiplierData": []})"},
             {"FreePaidOfferConfig", R"({"feature": [{"isFeatureEnabled": false}], "presets": []})"}}});
    game.UntilScene("2_game");
    const auto& tables = game.Service<Infrastructure::ConfigProvider>();
    EXPECT_FALSE(tables.Get<Features::WinStreak::WinStreakConfig>().WinStreakFeature().isFeatureEnabled);
    const auto& pass = tables.Get<Features::SeasonPass::SeasonPassConfig>();
    EXPECT_FALSE(pass.Feature().isEnabled);
    EXPECT_FALSE(pass.Rewards().empty()) << "the rest stays as it was";
    const auto& track = tables.Get<Features::RewardTrack::RewardTrackConfig>();
    EXPECT_FALSE(track.Feature().isEnabled);
    EXPECT_EQ(track.Feature().unlockLevel, 5);
    EXPECT_FALSE(tables.Get<Features::Competition::CompetitionConfig>().Feature().isEnabled);
    EXPECT_FALSE(tables.Get<Features::FreePaidOffer::FreePaidOfferConfig>().Feature().isFeatureEnabled);
    EXPECT_FALSE(log.Contains("[GAME DESIGN]")) << log.Take();
}

// Whoever tries a table out is told what does nothing.
TEST(PublishedTables, AMistypedNameIsTold) {
    Engine::LogRecorder log;
    GameFixture game(1, {.tables = {{"MisionConfig", "{}"},
                                    {"PublisherSdk", R"({"hasAd": true})"},
                                    {"SoundsConfig", R"({"sounds": {}})"}}});
    game.UntilScene("2_game");
    const std::string told = log.Take();
    for (const char* name : {"/MisionConfig.json", "\"hasAd\"", "SoundsConfig can't be replaced"})
        EXPECT_NE(told.find(name), told.npos) << name << " in " << told;
}

// The kinds of things that lie on every table belong to the build.
TEST(PublishedTables, WhatIsTheBuildsOwnStaysAsItWasShipped) {
    using Features::Level::ObjectSpawnConfig;
    GameFixture game(1, {.tables = {{"ObjectSpawnConfig", R"({"objectSpawnDatas": []})"}}});
    game.UntilScene("2_game");
    EXPECT_FALSE(
        game.Service<Infrastructure::ConfigProvider>().Get<ObjectSpawnConfig>().ObjectSpawnDatas().empty());
}

// A widget may lose its place in the table while points are on their way to it.
TEST(PublishedTables, PointsReachAWidgetThatTheTableNoLongerNames) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", MenuAfterTheFirstLevel}}});
    game.UntilScene("2_game");
    game.WinLevel();
    game.UntilScene("1_meta");
    game.UpdateRemoteTable("WidgetsConfig", R"({"datas": [{"id": "Missions", "root": 0}]})");
    game.Run(3);
    game.Do("level 20");
    game.UntilScene("1_meta");
    game.Run(2);
    auto& scoring = game.Service<Features::Scoring::ScoringVisualizeService>();
    scoring.Schedule(Features::Scoring::ScoringFeature::SeasonPass, 5, 1);
    game.Await(scoring.ExecuteScheduledAsync({}));
}

// A published level is played in the very start that brings it, under any name, and can be withdrawn
// again.
TEST(PublishedLevels, MayBearAnyName) {
    GameFixture game;
    game.UntilScene("2_game");
    const auto content = Engine::ContentFolder::BesideProgram();
    for (const char* name : {"castle", "ShopPopup"}) {  // as a table and a popup are called
        SCOPED_TRACE(name);
        game.Publish(std::string("levels/") + name + ".json", content.ReadText("levels/grand-buffet.json"));
        game.UpdateRemoteTable("LevelConfig", "{}");
        game.UpdateRemoteTable("LevelSequenceConfig",
                               fmt::format(R"({{"rules": [{{"id": "{0}"}}, {{"id": "{0}"}}],
                                                                     "fallbackLevel": [{{"id": "berry-heart"}}]}})",
                                           name));
        for (int start = 0; start < 2; ++start) {
            game.Reinstall();
            game.UntilScene("2_game");
            EXPECT_EQ(Engine::JsonNode(game.Do("state"))["level"]["id"].AsText(), name);
        }
        game.Publish(std::string("levels/") + name + ".json", "half a lev");
        game.Restart();
        game.UntilScene("2_game");
        EXPECT_GT(Engine::JsonNode(game.Do("state"))["items"].Size(), 0u);
    }
}

// The list of published levels has come, the next level itself hasn't, and the network has fallen silent.
TEST(PublishedLevels, ASilentNetworkKeepsNobodyInAWonLevel) {
    GameFixture game(1, {.serverSeconds = 1});
    game.UntilScene("2_game");
    const auto content = Engine::ContentFolder::BesideProgram();
    game.Publish("levels/castle.json", content.ReadText("levels/grand-buffet.json"));
    game.UpdateRemoteTable("LevelSequenceConfig",
                           R"({"rules": [{"n": 1, "id": "test"}, {"n": 2, "id": "castle"}],
                                                      "fallbackLevel": [{"id": "berry-heart"}]})");
    game.Restart();
    game.Run(0.5f);
    game.Do("server down");
    game.UntilScene("2_game");
    game.WinLevel();
    game.Run(10);
    const Engine::JsonValue state = game.Do("state");
    EXPECT_EQ(Engine::JsonNode(state)["level"]["number"].AsInt(), 2);
    EXPECT_EQ(Engine::JsonNode(state)["popups"].Size(), 0u) << "the won level is left behind";
}

// The level that stands in for all others may itself have come half, or without its table.
TEST(PublishedLevels, TheLastResortIsAlwaysThere) {
    using namespace Features::LevelConfiguration;
    const std::string id = "fruit-market";
    const LevelData nowhere{.id = id,
                            .levelJson = LevelUtil::PackLevel({.table = {.tableName = "nowhere"}}),
                            .taskJson = "[40]",
                            .time = 60};
    GameFixture game;
    game.UntilScene("2_game");
    game.UpdateRemoteTable("LevelSequenceConfig",
                           fmt::format(R"({{"rules": [{{"id": "{0}"}}, {{"id": "{0}"}}],
                                            "fallbackLevel": [{{"id": "{0}"}}]}})",
                                       id));
    auto play = [&] {
        game.Reinstall();
        game.UntilScene("2_game");
        EXPECT_GT(Engine::JsonNode(game.Do("state"))["items"].Size(), 0u);
        game.Do("stick 0 1");
        game.Run(0.5f);
    };
    game.UpdateRemoteTable("LevelConfig", "{}");
    for (const std::string& file : {std::string("{}"), Engine::ToJson(nowhere)}) {
        SCOPED_TRACE(file);
        game.Publish("levels/" + id + ".json", file);
        play();
    }
    game.UpdateRemoteTable("LevelConfig", Engine::ToJson(LevelDataConfig{{nowhere}}));
    play();
}

// A typing error in a key or a value of a shipped table is logged; menu and level together read them all.
TEST(ShippedTables, HoldNothingThatTheGameDoesNotKnow) {
    Engine::LogRecorder log;
    GameFixture game(1, {.hasShippedTables = true});
    game.UntilScene("2_game");
    game.Do("level 30");
    game.UntilScene("1_meta");
    game.Run(2);
    EXPECT_FALSE(log.Contains("[GAME DESIGN]")) << log.Take();
}

}  // namespace

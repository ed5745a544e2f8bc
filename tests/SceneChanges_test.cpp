#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenUI.h"
#include "quarrow/core/scenes/SceneLoadController.h"

namespace {

using namespace Infrastructure;

class SceneChanges : public testing::Test {
protected:
    SceneLoadController& Scenes() { return game.Service<SceneLoadController>(); }
    const SettingsData& Settings() {
        return game.Service<ConfigProvider>().Get<SystemSettingsConfig>().SettingsData();
    }
    void ExpectRunning() {
        EXPECT_FALSE(game.Service<LoadScreenUI>().IsOpened());
        game.Game().GetWorld().CheckTree();
        std::string told = log.Take();
        EXPECT_EQ(told.find("xception"), std::string::npos) << told;
    }

    Engine::LogRecorder log;
    GameFixture game;
};

TEST_F(SceneChanges, MayComeAtAnyMomentOfAStart) {
    game.UpdateRemoteTable("SystemSettingsConfig", R"({"datas":[{"haveFirstLoadProlongation":true}]})");
    for (float moment : {0.02f, 0.05f, 0.09f, 0.13f, 0.17f, 0.2f, 1.0f, 2.5f, 5.0f}) {
        SCOPED_TRACE(moment);
        game.Restart(true);
        game.Run(moment);
        EXPECT_TRUE(game.Service<LoadScreenUI>().IsOpened());
        Scenes().LoadMetaScene();
        game.Run(7);
        ExpectRunning();

        game.Restart(true);
        game.Run(moment);
        game.Service<SoftResetEvent>().Reset(false);
        game.Run(7);
        ExpectRunning();
        EXPECT_TRUE(Scenes().IsGameSceneActive());
    }
}

TEST_F(SceneChanges, BringTheRemoteConfigurationThatArrivedMeanwhile) {
    game.UntilScene("2_game");
    float before = Settings().gravity;
    game.UpdateRemoteTable("SystemSettingsConfig", R"({"datas":[{"gravity":12}]})");
    game.Run(1);
    EXPECT_EQ(Settings().gravity, before);
    Scenes().LoadGameScene();
    game.Run(2);
    EXPECT_EQ(Settings().gravity, 12);

    game.UpdateRemoteTable("SystemSettingsConfig", R"({"datas":[{"gravity":)");
    Scenes().LoadGameScene();
    game.Run(2);
    EXPECT_EQ(Settings().gravity, 12);
}

// Whatever the publisher sends, there is a game to play.
TEST(RemoteConfiguration, NoTextKeepsAPlayerOut) {
    for (const char* text : {"{}", R"({"datas":[{}]})", "[]", "nonsense"}) {
        SCOPED_TRACE(text);
        Engine::LogRecorder log;
        GameFixture game;
        for (const std::string& file : Engine::ContentFolder::BesideProgram().List("tables")) {
            std::string table = file.substr(0, file.find('.'));
            // The test's own level stands in these.
            if (table != "LevelConfig" && table != "LevelSequenceConfig") game.UpdateRemoteTable(table, text);
        }
        game.Restart(true);
        game.Run(1);
        game.Service<SceneLoadController>().LoadGameScene();
        game.UntilScene("2_game");
        game.Do("stick 0 1");
        game.Run(2);
        EXPECT_EQ(Engine::JsonNode(game.Do("state"))["level"]["id"].AsText(), "test");
        EXPECT_FALSE(log.Contains("failed")) << log.Take();
    }
}

}  // namespace

#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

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
        game.Service<SoftResetEvent>().Reset(CloudCopy::Keep);
        game.Run(7);
        ExpectRunning();
        EXPECT_TRUE(Scenes().IsGameSceneActive());
    }
}

TEST_F(SceneChanges, ComeThoughTheOldSceneFailsToEnd) {
    game.UntilScene("2_game");
    auto fail = [](const auto&...) { std::vector<int>().at(3); };
    Engine::Subscriptions listeners;
    listeners += Scenes().OnProcessBegin.Subscribe(fail);
    listeners += Scenes().OnBeforeUnload.Subscribe([fail](std::vector<Engine::Task<>>& unfinished) {
        unfinished.push_back([](auto fail) -> Engine::Task<> {
            co_await Engine::NextFrame();
            fail();
        }(fail));
    });
    Scenes().LoadMetaScene();
    game.Run(3);
    EXPECT_TRUE(Scenes().IsMetaSceneActive());
    EXPECT_FALSE(game.Service<LoadScreenUI>().IsOpened());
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

    // All at once: no service may hold on to what a table held before.
    const auto content = Engine::ContentFolder::BesideProgram();
    for (const std::string& file : content.List("tables")) {
        if (file != "LevelConfig.json" && file != "LevelSequenceConfig.json")
            game.UpdateRemoteTable(file.substr(0, file.find('.')), content.ReadText("tables/" + file));
    }
    Scenes().LoadGameScene();
    game.Run(2);
    EXPECT_EQ(Settings().gravity, before);
    game.Do("stick 0 -1");
    game.Run(1);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup");
}

// There is a game to play with any text from the publisher.
TEST(RemoteConfiguration, NoTextKeepsAPlayerOut) {
    for (const char* text : {"{}", R"({"datas":[{}]})", "[]", "nonsense"}) {
        SCOPED_TRACE(text);
        Engine::LogRecorder log;
        GameFixture game;
        for (const std::string& file : Engine::ContentFolder::BesideProgram().List("tables")) {
            game.UpdateRemoteTable(file.substr(0, file.find('.')), text);
        }
        game.Restart(true);
        game.Run(1);
        game.Service<SceneLoadController>().LoadGameScene();
        game.UntilScene("2_game");
        game.Do("stick 0 1");
        game.Run(2);
        EXPECT_GT(game.Do("state")["items"].Size(), 0u);
        EXPECT_FALSE(log.Contains("failed")) << log.Take();
    }
}

}  // namespace

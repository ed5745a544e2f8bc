#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "GameFixture.h"
#include "engine/json/Json.h"
#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"

namespace {

using Infrastructure::SaveStorage;

TEST(WholeGame, RunsForThousandsOfFramesWithItsTreeInOrder) {
    GameFixture game;
    game.UntilScene("2_game");
    const char* directions[] = {"0 1", "1 0.2", "0 -1", "-1 0.1", "0.7 0.7", "off"};
    for (int i = 0; i < 30; ++i) {
        game.Do(std::string("stick ") + directions[i % 6]);
        game.Run(2);
        game.Game().GetWorld().CheckTree();
    }
}

TEST(WholeGame, TheSameSeedAndInputsGiveTheSameGame) {
    auto play = [] {
        GameFixture game(7);
        game.UntilScene("2_game");
        game.Do("stick 0.3 1");
        game.Run(5);
        return Engine::ToJson(game.Do("state")) + Engine::ToJson(game.Do("save"));
    };
    EXPECT_EQ(play(), play());
}

// Files can't grow any more while it lives.
class FullDisk {
public:
    FullDisk() : signal_(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &before_);
        rlimit none{16, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, signal_);
    }

private:
    rlimit before_{};
    void (*signal_)(int);
};

TEST(WholeGame, AFullDiskCostsNoMoreThanWhatCouldNotBeSaved) {
    GameFixture game;
    game.UntilScene("2_game");
    auto rateUs = [&](bool value) { game.Service<SaveStorage>().GetProgress().appState.rateUsShown = value; };
    auto leaveForAMoment = [&] {
        game.Do("pause");
        game.Do("resume");
    };
    rateUs(true);
    leaveForAMoment();
    rateUs(false);
    {
        FullDisk disk;
        Engine::LogRecorder log;
        leaveForAMoment();
        game.Run(1);
        EXPECT_TRUE(log.Contains("Save error"));
    }
    game.Restart(true);
    game.UntilScene("2_game");
    EXPECT_TRUE(game.Service<SaveStorage>().GetProgress().appState.rateUsShown);
}

TEST(WholeGame, NothingIsLostThatPlayersKeepBesideTheirSavedGame) {
    GameFixture game;
    for (const char* name :
         {"letter, unfinished", "unfinished", "content/levels/holiday.jpg", "content.json"}) {
        const std::filesystem::path file = std::filesystem::path(game.DataFolder()) / name;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << "mine";
    }
    game.UntilScene("2_game");
    game.Restart(true);
    game.Publish("tables/New.json", "{}");
    game.UntilScene("2_game");
    for (const char* name :
         {"letter, unfinished", "unfinished", "content/levels/holiday.jpg", "content.json"}) {
        std::string text;
        std::getline(std::ifstream(game.DataFolder() + "/" + name), text);
        EXPECT_EQ(text, "mine") << name;
    }
}

TEST(WholeGame, TheServerWithinTheGameRemembersItsPlayers) {
    GameFixture game;
    auto isNew = [&] {
        const StandIns::LocalServerSettings settings;
        GameServer::Client client{"https", "game.test", 443, settings.serverKey};
        auto logIn = client.AuthenticateDeviceAsync("a device");
        game.Run(0.5f);
        return logIn.Result().created;
    };
    EXPECT_TRUE(isNew());
    game.Restart(true);
    EXPECT_FALSE(isNew());
}

TEST(WholeGame, LeavingSavesAndASoftResetStartsAnew) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Service<SaveStorage>().GetProgress().appState.rateUsShown = true;
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_TRUE(game.Service<SaveStorage>().GetProgress().appState.rateUsShown);

    game.Service<SaveStorage>().ResetProgress();
    game.Run(1);
    game.UntilScene("2_game");
    game.Game().GetWorld().CheckTree();
    EXPECT_FALSE(game.Service<SaveStorage>().GetProgress().appState.rateUsShown);
}

}  // namespace

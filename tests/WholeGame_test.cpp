#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"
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

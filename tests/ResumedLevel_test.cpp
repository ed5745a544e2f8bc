#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"

namespace {

std::string Ask(GameFixture& game, const char* what) {
    return Engine::ToJson(Engine::JsonValue(game.Do("state")[what]));
}

TEST(ResumedLevel, AKilledGameGoesOnWhereItWasLastSaved) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Do("stick 0 1");
    game.Run(3);
    const std::string items = Ask(game, "items"), tasks = Ask(game, "tasks"), left = Ask(game, "secondsLeft");
    game.Do("pause");
    game.Do("resume");
    game.Run(3);
    EXPECT_NE(Ask(game, "items"), items);

    game.Restart(true);
    game.UntilScene("2_game");
    game.Do("until popup SettingsPopup");
    std::cout << items << tasks << left << "\n" << Engine::ToJson(game.Do("state")) << "\n";
    EXPECT_EQ(Ask(game, "items"), items);
    EXPECT_EQ(Ask(game, "tasks"), tasks);
}

}  // namespace

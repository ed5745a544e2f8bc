#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/render/GlBuffer.h"

namespace {

// Ten levels each, so that they run side by side.
class LevelDraws : public testing::TestWithParam<int> {};

TEST_P(LevelDraws, StayWithinWhatAPhoneCanTake) {
    constexpr uint64_t Most = 85;  // some 10 more come while one plays
    const std::string order =
        Engine::ContentFolder::BesideProgram().ReadText("tables/LevelSequenceConfig.json");
    GameFixture game(1, {.tables = {{"LevelSequenceConfig", order}}});
    game.UntilScene("2_game");
    for (int level = GetParam(); level < GetParam() + 10; ++level) {
        game.Do("level " + std::to_string(level));
        game.Run(0.2f);
        game.UntilScene("2_game");
        game.Run(1);
        const Engine::JsonValue state = game.Do("state");
        ASSERT_EQ(state["level"]["number"].AsInt(), level);
        const uint64_t before = Engine::GlVertexArray::DrawCount();
        game.Game().TakePicture();
        EXPECT_LE(Engine::GlVertexArray::DrawCount() - before, Most)
            << state["level"]["id"].AsText() << ": each kind of thing in view is drawn by itself; show fewer";
    }
}
INSTANTIATE_TEST_SUITE_P(From, LevelDraws, testing::Range(1, 41, 10));

}  // namespace

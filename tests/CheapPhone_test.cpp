#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/AllocationCount.h"
#include "engine/render/GlBuffer.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace {

// The way through all levels, with the menu between them. Each run takes every fourth level, so that they go
// side by side.
class CheapPhone : public testing::TestWithParam<int> {
protected:
    static constexpr int Runs = 4;
    // Beside it there are sounds, the window's own pictures, the program and its libraries: some 60 MB more.
    // The test's pictures have as many pixels as a phone with 720 x 1600 draws of a level.
    static constexpr size_t MostMemory = 90'000'000;
    // At a level's start; some 10 more come while one plays.
    static constexpr uint64_t MostDraws = 85;

    uint64_t Draw(const std::string& what) {
        const uint64_t before = Engine::GlVertexArray::DrawCount();
        game.Game().TakePicture();
        EXPECT_LE(Engine::glBytes + Engine::HeldMemory(), MostMemory)
            << what << ": " << Engine::glBytes << " bytes on the graphics card, " << Engine::HeldMemory()
            << " on the heap; find out what stays there after its scene has gone";
        return Engine::GlVertexArray::DrawCount() - before;
    }

    const std::string order =
        Engine::ContentFolder::BesideProgram().ReadText("tables/LevelSequenceConfig.json");
    GameFixture game{1, {.tables = {{"LevelSequenceConfig", order}}}};
};

TEST_P(CheapPhone, HasRoomForEveryLevelAndTheMenu) {
    game.UntilScene("2_game");
    const int levels = static_cast<int>(Engine::JsonValue::Parse(order)["rules"].Size());
    for (int level = GetParam(); level <= levels; level += Runs) {
        game.Service<Infrastructure::SceneLoadController>().LoadMetaScene();
        game.Run(0.3f);
        Draw("the load screen after " + std::to_string(level - Runs));
        game.UntilScene("1_meta");
        Draw("the menu before " + std::to_string(level));
        game.Do("level " + std::to_string(level));
        game.Run(0.2f);
        game.UntilScene("2_game");
        game.Run(1);
        const Engine::JsonValue state = game.Do("state");
        ASSERT_EQ(state["level"]["number"].AsInt(), level);
        const std::string id(state["level"]["id"].AsText());
        EXPECT_LE(Draw(id), MostDraws) << id << ": each kind of thing in view is drawn by itself; show fewer";
    }
}
INSTANTIATE_TEST_SUITE_P(From, CheapPhone, testing::Range(1, 1 + 4));

}  // namespace

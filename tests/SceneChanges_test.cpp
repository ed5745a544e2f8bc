#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenUI.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/hole/LevelUpConfig.h"

namespace {

using namespace Infrastructure;

class SceneChanges : public testing::Test {
protected:
    SceneLoadController& Scenes() { return game.Service<SceneLoadController>(); }
    bool IsLoading() { return game.Service<LoadScreenUI>().IsOpened(); }
    void ExpectOrder() {
        game.Game().GetWorld().CheckTree();
        EXPECT_FALSE(log.Contains("xception")) << log.Take();
    }

    Engine::LogRecorder log;
    GameFixture game;
};

// A change of scene, or a new start, in each of the first frames of a start: from the boot scene's first to
// those of a running level.
TEST_F(SceneChanges, MayComeAtAnyMomentOfAStart) {
    for (int frame = 1; frame < 40; ++frame) {
        SCOPED_TRACE(frame);
        game.Restart(true);
        game.Do("frames " + std::to_string(frame));
        if (game.Game().Services()) Scenes().LoadMetaScene();
        game.Run(3);
        EXPECT_FALSE(IsLoading());
        ExpectOrder();

        game.Restart(true);
        game.Do("frames " + std::to_string(frame));
        if (game.Game().Services()) game.Service<SoftResetEvent>().Reset(false);
        game.UntilScene("2_game");
        game.Run(1);
        EXPECT_FALSE(IsLoading());
        ExpectOrder();
    }
}

}  // namespace

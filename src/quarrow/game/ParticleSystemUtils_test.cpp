#include "quarrow/gameplay/effects/ParticleSystemUtils.h"

#include <gtest/gtest.h>

#include "engine/render/ParticleSystem.h"
#include "quarrow/game/LevelFixture.h"

namespace Features::Level {
namespace {

TEST(ParticleSystemUtils, WaitsForTheStartAndThenForTheLastParticle) {
    for (auto wait : {&ParticleSystemUtils::WaitForParticleSystem,
                      &ParticleSystemUtils::WaitForParticleSystemFinishedOptimized}) {
        LevelFixture level({});
        auto& particles = level.scene.AddChild("Sparks").Add<Engine::ParticleSystem>(
            level.renderWorld, level.random,
            std::vector{Engine::ParticleRecipe{.burst = 3, .duration = 0.1f, .life = {0.5f, 0.5f}}});
        bool isOver = false;
        Engine::TaskScope waiting;
        waiting.Run([](Engine::Task<> end, bool& isOver) -> Engine::Task<> {
            co_await end;
            isOver = true;
        }(wait(particles, {}), isOver));

        level.Run(1);
        EXPECT_FALSE(isOver) << "it has not begun";
        particles.Play();
        level.Run(0.4f);
        EXPECT_FALSE(isOver) << "its particles still fly";
        level.Run(0.4f);
        EXPECT_TRUE(isOver);
    }
}

}  // namespace
}  // namespace Features::Level

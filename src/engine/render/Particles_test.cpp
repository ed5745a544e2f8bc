#include "engine/render/Particles.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

// Game rules wait for an effect's end: it must last as long at every frame rate, and end.
TEST(Particles, LastAsLongAtEveryFrameRate) {
    for (float step : {0.1f, 1 / 60.0f, 0.004f}) {
        Random random(3);
        Particles particles({.burst = 5, .rate = 20, .duration = 0.5f, .life = {0.7f, 0.7f}}, random);
        EXPECT_FALSE(particles.IsPlaying());
        particles.Play();
        EXPECT_TRUE(particles.IsPlaying());
        float time = 0;
        int most = 0;
        while (particles.IsPlaying() && time < 10) {
            particles.Update(step, {});
            most = std::max(most, particles.Alive());
            time += step;
        }
        EXPECT_NEAR(time, 1.2f, 0.05f + 2.1f * step) << step;
        EXPECT_NEAR(most, 15, 1) << step;
    }
}

TEST(Particles, ARepeatingOneGoesOnUntilItIsStopped) {
    Random random(3);
    Particles particles({.burst = 2, .duration = 0.5f, .repeats = true, .life = {0.2f, 0.2f}}, random);
    particles.Play();
    for (int i = 0; i < 300; ++i) particles.Update(0.02f, {});
    EXPECT_TRUE(particles.IsEmitting());
    particles.Stop();
    for (int i = 0; i < 11; ++i) particles.Update(0.02f, {});
    EXPECT_FALSE(particles.IsPlaying());
}

TEST(Particles, FlyWithinTheirSpreadFromWhereTheSourceWas) {
    Random random(3);
    Particles particles({.burst = 200, .direction = {1, 0, 0}, .spread = 30, .speed = {2, 2}, .life = {9, 9}},
                        random);
    particles.Play();
    particles.Update(0.1f, {5, 5, 5});
    particles.Update(1, {-100, 0, 0});
    std::vector<Billboard> billboards;
    particles.AppendTo(billboards);
    ASSERT_EQ(billboards.size(), 200u);
    for (const Billboard& billboard : billboards) {
        Vec3 way = billboard.position - Vec3(5, 5, 5);
        EXPECT_NEAR(glm::length(way), 2, 1e-3f);
        EXPECT_GT(way.x, 2 * std::cos(glm::radians(30.1f)));
    }
}

TEST(Particles, SwellAndTakeTheirLastColorBeforeTheyFade) {
    const Color white, black{0, 0, 0, 1};
    Random random(3);
    Particles particles({.burst = 1,
                         .duration = 0,
                         .life = {1, 1},
                         .sizeAtEnd = 3,
                         .fadeOut = 0.5f,
                         .colors = {black},
                         .colorAtEnd = white},
                        random);
    particles.Play();
    particles.Update(0, {});
    auto after = [&](float seconds) {
        particles.Update(seconds, {});
        std::vector<Billboard> billboards;
        particles.AppendTo(billboards);
        return billboards.at(0);
    };
    EXPECT_EQ(after(0).color, black);
    EXPECT_GT(after(0.25f).size.x, 2);
    Billboard halfway = after(0.25f);
    EXPECT_EQ(halfway.color, white);
    EXPECT_NEAR(after(0.25f).color.a, 0.5f, 1e-3f);
}

}  // namespace
}  // namespace Engine

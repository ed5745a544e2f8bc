// `quarrow_robot brisk` plays as many as one likes.
#include "BriskPlayer.h"

#include <gtest/gtest.h>

namespace {

void Play(uint64_t seed, BriskPlayer::Levels levels, int count) {
    try {
        BriskPlayer(seed, levels).Play(count);
    } catch (const Finding& finding) {
        ADD_FAILURE() << "seed " << seed << ": " << finding.what();
    }
}

TEST(BriskPlayer, NeverGetsStuckAndPaysEverythingOnce) {
    for (uint64_t seed = 1; seed <= 3; ++seed) Play(seed, BriskPlayer::Levels::Small, 12);
}

TEST(BriskPlayer, GetsThroughTheShippedLevels) {
    Play(1, BriskPlayer::Levels::Shipped, 20);
}

TEST(BriskPlayer, LosesNothingInTheLastSeconds) {
    for (BriskEdge edge : Engine::EnumValues<BriskEdge>()) {
        for (uint64_t seed = 1; seed <= 4; ++seed) {
            try {
                BriskPlayer(seed).PlayOver(edge);
            } catch (const Finding& finding) {
                ADD_FAILURE() << Engine::EnumName(edge) << ", seed " << seed << ": " << finding.what();
            }
        }
    }
}

}  // namespace
